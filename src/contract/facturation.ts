import type { Money, Named } from "./fields";

export const INVOICE_STATUSES = [
  "draft",
  "open",
  "partial",
  "overdue",
  "in_payment",
  "paid",
  "reversed",
  "cancel",
] as const;
export type InvoiceStatus = (typeof INVOICE_STATUSES)[number];

export type InvoiceSummary = {
  id: number;
  reference: string | null; // given when it is validated
  partner: Named;
  status: InvoiceStatus;
  kind: "invoice" | "refund";
  side: "customer" | "vendor";
  overdueDays?: number;
  invoiceDate: string | null;
  dueDate: string | null;
  total: Money;
  residual: Money;
};

/** Where the payment journals lie in the phone's cache: those on offer, and that of the last payment. */
export const journalKeys = {
  list: (space: string) => ["erp", space, "facturation", "payment-journals"] as const,
  last: (space: string) => ["erp", space, "facturation", "payment-journal-last"] as const,
};
export type PaymentJournal = Named & { type: "cash" | "bank" };
