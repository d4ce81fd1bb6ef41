import type { Money } from "@/contract/fields";

/** One sum for each currency: francs and dollars don't add up. */
export function expenseTotals(amounts: Money[]): Money[] {
  const sums = new Map<string, number>();
  for (const { amount, currency } of amounts) sums.set(currency, (sums.get(currency) ?? 0) + amount);
  return [...sums].map(([currency, amount]) => ({ amount, currency }));
}
