import { type ReactNode, useDeferredValue } from "react";

/** A slow phone shows what lies around it first, and this a moment later: many rows, or what is below the fold. */
export function Later({ children }: { children: ReactNode }) {
  const isDue = useDeferredValue(true, false);
  return isDue && children;
}
