/*
 * Checks the arithmetic of a count and how it is written into the cached lists, on plain objects
 * and without rendering a hook.
 */
import type { CountLine } from "@/contract/stock";
import { differenceOf, withCount } from "./useCounts";

jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => undefined }, onSignOut: () => undefined }));

// Rounding matters in two rows: 2.25 less 2 is 0.25, shown as 0.3 with one decimal, and 0.3 less
// 0.1 isn't exactly 0.2 in floating point.
test.each([
  [7, 5.5, 1, 1.5],
  [2.25, 2, 1, 0.3],
  [0, 3, 0, -3],
  [0.3, 0.1, 3, 0.2],
])("%d counted where %d are known, with %d decimals, differ by %d", (counted, onHand, decimals, expected) => {
  expect(differenceOf(counted, onHand, decimals)).toBe(expected);
});

test("a count shows on its own line at once, in each list that has it", () => {
  const line = { productId: 1, locationId: 8, onHand: 5, decimals: 0, counted: null, difference: null, outdated: true };
  const elsewhere = { ...line, locationId: 9 };
  const lists = { pages: [{ items: [line, elsewhere] as CountLine[] }] };
  const counted = withCount(lists, line, { counted: 3, outdated: false });
  expect(counted.pages).toEqual([{ items: [{ ...line, counted: 3, difference: -2, outdated: false }, elsewhere] }]);
  expect(withCount(counted, line, { counted: null, outdated: false }).pages?.[0]?.items[0]).toMatchObject({
    counted: null,
    difference: null,
  });
  // Lists that hold no pages come back as they were.
  expect(withCount({}, line, { counted: 3, outdated: false })).toEqual({});
});
