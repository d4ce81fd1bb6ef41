import type { EditorLine } from "@/erp/framework";
import { linesFor } from "./productionValues";

const lineOf = (quantity: number, decimals?: number, uomId = 1) =>
  ({ quantity, uom: { id: uomId, label: "" }, extra: { decimals, uomId: 1 } }) as unknown as EditorLine;

test.each([
  { made: 10, line: 3, now: 7, scaled: 2.1 },
  { made: 100, line: 7, now: 1, scaled: 0.07 }, // 7.000000000000001 hundredths
  { made: 3, line: 1, now: 1, scaled: 0.34 },
  { made: 3, line: 1, now: 2, scaled: 0.67 },
  { made: 10, line: 0, now: 5, scaled: 0.01 },
  { made: 10, line: 3, decimals: 0, now: 1, scaled: 1 },
  { made: 10, line: 0.125, decimals: 3, now: 20, scaled: 0.25 },
  { made: 10, line: 3, now: 0, scaled: undefined },
  { made: 10, line: 0.5, decimals: 0, uomId: 2, now: 5, scaled: 0.25 }, // 500 g became 0.5 kg
])("$line for $made is $scaled for $now", ({ made, line, decimals, uomId, now, scaled }) => {
  const basis = { quantity: made, lines: [lineOf(line, decimals, uomId)], isEdited: false };
  expect(linesFor(now, basis)?.[0]?.quantity).toBe(scaled);
});
