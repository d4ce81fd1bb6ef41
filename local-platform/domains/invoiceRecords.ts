// An invoice as the app reads it, and what can be done with it.
import {
  INVOICE_BILL_FIELD,
  type InvoiceDetail,
  invoiceCreateSchema,
  invoiceListQuerySchema,
  invoicePaymentSchema,
  invoiceRefundSchema,
  invoiceUpdateSchema,
} from "../../src/contract/facturation";
import { ERP_UPLOAD_TYPES } from "../../src/contract/fields";
import { attachments, tellsOf } from "../chatter";
import { mergedLines, slip } from "../lines";
import { CURRENCIES, moneyIn } from "../money";
import type { Space } from "../people";
import { records, verb } from "../records";
import { invalid, refuse } from "../refusals";
import type { SpaceCall } from "../routes";
import { contacts } from "./contacts";
import {
  backToDraft,
  type Invoice,
  invoiceList,
  invoices,
  isResettable,
  listed,
  ofSide,
  pay,
  refundOf,
  standing,
  summary,
  terms,
  usualTerm,
  validate,
} from "./invoices";
import { journals, payments } from "./payments";

const currencyOf = (id?: number) => CURRENCIES.find((currency) => currency.id === id)?.code;
const pricingOf = ({ side, partnerId }: Pick<Invoice, "side" | "partnerId">, currency: string) => ({
  currency,
  vendorId: side === "vendor" ? partnerId : undefined,
});

/** What became of an invoice, in its chatter. */
const tell = tellsOf("invoice");

function keepBill(call: SpaceCall, invoice: Invoice) {
  const bill = call.files[INVOICE_BILL_FIELD];
  if (!bill) return;
  if (invoice.side === "customer") invalid({ path: INVOICE_BILL_FIELD, message: "validation_failed" });
  if (!ERP_UPLOAD_TYPES.includes(bill.type)) refuse("file_type_not_allowed", undefined, 415);
  const { id } = attachments(call.space).add({ kind: "invoice", recordId: invoice.id, ...bill });
  tell(call, invoice, "Facture papier", [id]);
}

/** Other bills of the vendor with the same number: perhaps it was entered twice. */
function duplicatesOf(space: Space, { id, side, kind, partnerId, partnerRef }: Invoice) {
  if (side === "customer" || !partnerRef) return [];
  return invoices(space)
    .where((one) => one.partnerRef === partnerRef && one.partnerId === partnerId && one.kind === kind)
    .filter((one) => one.id !== id && one.side === side && one.state !== "cancel")
    .map((one) => summary(space, one))
    .map(({ id, reference, status }) => ({ id, reference, status }));
}

export const invoice = records({
  path: "facturation/invoices",
  table: invoices,
  query: invoiceListQuerySchema,
  label: ({ state, number }) => (state === "draft" ? "Brouillon" : (number ?? "")),
  state: (row, space) => standing(space, row).status,
  chatter: "invoice",
  list: {
    ...invoiceList,
    rows: ({ side }, { space }) => ofSide(space, side),
    item: listed,
  },
  detail(row, { space }): Omit<InvoiceDetail, "id" | "writeDate" | "links"> {
    const { currency, paymentTermId, partnerRef, note, settled, state } = row;
    const { city } = contacts(space).get(1); // the space's own company
    return {
      ...summary(space, row),
      ...slip(space, row.lines, currency),
      editable: state === "draft",
      canResetToDraft: isResettable(row),
      partnerEmail: contacts(space).get(row.partnerId).email || null,
      issuer: { name: space.companyName, detail: city || null },
      currencyId: CURRENCIES.find(({ code }) => code === currency)!.id,
      paymentTermId,
      paymentTerm: terms(space).find(paymentTermId)?.name ?? null,
      payments: settled.flatMap(({ paymentId, amount }) => {
        const payment = payments(space).find(paymentId);
        if (!payment) return [];
        const { id, journalId, date, number } = payment;
        const journal = journals(space).get(journalId).name;
        return [{ id, journal, date, reference: number, amount: moneyIn(space, amount, currency) }];
      }),
      origin: row.origin ?? null,
      customerRef: partnerRef || null,
      note: note || null,
      duplicateRef: duplicatesOf(space, row),
    };
  },
  create: {
    schema: invoiceCreateSchema,
    tells: ["id"],
    run({ lines, currencyId, customerRef, vendorRef, ...body }, call) {
      const { space } = call;
      const { kind, side, partnerId, dueDate = null } = body;
      if (!contacts(space).find(partnerId)) invalid({ path: "partnerId", message: "validation_failed" });
      const currency = currencyOf(currencyId) ?? space.currency;
      const term = kind === "refund" || dueDate ? null : usualTerm(space, partnerId);
      const created = invoices(space).add({
        kind,
        side,
        partnerId,
        dueDate,
        currency,
        state: "draft",
        number: null,
        invoiceDate: body.invoiceDate ?? null,
        paymentTermId: body.paymentTermId ?? term,
        partnerRef: customerRef ?? vendorRef ?? "",
        note: body.note ?? "",
        lines: mergedLines(space, lines, pricingOf(body, currency)),
        settled: [],
        reversedId: null,
        isSealed: false,
      });
      keepBill(call, created);
      return created;
    },
  },
  update: {
    schema: invoiceUpdateSchema,
    right: "post",
    run(row, { lines, currencyId, customerRef, vendorRef, ...body }, { space }) {
      if (row.state !== "draft") refuse("invoice_not_draft");
      const currency = currencyOf(currencyId) ?? row.currency;
      const pricing = pricingOf({ ...row, partnerId: body.partnerId ?? row.partnerId }, currency);
      invoices(space).change(row, {
        ...body,
        ...(body.dueDate && { paymentTermId: null }),
        ...(body.paymentTermId && { dueDate: null }),
        currency,
        partnerRef: row.side === "vendor" ? vendorRef : customerRef,
        lines: lines && mergedLines(space, lines, pricing, row.lines),
      });
    },
  },
  verbs: {
    post: verb("post", null, (row: Invoice, _, call) => {
      validate(call.space, row);
      tell(call, row, `Validée : ${row.number}`);
    }),
    draft: verb("post", null, (row: Invoice, _, call) => {
      backToDraft(call.space, row);
      tell(call, row, "Remise en brouillon");
    }),
    cancel: verb("post", null, (row: Invoice, _, call) => {
      if (row.state !== "draft") refuse("invoice_not_draft");
      invoices(call.space).change(row, { state: "cancel" });
      tell(call, row, "Annulée");
    }),
    send: verb(null, null, (row: Invoice, _, call) => {
      if (row.state !== "posted") refuse("invoice_not_posted");
      const email = contacts(call.space).get(row.partnerId).email || refuse("invoice_partner_email_missing");
      tell(call, row, `Envoyée à ${email}`);
      return (answer: InvoiceDetail) => ({ invoice: answer, email });
    }),
    payments: verb("pay", invoicePaymentSchema, (row: Invoice, body, { space }) => pay(space, row, body)),
    refund: verb("post", invoiceRefundSchema, (row: Invoice, { date = null, reason = "" }, { space }) =>
      refundOf(space, row, date, reason),
    ),
  },
});
