// What is bought, and from whom.
import { z } from "zod";
import { day, erpListQuery, fromTexts, id, type Money, type RecordLink, text, withWriteDate } from "./fields";
import { type LINE_DISPLAY_TYPES, orderLineSchema, orderLinesSchema } from "./orderLines";

export const PURCHASE_EDITABLE_STATES = ["draft", "sent"];
export const isPurchaseEditable = (state: string) => PURCHASE_EDITABLE_STATES.includes(state);
export const PURCHASE_FILTERS = ["all", "rfq", "to_receive", "orders", "cancel"] as const;
export const PURCHASE_SORTS = ["date_desc", "date_asc", "amount_desc"] as const;

export const purchaseListQuerySchema = erpListQuery(PURCHASE_FILTERS, PURCHASE_SORTS);
export const purchaseSupplierListQuerySchema = erpListQuery(["all"], ["name"]);
export const purchaseProductQuerySchema = fromTexts(z.object({ q: text(100).default(""), vendor: id.optional() }));

const MOST_PIECES = 1e9;
export const purchaseOrderLineSchema = orderLineSchema(MOST_PIECES);
const purchase = z.object({
  vendorId: id,
  datePlanned: day.optional(),
  vendorReference: text(64).optional(),
  lines: orderLinesSchema(purchaseOrderLineSchema),
});
export const purchaseCreateSchema = purchase;
export const purchaseUpdateSchema = withWriteDate(purchase);

// Answers

/** What the status of a purchase is read from. */
export type PurchaseStanding = {
  state: string; // "draft", "sent", "to approve", "purchase", "done", "cancel"
  receiptStatus: string | null; // "pending", "partial", "full"
  late: boolean;
};
export type PurchaseSummary = PurchaseStanding & {
  id: number;
  reference: string;
  vendor: string | null;
  dateOrder: string;
  datePlanned: string | null;
  total: Money;
};
export type PurchaseOrderLine = {
  id: number;
  displayType: (typeof LINE_DISPLAY_TYPES)[number] | null;
  productId: number | null;
  product: string; // of a title or a note: its text
  quantity: number;
  received: number;
  uomId: number | null;
  uom: string | null;
  priceUnit: Money;
  discount: number;
  taxPercent: number;
  subtotal: Money;
};
type Permissions = Record<"canSend" | "canConfirm" | "canEdit" | "canBill" | "canDraft" | "canCancel", boolean>;
export type PurchaseOrder = PurchaseSummary &
  Permissions & {
    invoiceStatus: string | null; // "to_invoice"
    vendorId: number | null;
    vendorEmail: string | null;
    vendorReference: string | null;
    company: string;
    buyer: string | null;
    writeDate: string;
    report: string; // its name as a PDF
    lines: PurchaseOrderLine[];
    untaxed: Money;
    tax: Money;
    links: RecordLink[]; // "receipts", "bills"
  };
export type Supplier = { id: number; name: string; city: string | null; phone: string | null; purchaseCount: number };

export type PurchaseProduct = {
  id: number;
  name: string;
  code: string | null;
  barcode: string | null;
  price: Money; // as this vendor sells it
  uomId: number | null;
  uom: string | null;
  taxPercent: number;
};
