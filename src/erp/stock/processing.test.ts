import type { StockOperationLine } from "@/contract/stock";
import { countOne, doneLines, isDoneWith, progressOf } from "./processing";

const aLine = (moveId: number, more: Partial<StockOperationLine> = {}) =>
  ({
    moveId,
    code: "ART-1",
    barcode: "600",
    decimals: 0,
    demand: 2,
    quantity: 2,
    picked: false,
    tracking: "none",
    ...more,
  }) as StockOperationLine;
const lot = aLine(9, { tracking: "lot", barcode: "700", code: "LOT", picked: true });

test.each([
  ["the first line that lacks some", "600", { 1: 2 }, { moveId: 2, done: 1 }],
  ["the first of all, once none lacks any", "600", { 1: 2, 2: 2 }, { moveId: 1, done: 3 }],
  ["a reference in small letters", "art-1", {}, { moveId: 1, done: 1 }],
  ["a barcode that is tracked by lot", "700", {}, "tracked"],
  ["the reference of a tracked product", "LOT", {}, null],
  ["a code of no line", "999", {}, null],
])("a scan counts on %s", (_, code, draft, expected) => {
  const counted = countOne([aLine(1), aLine(2), lot], draft, code);
  const found = counted && counted !== "tracked" ? { moveId: counted.line.moveId, done: counted.done } : counted;
  expect(found).toEqual(expected);
});

test("what is tracked by lot neither counts nor travels, and what was picked already does", () => {
  const lines = [aLine(1), aLine(2, { picked: true }), lot];
  const draft = { 1: 0.5, 9: 4, 77: 8 };
  expect(progressOf(lines, draft)).toEqual({ done: 2.5, demand: 4, complete: 1, lines: 2 });
  expect(doneLines(lines, draft)).toEqual([
    { moveId: 1, quantity: 0.5 },
    { moveId: 2, quantity: 2 },
  ]);
});

test.each([
  ["with what was sent", "done", [aLine(1, { quantity: 3 })], true],
  ["with other quantities", "done", [aLine(1, { quantity: 2 })], false],
  ["by nobody: it was cancelled", "cancel", [aLine(1, { quantity: 3 })], false],
] as const)("an operation was done %s", (_, state, lines, expected) => {
  const sent = [
    { moveId: 1, quantity: 3 },
    { moveId: 2, quantity: 0 }, // its move went to the backorder
  ];
  expect(isDoneWith({ state, lines: [...lines] }, sent)).toBe(expected);
});
