import { money } from "@/contract/answers";
import { homeKey } from "@/contract/cacheKeys";
import type { InvoiceDetail, InvoicePaymentInput, OfflinePaymentBody } from "@/contract/facturation";
import { todayIso } from "@/core/dates";
import { cents } from "@/core/round";
import type { ErpRecord } from "@/erp/framework";
import { offlineReviewKey } from "@/erp/framework/offlineReview";
import { enqueue, onConfirmed } from "@/offline/outbox/phoneOutbox";
import type { OutboxItem } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";

type Outbox = { items: OutboxItem[]; failed: OutboxItem[] };
type Refusal = "not_customer" | "not_posted" | "nothing_due" | "amount";

const SUFFIX = "/offline-payments";
const SLACK = 1e-9; // what adding up decimals leaves

const paymentOf = ({ body }: OutboxItem) => {
  const { amount, residualSeen } = (body ?? {}) as Partial<OfflinePaymentBody>;
  return { amount: Number(amount) || 0, seen: Number(residualSeen) };
};

/**
 * What was paid on this phone and isn't in the invoice as it was read. The space may have booked a payment whose answer is
 * still on its way: then the invoice lists it, and less is left to pay than when it was taken.
 */
function paidSince({ residual, payments }: InvoiceDetail, taken: OutboxItem[]): number {
  const listed = payments.map(({ amount }) => amount.amount);
  let missing = 0;
  for (const { amount, seen } of taken.map(paymentOf)) {
    const isLess = residual.amount <= seen + missing - amount + SLACK;
    const at = isLess ? listed.indexOf(amount) : -1;
    if (at < 0) missing += amount;
    else listed.splice(at, 1);
  }
  return missing;
}

function lessPaid(invoice: InvoiceDetail, taken: OutboxItem[], rate?: number | null): InvoiceDetail {
  const paid = paidSince(invoice, taken);
  if (!paid) return invoice;
  const { amount, currency } = invoice.residual;
  return { ...invoice, residual: money(cents(Math.max(0, amount - paid)), currency, rate) };
}

/** The invoice as the phone shows it: less the payments that wait here, the refused ones included. */
export function lessQueued(invoice: InvoiceDetail, { items, failed }: Outbox, path: string, rate?: number | null) {
  const taken = [...failed, ...items].filter((item) => item.kind === "invoice_payment" && item.path === path + SUFFIX);
  return lessPaid(invoice, taken, rate);
}

/** Why the phone takes no payment; undefined: it does. The residual is the one that it shows. */
export function offlinePaymentRefusal(
  { side, kind, status, residual }: Pick<InvoiceDetail, "side" | "kind" | "status" | "residual">,
  amount: number,
): Refusal | undefined {
  if (side !== "customer" || kind !== "invoice") return "not_customer";
  if (["draft", "cancel", "reversed"].includes(status)) return "not_posted";
  if (!(residual.amount > 0)) return "nothing_due";
  return amount > 0 && amount <= residual.amount + SLACK ? undefined : "amount";
}

/** Keeps a payment on the phone until the network is back. Its own key names the outbox item: one sheet, one payment. */
export async function enqueueOfflinePayment(
  { path, space }: Pick<ErpRecord<unknown>, "path" | "space">,
  invoice: InvoiceDetail,
  { journalId, amount, memo }: Pick<InvoicePaymentInput, "journalId" | "amount" | "memo">,
  label: string,
  clientKey: string,
): Promise<OutboxItem> {
  const refusal = offlinePaymentRefusal(invoice, amount);
  if (refusal) throw new Error(refusal);
  const { currency, amount: residualSeen } = invoice.residual;
  const body: OfflinePaymentBody = {
    journalId,
    amount,
    date: todayIso(),
    ...(memo?.trim() && { memo: memo.trim() }),
    clientKey,
    capturedAt: new Date().toISOString(),
    currency,
    residualSeen,
  };
  return enqueue({
    id: clientKey,
    request: { method: "POST", path: path + SUFFIX, body },
    label,
    // The space may set it aside.
    invalidate: [["erp", space, "facturation"], offlineReviewKey(space, "invoice_payment"), [...homeKey(space)]],
    kind: "invoice_payment",
  });
}

/**
 * A payment that the space has booked leaves the outbox. What the phone holds of its invoice is lowered in the same step:
 * if the network goes again before it is read anew, the customer must not be charged twice.
 */
export function followConfirmedPayments(): () => void {
  return onConfirmed("invoice_payment", (item) => {
    const [, , space, , , id] = item.path.split("/");
    const key = ["erp", space, "facturation", "detail", Number(id)];
    const held = queryClient.getQueryState<InvoiceDetail>(key);
    if (!held?.data) return;
    const { amount, amountCdf } = held.data.residual;
    const rate = amountCdf && amount ? amountCdf / amount : null;
    queryClient.setQueryData(key, lessPaid(held.data, [item], rate), { updatedAt: held.dataUpdatedAt });
  });
}
