import { hashKey, type QueryKey } from "@tanstack/react-query";
import { observable, useValueOf } from "@/core/observable";
import { applyPatches, type CachePatch } from "./cachePatch";

type Turn = {
  comes: Promise<unknown>; // once the writes before it are over
  /** Of what the write shows before the space has it. */
  end(isApplied: boolean): void;
  /** A later write shows something that the answer to this one would undo: that one reads for both. */
  yields(): boolean;
  owes(): boolean; // an earlier one yielded
};

/**
 * The writes of one place go one after the other: of two counts, the later one stands. Each shows at once what it will
 * change. The same request as the last one taken, while that runs, is a double tap, and is sent once. `work` begins at the
 * press, and waits for its turn itself.
 */
export function createTurns() {
  const state = observable<{ busy: string[] }>({ busy: [] }); // the verbs that run or wait for their turn
  let last: { request: string; run: Promise<unknown> } | undefined;
  let shown: CachePatch[][] = []; // by the writes under way
  let owes = false; // an answer was passed over

  function take<T>(key: string, request: string, patches: CachePatch[], work: (turn: Turn) => Promise<T>): Promise<T> {
    if (last?.request === request) return last.run as Promise<T>;
    state.set({ busy: [...state.get().busy, key] });
    const mine = [...patches];
    shown.push(mine);
    const turn = {
      comes: (last?.run ?? Promise.resolve()).catch(() => undefined),
      end: applyPatches(mine),
      yields: () => (owes = shown.some((each) => each !== mine && each.length)),
      owes: () => owes,
    };
    const run = work(turn).finally(() => {
      shown = shown.filter((each) => each !== mine);
      if (last?.run === run) last = undefined;
      const { busy } = state.get();
      const at = busy.indexOf(key);
      state.set({ busy: busy.filter((_, index) => index !== at) });
    });
    last = { request, run };
    return run;
  }
  return { state, take };
}

const places = new Map<string, ReturnType<typeof createTurns>>();

/** The same for every screen that shows the place. */
export function turnsOf(place: string) {
  const turns = places.get(place) ?? createTurns();
  places.set(place, turns);
  return turns;
}

/** Whether a write of the place is on its way. */
export const useIsWriting = (key: QueryKey): boolean =>
  useValueOf(turnsOf(hashKey(key)).state, ({ busy }) => busy.length > 0);
