import { money } from "@/contract/fields";
import { cashGap, isOverLimit } from "./closing";

const usd = (amount: number) => money(amount, "USD", null);

test.each([
  ["short", 120, 118.5, -1.5],
  ["without the tail of binary fractions", 10.1, 10, -0.1],
  ["even, and no minus before its zero", 0.3, 0.1 + 0.2 - 1e-16, 0],
  ["nothing counted yet", 120, null, null],
  ["an empty drawer", 120, 0, -120],
])("the gap of a drawer: %s", (_, expected, counted, gap) => {
  expect(cashGap({ cashControl: true, expectedCash: usd(expected) }, counted)).toBe(gap);
});

test("a register that doesn't count its cash has no gap", () => {
  expect(cashGap({ cashControl: false, expectedCash: null }, 5)).toBeNull();
});

test.each([
  ["a cashier at the limit", -5, 5, false, false],
  ["a cashier a cent below", -5.01, 5, false, true],
  ["a cashier a cent above", 5.01, 5, false, true],
  ["a manager", -5.01, 5, true, false],
  ["a register without a limit", -500, null, false, false],
])("a gap that only a manager may close with: %s", (_, gap, limit, isManager, isOver) => {
  const authorizedDifference = limit === null ? null : usd(limit);
  expect(isOverLimit({ authorizedDifference, isManager }, gap)).toBe(isOver);
});
