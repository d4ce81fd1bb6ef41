import { useSyncExternalStore } from "react";

/** A record that screens follow. A change that alters no member tells nobody. */
export function observable<State extends object>(initial: State) {
  let state = initial;
  const listeners = new Set<() => void>();
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
  return {
    get: () => state,
    set(patch: Partial<State>) {
      const names = Object.keys(patch) as (keyof State)[];
      if (names.every((name) => Object.is(state[name], patch[name]))) return;
      state = { ...state, ...patch };
      for (const listener of [...listeners]) listener();
    },
    subscribe,
    /** In a component: what `select` reads of the record, and a new drawing when that changes.
     *  The compiler knows a hook by its name: one that is called `use` on an object would be left out of later drawings. */
    useValue: <Value>(select: (state: State) => Value): Value => useValueOf({ get: () => state, subscribe }, select),
  };
}

type Followed<State> = { get(): State; subscribe(listener: () => void): () => void };
/** The same for a record that may be another one at the next drawing. */
export function useValueOf<State, Value>({ get, subscribe }: Followed<State>, select: (state: State) => Value): Value {
  const read = () => select(get());
  return useSyncExternalStore(subscribe, read, read);
}
