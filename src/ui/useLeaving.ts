import { useLayoutEffect, useRef } from "react";

/** Calls `leave` when what was pressed goes, or becomes something else in the same place. Gives what notes the press. */
export function useLeaving(what: string | number, leave: () => void): () => void {
  const pressed = useRef<string | number>(undefined);
  useLayoutEffect(
    () => () => {
      if (pressed.current === what) leave();
    },
    [what, leave],
  );
  return () => {
    pressed.current = what;
  };
}
