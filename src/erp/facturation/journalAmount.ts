import type { AccountingJournal } from "@/contract/facturation";
import type { Money } from "@/contract/fields";

/** What a journal stands at: its balance with what is still to reconcile, else what its documents leave to settle. */
export function journalAmount({ balance, pending, open }: AccountingJournal): Money | undefined {
  if (!balance) return open?.amount;
  const isSummable = pending?.currency === balance.currency;
  return { amount: balance.amount + (isSummable ? pending.amount : 0), currency: balance.currency };
}
