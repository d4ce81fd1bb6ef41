import { useLayoutEffect } from "react";

let open = 0;
const listeners = new Set<() => void>();

/** Whether a sheet or form is open: what a person decides on there must not change under the finger. */
export const isDeciding = (): boolean => open > 0;

/** Calls when the last sheet or form has closed. Gives the undo. */
export function onDecided(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** For a sheet or form, while it is open. */
export function useDeciding(isOpen: boolean): void {
  useLayoutEffect(() => {
    if (!isOpen) return;
    open += 1;
    return () => {
      open -= 1;
      if (!open) for (const listener of [...listeners]) listener();
    };
  }, [isOpen]);
}
