import type { InvoiceDetail, InvoiceKind, InvoiceLine, InvoiceSide, InvoiceTax } from "@/contract/facturation";
import type { LookupOption } from "@/contract/fields";
import type { PickedPhoto } from "@/core/device/pickPhoto";
import { type EditorLine, option, storedLine, textsOf, toLineInputs } from "@/erp/framework";

export type InvoiceFormKind = { side: InvoiceSide; kind: InvoiceKind };

export type InvoiceFormValues = {
  bill: PickedPhoto | null; // of a vendor's paper bill, with its creation
  partnerId: LookupOption | null;
  currencyId: LookupOption | null; // of a vendor's document; none: the company's
  lines: EditorLine[];
  invoiceDate: string | null;
  due: string; // "partner": its own terms; "term:3"; "date": a given day
  dueDate: string | null;
  customerRef: string;
  vendorRef: string;
  note: string;
};

export const newInvoiceValues = (
  partner: LookupOption | null,
  side: InvoiceSide,
  today: string,
): InvoiceFormValues => ({
  bill: null,
  partnerId: partner,
  currencyId: null,
  lines: [],
  invoiceDate: side === "vendor" ? today : null,
  due: "partner",
  dueDate: null,
  customerRef: "",
  vendorRef: "",
  note: "",
});

/** `percentText` writes a tax's rate. */
export function invoiceValuesOf(invoice: InvoiceDetail, percentText: (percent: number) => string): InvoiceFormValues {
  const { side, partner, currencyId, total, lines, origin, invoiceDate, paymentTermId, dueDate, customerRef } = invoice;
  const isVendor = side === "vendor";
  return {
    ...textsOf(invoice, "note"),
    bill: null,
    partnerId: option(partner),
    currencyId: currencyId ? { id: currencyId, label: total.currency } : null,
    lines: lines.map((line) => ({
      ...editorLine(line, percentText),
      // In another currency an order's prices keep their worth. Other numbers stay, as they were copied from the paper.
      ...(origin && line.productId && { offer: { amount: line.unitPrice, currency: total.currency } }),
    })),
    invoiceDate,
    due: paymentTermId ? `term:${paymentTermId}` : "date",
    dueDate: paymentTermId ? null : dueDate,
    customerRef: isVendor ? "" : (customerRef ?? ""),
    vendorRef: isVendor ? (customerRef ?? "") : "",
  };
}

function editorLine(line: InvoiceLine, percentText: (percent: number) => string): EditorLine {
  const { productId, name, uomId, uom } = line;
  const taxes = (line.taxes ?? []).map((tax) => taxOption(tax, percentText));
  return {
    ...storedLine(productId ? line : { ...line, label: name }),
    uom: uomId ? { id: uomId, label: uom ?? "" } : null,
    taxPercent: taxPercent(taxes),
    extra: { taxes, known: line.taxes !== null } satisfies LineTaxes,
  };
}

const taxOption = ({ id, label, percent, priceInclude }: InvoiceTax, percentText: (percent: number) => string) => ({
  id,
  label,
  detail: percent === null ? null : percentText(percent),
  extra: { amount: percent ?? 0, priceInclude },
});

/** `known` is false when the person may not read the line's taxes: they stay until some are chosen. */
export type LineTaxes = { taxes: LookupOption[]; known: boolean };
export const taxesOf = ({ extra }: Pick<EditorLine, "extra">): LineTaxes =>
  (extra as LineTaxes | undefined) ?? { taxes: [], known: true };

/** What the taxes add to a price, for the estimate. The space computes the real ones. */
export const taxPercent = (taxes: LookupOption[]): number =>
  taxes
    .filter(({ detail, extra }) => detail?.includes("%") && extra && !extra.priceInclude)
    .reduce((sum, { extra }) => sum + Number(extra?.amount), 0);

/** A creation leaves out what is empty; an update sends the whole form, so that what was emptied is emptied. */
export function invoiceBody(values: InvoiceFormValues, { side, kind }: InvoiceFormKind, isNew: boolean) {
  const { bill, partnerId, currencyId, lines, invoiceDate, due, dueDate } = values;
  const isVendor = side === "vendor";
  const hasTerms = kind !== "refund";
  const text = (value: string) => value.trim() || (isNew ? undefined : "");
  return {
    ...(isNew && { kind, side }),
    partnerId: partnerId?.id,
    invoiceDate: invoiceDate ?? (isNew ? undefined : null),
    paymentTermId: hasTerms && due.startsWith("term:") ? Number(due.slice("term:".length)) : undefined,
    dueDate: hasTerms && due === "date" ? (dueDate ?? undefined) : undefined,
    currencyId: isVendor ? currencyId?.id : undefined,
    customerRef: isVendor ? undefined : text(values.customerRef),
    vendorRef: isVendor ? text(values.vendorRef) : undefined,
    note: text(values.note),
    lines: lineInputs(lines),
    ...(isNew && isVendor && bill && { bill }),
  };
}

/** A vendor's price was compared with the paper: it travels, proposed or not, unless the space has it or no rate gave one. */
const isNewCost = ({ id, offer, priceUnit, priceTyped }: EditorLine): boolean =>
  !!offer && (id ? priceUnit !== offer.amount : priceUnit > 0 || !!priceTyped || !offer.amount);

function lineInputs(lines: EditorLine[]) {
  return toLineInputs(lines).map((input, index) => {
    const line = lines[index]!;
    if (isNewCost(line)) return { ...input, priceUnit: line.priceUnit };
    const { taxes, known } = taxesOf(line);
    return line.kind === "label" && known ? { ...input, taxIds: taxes.map(({ id }) => id) } : input;
  });
}
