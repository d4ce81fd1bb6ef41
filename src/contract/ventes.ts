// Quotations, sales orders, and the catalogue that they and invoices are priced from.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import {
  amount,
  type DocumentLine,
  day,
  erpListQuery,
  id,
  type Money,
  type Named,
  type RecordLink,
  text,
  withWriteDate,
} from "./fields";
import { orderLineSchema, orderLinesSchema } from "./orderLines";

export const SALE_ORDER_FILTERS = ["all", "quotations", "orders", "to_invoice"] as const;
export const SALE_ORDER_SORTS = ["date_desc", "amount_desc"] as const;
export const saleOrderListQuerySchema = erpListQuery(SALE_ORDER_FILTERS, SALE_ORDER_SORTS);

export const SALE_QUOTATION_STATES = ["draft", "sent"] as const;
export const isSaleQuotation = (state: string) => SALE_QUOTATION_STATES.some((one) => one === state);

/** Only the form of a day: 31 February passes. */
export const salesIsoDateSchema = day;

const MOST_PIECES = 1e6;
export const saleOrderLineSchema = orderLineSchema(MOST_PIECES);

const quotation = z.object({
  partnerId: id,
  validityDate: salesIsoDateSchema.nullish(), // none: the space's usual one
  customerRef: text(60).optional(),
  note: text(2000).optional(),
  lines: orderLinesSchema(saleOrderLineSchema),
});
export const saleQuotationSchema = quotation.extend({ opportunityId: id.optional() });
export const saleQuotationUpdateSchema = withWriteDate(quotation);
/** As the space's own shop orders. */
export const saleQuotationLineSchema = z.object({
  productId: id,
  quantity: amount(MOST_PIECES).gt(0, ERROR_CODES.validationFailed),
  priceUnit: amount(1e9).optional(),
  discount: amount(100).optional(),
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
