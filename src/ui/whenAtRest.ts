import { sinceTouch } from "./secondTap";

const AT_REST = 1000; // milliseconds since the last touch: nobody is about to tap
export const CALM = 3000; // not even somebody slow: for what comes unasked, and may come later

/** Acts once the phone is at rest, so many milliseconds from now at the earliest. Gives its undo. */
export function whenAtRest(act: () => void, delay: number, rest = AT_REST): () => void {
  const settle = () => {
    const wait = rest - sinceTouch();
    if (wait > 0) timer = setTimeout(settle, wait);
    else act();
  };
  let timer = setTimeout(settle, delay);
  return () => clearTimeout(timer);
}
