// What an invoice is and how it moves; nothing here knows of requests.
import type {
  INVOICE_FILTERS,
  InvoiceKind,
  InvoicePaymentInput,
  InvoiceSide,
  InvoiceState,
  InvoiceSummary,
} from "../../src/contract/facturation";
import { day, daysBetween } from "../clock";
import { type Line, totalsOf } from "../lines";
import { by, type ListRules, latest } from "../lists";
import { cents, moneyIn, sum } from "../money";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { refuse, refuseInWords } from "../refusals";
import { type Row, table } from "../store";
import { contacts } from "./contacts";
import { book, isMatched, paymentJournal, payments, refuseIfLocked } from "./payments";

/** What a part of the total was settled with: a payment, or the other document of a credit note and its invoice. */
export type Settlement = { amount: number; paymentId?: number; documentId?: number };
export type Invoice = Row & {
  state: "draft" | "posted" | "cancel";
  kind: InvoiceKind;
  side: InvoiceSide;
  number: string | null; // kept while it is a draft again
  partnerId: number;
  invoiceDate: string | null;
  dueDate: string | null; // if it was given; else the terms tell it
  paymentTermId: number | null;
  partnerRef: string; // the partner's own number
  note: string;
  currency: string;
  lines: Line[];
  settled: Settlement[];
  reversedId: number | null; // of a credit note: the invoice that it corrects
  origin?: string; // the purchase that it was made from
  isSealed: boolean; // sent to the tax office: never a draft again
};
export const invoices = table<Invoice>("invoice");
export const terms = table<Row & { name: string; days: number }>("payment-term");

export const totalOf = (space: Space, { lines }: Invoice) => totalsOf(space, lines).total;
export const dueDateOf = (space: Space, { kind, dueDate, invoiceDate, paymentTermId }: Invoice) =>
  kind === "refund" || dueDate || !invoiceDate
    ? dueDate
    : day(terms(space).find(paymentTermId)?.days, new Date(invoiceDate));

type Standing = Pick<InvoiceSummary, "status" | "overdueDays"> & { residual: number };
/** Where an invoice stands is never stored: it follows from its state, what settled it, and the day. */
export function standing(space: Space, invoice: Invoice): Standing {
  const { state, settled } = invoice;
  const total = totalOf(space, invoice);
  if (state === "draft") return { status: "draft", residual: total };
  if (state === "cancel") return { status: "cancel", residual: 0 };
  const residual = cents(total - sum(settled, ({ amount }) => amount));
  if (!residual) return { status: settledAs(space, invoice), residual };
  const dueDate = dueDateOf(space, invoice);
  const overdueDays = dueDate && invoice.kind === "invoice" ? daysBetween(dueDate, day()) : 0;
  if (overdueDays > 0) return { status: "overdue", overdueDays, residual };
  return { status: residual < total ? "partial" : "open", residual };
}
function settledAs(space: Space, { kind, settled }: Invoice) {
  const paid = settled.flatMap(({ paymentId }) => payments(space).find(paymentId) ?? []);
  if (kind === "invoice" && settled.length && !paid.length) return "reversed";
  return paid.every((payment) => isMatched(space, payment)) ? "paid" : "in_payment";
}

export function summary(space: Space, invoice: Invoice): InvoiceSummary {
  const { id, kind, side, state, number, partnerId, invoiceDate, currency } = invoice;
  const { residual, ...status } = standing(space, invoice);
  return {
    id,
    reference: state === "draft" ? null : number,
    partner: { id: partnerId, name: contacts(space).get(partnerId).name },
    kind,
    side,
    ...status,
    invoiceDate,
    dueDate: dueDateOf(space, invoice),
    total: moneyIn(space, totalOf(space, invoice), currency),
    residual: moneyIn(space, residual, currency),
  };
}

export const isAwaitingPayment = ({ status }: InvoiceState) => ["open", "partial", "overdue"].includes(status);
const isToCollect = (invoice: InvoiceSummary) => invoice.kind === "invoice" && isAwaitingPayment(invoice);
type Listed = InvoiceSummary & { partnerRef: string };
const newestFirst = ({ invoiceDate, id }: Listed) => `${invoiceDate ?? "9999"} ${String(id).padStart(9, "0")}`;
export const invoiceList: ListRules<Listed> = {
  search: ({ partner, reference, partnerRef }) => [partner.name, reference, partnerRef],
  filters: {
    draft: ({ status }) => status === "draft",
    to_collect: isToCollect,
    overdue: ({ status }) => status === "overdue",
    paid: ({ status }) => status === "paid" || status === "in_payment",
    refunds: ({ kind }) => kind === "refund",
  } satisfies Record<Exclude<(typeof INVOICE_FILTERS)[number], "all">, (invoice: Listed) => boolean>,
  sorts: {
    date_desc: latest(newestFirst),
    due_asc: by(({ dueDate }) => dueDate ?? "9999"),
    amount_desc: latest(({ total }) => total.amount),
  },
};
export const ofSide = (space: Space, side: InvoiceSide): Listed[] =>
  invoices(space)
    .where((one) => one.side === side)
    .map((one) => ({ ...summary(space, one), partnerRef: one.partnerRef }));
/** What a row of the list shows: the partner's own number is only searched. */
export const listed = ({ partnerRef, ...row }: Listed): InvoiceSummary => row;
export const toCollect = (space: Space) => ofSide(space, "customer").filter(isToCollect).map(listed);

/** Companies pay within 30 days, persons at once. */
export const usualTerm = (space: Space, partnerId: number) => {
  const days = contacts(space).get(partnerId).isCompany ? 30 : 0;
  return terms(space).where((term) => term.days === days)[0]!.id;
};

const SERIES = {
  customer: { invoice: "FAC", refund: "AV" },
  vendor: { invoice: "FF", refund: "AVF" },
};
export function validate(space: Space, invoice: Invoice) {
  const { state, side, kind, lines, reversedId } = invoice;
  if (state !== "draft") refuse("invoice_not_draft");
  if (!lines.some((line) => line.kind === "product")) refuseInWords("Ajoutez une ligne avant de valider la facture.");
  if (side === "vendor" && !invoice.invoiceDate)
    refuseInWords("Indiquez la date de la facture du fournisseur avant de la valider.");
  const invoiceDate = invoice.invoiceDate ?? day();
  refuseIfLocked(space, invoiceDate);
  const series = `${SERIES[side][kind]}/${invoiceDate.slice(0, 4)}/`;
  const given = invoices(space).all();
  const number = invoice.number?.startsWith(series)
    ? invoice.number
    : nextNumber(
        given.map((one) => one.number),
        series,
      );
  invoices(space).change(invoice, { state: "posted", invoiceDate, number });
  const reversed = invoices(space).find(reversedId);
  if (reversed?.state === "posted") setOff(space, invoice, reversed);
}

const settle = (space: Space, invoice: Invoice, by: Settlement) =>
  by.amount && invoices(space).change(invoice, { settled: [...invoice.settled, by] });
/** A credit note settles what is still due of its invoice. What remains of it is owed to the customer. */
function setOff(space: Space, refund: Invoice, invoice: Invoice) {
  const amount = Math.min(standing(space, refund).residual, standing(space, invoice).residual);
  settle(space, refund, { amount, documentId: invoice.id });
  settle(space, invoice, { amount, documentId: refund.id });
}

/** More than what is due may be paid: the rest stays to the partner's credit. */
export function pay(space: Space, invoice: Invoice, { journalId, amount, date, memo }: InvoicePaymentInput) {
  const { kind, side, partnerId, number, currency } = invoice;
  const { residual, ...state } = standing(space, invoice);
  if (kind === "refund" || !isAwaitingPayment(state)) refuse("invoice_not_payable");
  if (paymentJournal(space, journalId).currency !== currency) refuse("invoice_journal_currency");
  const direction = side === "customer" ? "in" : "out";
  const payment = book(space, { direction, partnerId, journalId, date, amount, memo: memo || number || "" });
  settle(space, invoice, { amount: Math.min(amount, residual), paymentId: payment.id });
}

export const isResettable = ({ state, isSealed }: Invoice) => state !== "draft" && !isSealed;
/** Its payments are detached: they stay in their journals, to the partner's credit. */
export function backToDraft(space: Space, invoice: Invoice) {
  if (invoice.state === "draft") refuse("invoice_not_posted");
  if (!isResettable(invoice)) refuse("invoice_not_resettable");
  if (invoice.state === "posted") refuseIfLocked(space, invoice.invoiceDate!);
  const isOther = ({ documentId }: Settlement) => documentId !== invoice.id;
  for (const other of invoices(space).where(({ settled }) => !settled.every(isOther)))
    invoices(space).change(other, { settled: other.settled.filter(isOther) });
  invoices(space).change(invoice, { state: "draft", settled: [] });
}

/** A draft that takes all of it back, to be corrected before it is validated. */
export function refundOf(space: Space, invoice: Invoice, invoiceDate: string | null, reason: string) {
  const { id, writeDate, ...values } = invoice;
  if (values.state !== "posted") refuse("invoice_not_posted");
  if (values.kind === "refund") refuseInWords("Un avoir ne se corrige pas par un autre avoir.");
  const blank = { number: null, dueDate: null, paymentTermId: null, settled: [], isSealed: false };
  const refund = { ...values, ...blank, kind: "refund", state: "draft", invoiceDate, note: reason } as const;
  return invoices(space).add({ ...refund, reversedId: id });
}
