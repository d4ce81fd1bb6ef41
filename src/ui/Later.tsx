import { type ReactNode, useDeferredValue } from "react";

/** False in a component's first frame, true from a moment later. What it guards isn't even loaded before. */
export const useLater = (): boolean => useDeferredValue(true, false);

/** A slow phone shows what lies around it first, and this a moment later: many rows, or what is below the fold. */
export function Later({ children }: { children: ReactNode }) {
  return useLater() && children;
}
