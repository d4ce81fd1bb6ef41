import { useLayoutEffect, useRef, useState } from "react";

/**
 * A function that stays the same and does what the newest drawing says: for rows that are drawn again only with their
 * own data, and for work that ends long after it began.
 */
export function useLatest<Given extends unknown[], Result>(run: (...given: Given) => Result) {
  const latest = useRef(run);
  useLayoutEffect(() => {
    latest.current = run;
  });
  const [stable] = useState(
    () =>
      (...given: Given): Result =>
        latest.current(...given),
  );
  return stable;
}
