// Invoices, credit notes and vendor bills, their payments, and the books that they lead to.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import {
  amount,
  type DocumentLine,
  day,
  ERP_LINES_MAX,
  erpListQuery,
  fromTexts,
  id,
  ids,
  type ListPage,
  type Money,
  type Named,
  type RecordLink,
  text,
  withWriteDate,
} from "./fields";

export const INVOICE_SIDES = ["customer", "vendor"] as const;
export type InvoiceSide = (typeof INVOICE_SIDES)[number];
export const INVOICE_KINDS = ["invoice", "refund"] as const;
export type InvoiceKind = (typeof INVOICE_KINDS)[number];
export const INVOICE_STATUSES = [
  "draft",
  "open",
  "partial",
  "overdue",
  "in_payment",
  "paid",
  "reversed", // by a credit note
  "cancel",
] as const;
export type InvoiceStatus = (typeof INVOICE_STATUSES)[number];

export const INVOICE_FILTERS = ["all", "draft", "to_collect", "overdue", "paid", "refunds"] as const;
export type InvoiceFilter = (typeof INVOICE_FILTERS)[number];
export const INVOICE_SORTS = ["date_desc", "due_asc", "amount_desc"] as const;
export const INVOICE_PAYMENT_FILTERS = ["posted", "draft", "all"] as const;
export const INVOICE_PAYMENT_SORTS = ["date_desc", "amount_desc"] as const;

const side = z.enum(INVOICE_SIDES).default("customer");
export const invoiceListQuerySchema = erpListQuery(INVOICE_FILTERS, INVOICE_SORTS, { side });
export const invoiceCountsQuerySchema = fromTexts(z.object({ q: text(100).default(""), side }));
export const invoicePaymentListQuerySchema = erpListQuery(INVOICE_PAYMENT_FILTERS, INVOICE_PAYMENT_SORTS);
export const accountingEntriesQuerySchema = erpListQuery(["all"], ["date_desc"]);

/** The part of a multipart creation that carries the photo of a vendor's paper bill. */
export const INVOICE_BILL_FIELD = "bill";
export const INVOICE_LINE_TAXES_MAX = 10;

const REFUSED = ERROR_CODES.validationFailed;
const refused = (field: string) => ({ path: [field], message: REFUSED });

export const invoiceLineSchema = z
  .object({
    id,
    productId: id,
    label: text(1000),
    quantity: amount(1e6),
    uomId: id,
    priceUnit: amount(1e9),
    discount: amount(100), // per cent
    taxIds: ids(INVOICE_LINE_TAXES_MAX),
    displayType: z.enum(["line_section", "line_note"]),
  })
  .partial()
  .required({ quantity: true })
  .refine(({ label, productId, displayType }) => label || (productId && !displayType), refused("label"))
  .refine(({ productId, displayType }) => !displayType || !productId, refused("productId"))
  .refine(({ quantity, displayType }) => displayType || quantity > 0, refused("quantity"))
  .refine((line) => line.displayType || line.productId || line.priceUnit !== undefined, refused("priceUnit"));

const fields = z
  .object({
    partnerId: id,
    invoiceDate: day,
    paymentTermId: id,
    dueDate: day,
    currencyId: id,
    customerRef: text(60),
    vendorRef: text(60), // the number printed on the vendor's bill
    note: text(2000),
    lines: z.array(invoiceLineSchema).min(1, REFUSED).max(ERP_LINES_MAX, REFUSED),
  })
  .partial();

type Due = { invoiceDate?: string | null; paymentTermId?: number; dueDate?: string };
/** The due day comes from the terms or is given, never both, and never lies before the invoice. */
const isDueSound = ({ invoiceDate, paymentTermId, dueDate }: Due) =>
  !dueDate || (!paymentTermId && dueDate >= (invoiceDate ?? ""));

export const invoiceCreateSchema = fromTexts(
  fields
    .required({ partnerId: true, lines: true })
    .extend({ kind: z.enum(INVOICE_KINDS).default("invoice"), side })
    .refine(isDueSound, refused("dueDate"))
    .refine((invoice) => invoice.side === "vendor" || !invoice.vendorRef, refused("vendorRef"))
    .refine((invoice) => invoice.side === "customer" || !invoice.customerRef, refused("customerRef")),
);
export const invoiceUpdateSchema = fromTexts(
  withWriteDate(fields.extend({ invoiceDate: day.nullable() })).refine(isDueSound, refused("dueDate")),
);

export const invoicePaymentSchema = z.object({
  journalId: id,
  amount: amount().gt(0, REFUSED),
  date: day,
  memo: text(120).optional(),
});
export type InvoicePaymentInput = z.infer<typeof invoicePaymentSchema>;

/** What adding up decimals may leave over. */
const ROUNDING_SLACK = 1e-9;
export const invoiceOfflinePaymentSchema = invoicePaymentSchema
  .extend({
    clientKey: z.guid(REFUSED), // also the request's own key
    capturedAt: z.iso.datetime({ offset: true, error: REFUSED }),
    currency: z.string().regex(/^[A-Z]{3}$/, REFUSED),
    residualSeen: amount(), // what the phone showed as still due
  })
  .refine((payment) => payment.amount <= payment.residualSeen + ROUNDING_SLACK, refused("amount"));
export type OfflinePaymentBody = z.infer<typeof invoiceOfflinePaymentSchema>;

export const invoiceRefundSchema = z.object({ reason: text(200).optional(), date: day.optional() });
export type InvoiceRefundInput = z.infer<typeof invoiceRefundSchema>;

/** Why an offline payment waits for the accountant. Each has its text: `errors.invoice_offline_<reason>`. */
export const INVOICE_OFFLINE_REASONS = [
  "invoice_paid",
  "invoice_not_posted",
  "invoice_amount_exceeds_residual",
  "invoice_currency_changed",
  "journal_unavailable",
  "period_locked",
  "date_out_of_range",
  "rights_revoked",
  "payment_failed",
  "refused",
] as const;
export type InvoiceOfflineReason = (typeof INVOICE_OFFLINE_REASONS)[number];

// Answers

/** What its status is read from. Without side and kind: a customer's invoice. */
export type InvoiceState = {
  status: InvoiceStatus;
  side?: InvoiceSide;
  kind?: InvoiceKind;
  overdueDays?: number;
};
export type InvoiceSummary = Required<Omit<InvoiceState, "overdueDays">> & {
  id: number;
  overdueDays?: number;
  reference: string | null; // given when it is validated
  partner: Named;
  invoiceDate: string | null;
  dueDate: string | null;
  total: Money;
  residual: Money;
};
export type InvoiceCounts = Record<InvoiceFilter, number>;

export type InvoiceTax = { id: number; label: string; percent: number | null; priceInclude: boolean };
export type InvoiceLine = DocumentLine & {
  productId: number | null;
  name: string; // the text of a line without a product
  uomId: number | null;
  uom: string | null;
  unitPrice: number;
  taxes: InvoiceTax[] | null; // null: the person may not read them
};
export type AppliedPayment = {
  id: number | null;
  journal: string | null;
  date: string;
  reference: string | null;
  amount: Money;
};
export type InvoiceDetail = InvoiceSummary & {
  editable: boolean;
  canResetToDraft: boolean;
  writeDate: string;
  partnerEmail: string | null;
  issuer: { name: string; detail: string | null };
  currencyId: number | null;
  paymentTermId: number | null;
  paymentTerm: string | null;
  lines: InvoiceLine[];
  untaxed: Money;
  taxes: { label: string; amount: Money }[];
  payments: AppliedPayment[];
  links: RecordLink[] | null; // "origin", "refunds", "reversed"
  origin: string | null;
  customerRef: string | null; // the partner's own: on a vendor document, the number printed on the bill
  note: string | null;
  duplicateRef: { id: number; reference: string | null; status: InvoiceStatus }[]; // same vendor, same number
};

export type PaymentJournal = Named & { type: "cash" | "bank" };
export type PaymentTerm = Named;

export type PaymentItem = {
  id: number;
  reference: string | null;
  date: string;
  partner: Named | null;
  journal: string | null;
  method: string | null;
  memo: string | null;
  amount: Money;
  state: "draft" | "posted" | "cancel";
  matched: boolean; // with a line of the bank's statement
  invoices: { id: number; reference: string | null; status: InvoiceStatus }[];
};

export type AccountingJournal = Named & {
  type: "sale" | "purchase" | "bank" | "cash" | "general";
  code: string;
  balance?: Money | null; // without what is still to reconcile
  pending?: Money | null; // still to reconcile with a statement
  open?: { count: number; amount: Money } | null; // documents still to settle
  drafts?: number;
};
export type AccountingOverview = { asOf: string; receivable: Money; payable: Money; journals: AccountingJournal[] };
export type AccountingEntry = {
  id: number; // of the invoice, if it is one
  partner?: string | null;
  reference?: string | null;
  date?: string;
  amount: Money;
  direction?: "in" | "out";
  state: string;
  moveType: string; // "out_invoice" and "out_refund": a customer's document, which can be opened
};
export type JournalEntriesPage = ListPage<AccountingEntry> & { journal: AccountingJournal };
