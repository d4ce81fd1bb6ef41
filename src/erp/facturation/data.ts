import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Clock from "lucide-react-native/icons/clock";
import {
  type AccountingEntry,
  type AccountingJournal,
  type AccountingOverview,
  INVOICE_FILTERS,
  INVOICE_PAYMENT_FILTERS,
  type InvoiceCounts,
  type InvoiceDetail,
  type InvoiceSide,
  type InvoiceState,
  type InvoiceSummary,
  type PaymentItem,
} from "@/contract/facturation";
import { type ListSource, type StatusTable, useRecord, useStatus } from "@/erp/framework";
import { erpRead } from "@/offline/reads";

export const useInvoice = (id?: number) => useRecord<InvoiceDetail>("invoice", id);

const ofSide = (side: InvoiceSide) => (side === "vendor" ? { side } : undefined);

export const invoiceList = (space: string, side: InvoiceSide): ListSource<InvoiceSummary> => ({
  key: ["erp", space, "facturation", "list"],
  path: `/erp/${space}/facturation/invoices`,
  params: ofSide(side),
  filters: INVOICE_FILTERS,
  sort: (filter) => (["overdue", "to_collect"].includes(filter) ? "due_asc" : "date_desc"),
});

export const invoiceCounts = (space: string, side: InvoiceSide, q: string) =>
  erpRead<InvoiceCounts>(
    space,
    ["facturation", side === "vendor" ? "vendor-counts" : "counts", q],
    "facturation/invoices/counts",
    { params: { q, ...ofSide(side) }, keep: true },
  );

export const paymentList = (space: string): ListSource<PaymentItem> => ({
  key: ["erp", space, "facturation", "payments"],
  path: `/erp/${space}/facturation/payments`,
  filters: INVOICE_PAYMENT_FILTERS,
  sort: () => "date_desc",
});

export const accountingRead = (space: string) =>
  erpRead<AccountingOverview>(space, ["facturation", "accounting"], "facturation/accounting");

export const journalEntryList = (
  space: string,
  id: number,
): ListSource<AccountingEntry, { journal: AccountingJournal }> => ({
  key: ["erp", space, "facturation", "journal", id],
  path: `/erp/${space}/facturation/accounting/journals/${id}`,
  when: !!id,
});

const INVOICE_STATUS = {
  draft: "neutral",
  open: "info",
  partial: "info",
  overdue: { tone: "attention", icon: CircleAlert },
  in_payment: { tone: "info", icon: Clock },
  paid: { tone: "success", icon: CircleCheck },
  reversed: "neutral",
  cancel: "neutral",
} satisfies StatusTable;

const PAYMENT_STATUS = {
  draft: "neutral",
  posted: "info",
  matched: "success",
  cancel: "neutral",
} satisfies StatusTable;

/** Money is still expected for it. */
export const isDue = ({ status }: InvoiceState): boolean => ["open", "partial", "overdue"].includes(status);

/** Whose text names the state: who owes whom depends on the side and the kind. */
export function statusKey({ status, side, kind, overdueDays }: InvoiceState): string {
  if (status === "overdue") return overdueDays ? "overdueDays" : "overdue";
  if (kind === "refund" && isDue({ status })) return side === "vendor" ? "vendorRefundOpen" : "refundOpen";
  return side === "vendor" && status === "open" ? "vendorOpen" : status;
}

export function useInvoiceStatus() {
  const status = useStatus("erp.facturation.status", INVOICE_STATUS);
  return (invoice: InvoiceState) => status(invoice.status, statusKey(invoice), { days: invoice.overdueDays ?? 0 });
}

export function usePaymentStatus() {
  const status = useStatus("erp.facturation.payments.status", PAYMENT_STATUS);
  return ({ state, matched }: Pick<PaymentItem, "state" | "matched">) =>
    status(state === "posted" && matched ? "matched" : state);
}
