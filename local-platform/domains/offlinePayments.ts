// Payments that a phone took without a network, on an invoice that may have moved meanwhile.
import {
  type InvoiceOfflineReason,
  invoiceOfflinePaymentSchema,
  type OfflinePaymentBody,
} from "../../src/contract/facturation";
import { day, now } from "../clock";
import { cents } from "../money";
import type { OfflineRule } from "../offline";
import type { Space } from "../people";
import { Refusal } from "../refusals";
import type { SpaceCall } from "../routes";
import { invoices, pay, standing } from "./invoices";
import { book, isLocked, paymentJournals } from "./payments";

const OLDEST = 72 * 3_600_000; // milliseconds

/** Why a payment can't be written down as it was taken: the first that holds. */
function reasonFor(id: number, payment: OfflinePaymentBody, { space, may }: SpaceCall) {
  const { amount, currency, journalId, date, capturedAt } = payment;
  const invoice = invoices(space).get(id);
  const { status, residual } = standing(space, invoice);
  const age = now().getTime() - Date.parse(capturedAt);
  const reasons: Partial<Record<InvoiceOfflineReason, boolean>> = {
    rights_revoked: !may("pay") || !may("offlinePay"),
    invoice_not_posted: invoice.state !== "posted" || status === "reversed",
    invoice_paid: !residual,
    invoice_currency_changed: invoice.currency !== currency,
    invoice_amount_exceeds_residual: cents(amount) > residual,
    journal_unavailable: !journalOf(space, journalId),
    date_out_of_range: date > day() || age > OLDEST,
    period_locked: isLocked(space, date),
    payment_failed: invoice.side === "vendor", // only customers' payments are taken without a network
  };
  return Object.entries(reasons).find(([, holds]) => holds)?.[0];
}

export const offlinePayments: OfflineRule = {
  path: "facturation/invoices/:id/offline-payments",
  schema: invoiceOfflinePaymentSchema,
  reference: (id, _, { space }) => invoices(space).get(id).number,
  apply: (id, payment: OfflinePaymentBody, call) =>
    reasonFor(id, payment, call) ??
    failureOf("payment_failed", () => pay(call.space, invoices(call.space).get(id), payment)),
  /** As the customer's advance, dated today: the day it was taken may be closed. */
  record(id, { journalId, currency, amount, memo = "" }: OfflinePaymentBody, _, { space }) {
    const { partnerId, ...invoice } = invoices(space).get(id);
    if (invoice.currency !== currency) return "invoice_currency_changed";
    const journal = journalOf(space, journalId);
    if (!journal) return "journal_unavailable";
    if (journal.currency !== currency) return "record_failed";
    const advance = { direction: "in", partnerId, journalId, amount, date: day(), memo } as const;
    return failureOf("record_failed", () => book(space, advance));
  },
};

const journalOf = (space: Space, id: number) => paymentJournals(space).find((journal) => journal.id === id);
function failureOf(name: string, write: () => unknown) {
  try {
    write();
  } catch (failure) {
    if (!(failure instanceof Refusal)) throw failure;
    return name;
  }
}
