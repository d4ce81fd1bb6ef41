import type { StockOperation, StockOperationLine } from "@/contract/stock";
import { round } from "@/core/round";

/** What was typed of an operation, by move. */
export type ProcessingDraft = Record<number, number>;

/** Goods that are tracked by lot or serial number aren't processed on the phone. */
export const isEditable = ({ tracking }: StockOperationLine) => tracking === "none";

export const doneOf = ({ moveId, picked, quantity }: StockOperationLine, draft: ProcessingDraft): number =>
  draft[moveId] ?? (picked ? quantity : 0);

export const mostDecimals = (lines: Pick<StockOperationLine, "decimals">[]): number =>
  Math.max(0, ...lines.map(({ decimals }) => decimals));

export function progressOf(lines: StockOperationLine[], draft: ProcessingDraft) {
  const own = lines.filter(isEditable);
  const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0);
  return {
    done: sum(own.map((line) => doneOf(line, draft))),
    demand: sum(own.map(({ demand }) => demand)),
    complete: own.filter((line) => doneOf(line, draft) >= line.demand).length,
    lines: own.length,
  };
}

export type DoneLine = { moveId: number; quantity: number };
/** All of them travel, also those of which nothing was done. */
export const doneLines = (lines: StockOperationLine[], draft: ProcessingDraft): DoneLine[] =>
  lines.filter(isEditable).map((line) => ({ moveId: line.moveId, quantity: doneOf(line, draft) }));

/** Whether the operation was done with these quantities. A line of which nothing was done may have gone to a backorder. */
export const isDoneWith = ({ state, lines }: Pick<StockOperation, "state" | "lines">, sent: DoneLine[]): boolean =>
  state === "done" &&
  sent.every(({ moveId, quantity }) => quantity === (lines.find((line) => line.moveId === moveId)?.quantity ?? 0));

export const everything = (lines: StockOperationLine[]): ProcessingDraft =>
  Object.fromEntries(lines.filter(isEditable).map(({ moveId, demand }) => [moveId, demand]));

type Counted = { line: StockOperationLine; done: number };

/** One more of the product that bears the code: on its first line that lacks some, else on its first. */
export function countOne(
  lines: StockOperationLine[],
  draft: ProcessingDraft,
  code: string,
): Counted | "tracked" | null {
  const isOf = (line: StockOperationLine) => line.barcode === code || line.code?.toLowerCase() === code.toLowerCase();
  const found = lines.filter((line) => isEditable(line) && isOf(line));
  const line = found.find((one) => doneOf(one, draft) < one.demand) ?? found[0];
  if (line) return { line, done: round(doneOf(line, draft) + 1, line.decimals) };
  return lines.some(({ barcode }) => barcode === code) ? "tracked" : null;
}
