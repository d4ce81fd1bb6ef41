import type { EditorLine } from "@/erp/framework";
import { linesFor } from "./productionValues";

const lineOf = (quantity: number, decimals?: number) => ({ quantity, extra: { decimals } }) as unknown as EditorLine;

test.each([
  { made: 10, line: 3, now: 7, scaled: 2.1 },
  { made: 100, line: 7, now: 1, scaled: 0.07 }, // 7.000000000000001 hundredths
  { made: 3, line: 1, now: 1, scaled: 0.34 },
  { made: 3, line: 1, now: 2, scaled: 0.67 },
  { made: 10, line: 0, now: 5, scaled: 0.01 },
  { made: 10, line: 3, decimals: 0, now: 1, scaled: 1 },
  { made: 10, line: 0.125, decimals: 3, now: 20, scaled: 0.25 },
  { made: 10, line: 3, now: 0, scaled: undefined },
])("$line for $made is $scaled for $now", ({ made, line, decimals, now, scaled }) => {
  const basis = { quantity: made, lines: [lineOf(line, decimals)], isEdited: false };
  expect(linesFor(now, basis)?.[0]?.quantity).toBe(scaled);
});
