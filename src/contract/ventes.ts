// Quotations, sales orders, and the catalogue that they and invoices are priced from.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import {
  amount,
  type DocumentLine,
  day,
  ERP_LINES_MAX,
  erpListQuery,
  id,
  type Money,
  type Named,
  type RecordLink,
  text,
  withWriteDate,
} from "./fields";

export const SALE_ORDER_FILTERS = ["all", "quotations", "orders", "to_invoice"] as const;
export const SALE_ORDER_SORTS = ["date_desc", "amount_desc"] as const;
export const saleOrderListQuerySchema = erpListQuery(SALE_ORDER_FILTERS, SALE_ORDER_SORTS);

export const SALE_QUOTATION_STATES = ["draft", "sent"] as const;
export const isSaleQuotation = (state: string) => SALE_QUOTATION_STATES.some((one) => one === state);

/** Only the form of a day: 31 February passes. */
export const salesIsoDateSchema = day;

const REFUSED = ERROR_CODES.validationFailed;
const refused = (field: string) => ({ path: [field], message: REFUSED });
const quantity = amount(1e6);
const priceUnit = amount(1e9).optional();
const discount = amount(100).optional(); // per cent

export const SALE_LINE_DISPLAY_TYPES = ["line_section", "line_note"] as const;
export const saleOrderLineSchema = z
  .object({
    id: id.optional(),
    displayType: z.enum(SALE_LINE_DISPLAY_TYPES).optional(),
    productId: id.optional(),
    label: text(1000).optional(),
    quantity,
    priceUnit,
    discount,
  })
  .refine((line) => !line.displayType === !!line.productId, refused("productId"))
  .refine((line) => (line.displayType ? line.quantity === 0 : line.quantity > 0), refused("quantity"))
  .refine((line) => (line.displayType ? line.label : line.label === undefined), refused("label"))
  .refine((line) => !line.displayType || line.priceUnit === undefined, refused("priceUnit"))
  .refine((line) => !line.displayType || !line.discount, refused("discount"));
export type SaleOrderLineInput = z.infer<typeof saleOrderLineSchema>;

const quotation = z.object({
  partnerId: id,
  validityDate: salesIsoDateSchema.nullish(), // none: the space's usual one
  customerRef: text(60).optional(),
  note: text(2000).optional(),
  lines: z
    .array(saleOrderLineSchema)
    .min(1, REFUSED)
    .max(ERP_LINES_MAX, REFUSED)
    .refine((lines) => lines.some(({ displayType }) => !displayType), REFUSED),
});
export const saleQuotationSchema = quotation.extend({ opportunityId: id.optional() });
export const saleQuotationUpdateSchema = withWriteDate(quotation);
/** As the space's own shop orders. */
export const saleQuotationLineSchema = z.object({
  productId: id,
  quantity: quantity.gt(0, REFUSED),
  priceUnit,
  discount,
});

// Answers

/** What the status of an order is read from. */
export type SaleOrderState = {
  state: "draft" | "sent" | "sale" | "cancel";
  invoiceStatus: string; // "to_invoice", "invoiced"…
  expired: boolean; // a quotation that was valid until a day gone by
};
export type SaleOrderRow = SaleOrderState & {
  id: number;
  reference: string;
  date: string;
  validUntil: string | null;
  partner: Named;
  total: Money;
};
export type SaleOrderLine = DocumentLine & { productId: number | null; unitPrice: number };
export type SaleOrder = SaleOrderRow & {
  locked: boolean; // it can't be cancelled any more
  partnerEmail: string | null;
  issuer: { name: string; detail: string | null };
  lines: SaleOrderLine[];
  untaxed: Money;
  taxes: { label: string; amount: Money }[];
  paymentTerm: string | null;
  links: RecordLink[]; // "invoices", "deliveries"
  customerRef: string | null;
  salesperson: string | null;
  note: string | null;
  writeDate: string;
};

export type SalesCatalogItem = {
  id: number;
  name: string;
  code: string | null;
  barcode: string | null;
  price: number;
  uom: string | null;
  taxPercent: number;
};
/** `truncated`: the phone fetched it ahead, and not all of it. */
export type SalesCatalog = { currency: string; items: SalesCatalogItem[]; truncated?: boolean };
