import { observable } from "@/core/observable";
import type { HeldWrite } from "./heldWrites";

/** What the writes of one place are doing. */
export type Turns = {
  busy: string[]; // the verbs that run or wait for their turn
  unanswered?: HeldWrite; // its fate is unknown
};

/**
 * The writes of one place go one after the other: of two counts, the later one stands. The same request again while it
 * runs is a double tap, and is sent once.
 */
export function createTurns() {
  const state = observable<Turns>({ busy: [], unanswered: undefined });
  const running = new Map<string, Promise<unknown>>();
  let last: Promise<unknown> = Promise.resolve();

  function take<T>(key: string, request: string, work: () => Promise<T>): Promise<T> {
    const same = running.get(request) as Promise<T> | undefined;
    if (same) return same;
    state.set({ busy: [...state.get().busy, key] });
    const run = last.then(work).finally(() => {
      running.delete(request);
      const { busy } = state.get();
      const at = busy.indexOf(key);
      state.set({ busy: busy.filter((_, index) => index !== at) });
    });
    running.set(request, run);
    last = run.catch(() => undefined);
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
