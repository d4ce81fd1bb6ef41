import { useEffect } from "react";
import { observable } from "@/core/observable";
import { useIsInFront } from "./useIsInFront";

/** How many things on the screen in front are half typed, outside of a record's form: a new to-do, a note. */
export const typed = observable({ count: 0 });

export function useTyped(isTyped: boolean): void {
  const isInFront = useIsInFront();
  useEffect(() => {
    if (!isTyped || !isInFront) return;
    typed.set({ count: typed.get().count + 1 });
    return () => typed.set({ count: typed.get().count - 1 });
  }, [isTyped, isInFront]);
}
