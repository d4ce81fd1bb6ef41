import type { CaissePaymentMethod, CaissePreview } from "@/contract/caisse";
import { cents } from "@/core/round";
import type { PaymentLine } from "../cart/cart";

/** The notes that people pay with, from the smallest that is worth a button. */
const NOTES: Record<string, readonly number[]> = { CDF: [500, 1000, 5000, 10_000, 20_000] };
const OTHER_NOTES = [5, 10, 20, 50, 100];
const QUICK_AMOUNTS = 4;

/** What a customer may hand over: the exact amount, then rounder ones. */
export function quickAmounts(due: number, currency = "USD"): number[] {
  const amounts = new Set([cents(due)]);
  for (const note of NOTES[currency] ?? OTHER_NOTES) {
    const rounder = Math.ceil(cents(due) / note) * note;
    if (amounts.size < QUICK_AMOUNTS && rounder > due) amounts.add(rounder);
  }
  return [...amounts];
}

/** The drawer's: what the phone can take by itself. */
export const cashOf = (methods: CaissePaymentMethod[]) => methods.find(({ isCash }) => isCash);

/** All of it in cash, as it is until the cashier chooses. */
export function firstLines(methods: CaissePaymentMethod[], received: number | null = null): PaymentLine[] {
  const method = cashOf(methods) ?? methods[0];
  return method ? [{ methodId: method.id, amount: received }] : [];
}

/** May it be sold without the network? What was chosen besides cash must not become cash. */
export const isCashAlone = (methods: CaissePaymentMethod[], chosen: PaymentLine[] = []): boolean =>
  chosen.every(({ methodId }) => methodId === cashOf(methods)?.id);

/** A payment in cash that is left at nothing isn't sent, and the space then asks for the amount without its rounding. */
function isCoveredWithoutCash(
  lines: PaymentLine[],
  methodOf: (line: PaymentLine) => CaissePaymentMethod | undefined,
  preview: CaissePreview | undefined,
): boolean {
  const sumOf = (isCash: boolean) =>
    cents(lines.reduce((sum, line) => (!!methodOf(line)?.isCash === isCash ? sum + (line.amount ?? 0) : sum), 0));
  const least = Math.min(preview?.dueCash.amount ?? Infinity, preview?.dueOther.amount ?? Infinity);
  const open = lines.find(({ amount }) => amount === null); // it takes the rest
  const isCovered = (!!open && !methodOf(open)?.isCash) || (sumOf(false) > 0 && sumOf(false) >= least);
  return sumOf(true) === 0 && isCovered;
}

/** What the lines add up to, against what is due. Without a preview nothing is known to be due. */
export function paymentOf(lines: PaymentLine[], methods: CaissePaymentMethod[], preview?: CaissePreview) {
  const methodOf = ({ methodId }: PaymentLine) => methods.find(({ id }) => id === methodId);
  const hasCash = lines.some((line) => methodOf(line)?.isCash) && !isCoveredWithoutCash(lines, methodOf, preview);
  const due = preview ? (hasCash ? preview.dueCash : preview.dueOther).amount : null;
  const fixed = lines.reduce((sum, { amount }) => sum + (amount ?? 0), 0);
  const rest = Math.max(0, cents((due ?? 0) - fixed));
  const amounts = lines.map(({ amount }) => amount ?? rest);
  const sumOf = (wanted: (line: PaymentLine) => boolean | undefined) =>
    cents(amounts.reduce((sum, amount, index) => (wanted(lines[index]!) ? sum + amount : sum), 0));
  const paid = sumOf(() => true);
  const change = due === null ? 0 : cents(paid - due);
  return {
    due,
    hasCash,
    amounts, // of each line
    paid,
    remaining: due === null ? 0 : cents(due - paid),
    change,
    /** What each line alone would have to cover. */
    dues: amounts.map((amount) => Math.max(0, cents((due ?? 0) - (paid - amount)))),
    isOnAccount: lines.some((line) => methodOf(line)?.kind === "pay_later"),
    /** Change is given out of the cash that came in. */
    isChangeShort: change > 0 && change > sumOf((line) => methodOf(line)?.isCash),
  };
}
export type Payment = ReturnType<typeof paymentOf>;

/** As they are now: what was left open would otherwise follow the next one typed. */
const fixedLines = (lines: PaymentLine[], { amounts }: Payment): PaymentLine[] =>
  lines.map((line, index) => ({ ...line, amount: amounts[index]! }));

export function withMethod(lines: PaymentLine[], payment: Payment, methodId: number): PaymentLine[] {
  if (lines.some((line) => line.methodId === methodId)) return lines;
  // A single payment that was left open, or emptied, gives way.
  if (lines.length === 1 && !lines[0]!.amount) return [{ methodId, amount: null }];
  // Open: with the first cash the due itself changes to its rounding.
  return [...fixedLines(lines, payment), { methodId, amount: null }];
}

export const withAmount = (lines: PaymentLine[], payment: Payment, methodId: number, amount: number): PaymentLine[] =>
  fixedLines(lines, payment).map((line) => (line.methodId === methodId ? { methodId, amount } : line));
