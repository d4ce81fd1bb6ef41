// The till: registers, their sessions, what they sell, and the orders.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import { amount, erpListQuery, fromTexts, id, type ListPage, type Money, type Named, realDay, text } from "./fields";

const REFUSED = ERROR_CODES.validationFailed;
const MOST_MONEY = 1e9;
const MOST_LINES = 200;
const MOST_PAYMENTS = 10;

/** "pay_later" charges the customer's account, and needs a customer. */
export const CAISSE_PAYMENT_KINDS = ["cash", "mobile_money", "card", "bank", "pay_later"] as const;
export type CaissePaymentKind = (typeof CAISSE_PAYMENT_KINDS)[number];
/** Who may change a price. */
export const CAISSE_PRICE_CONTROLS = ["all", "managers"] as const;
export const CAISSE_ORDER_FILTERS = ["all", "paid", "draft"] as const;
export const CAISSE_SESSION_FILTERS = ["all", "open", "closed"] as const;
export const CAISSE_PHOTO_FIELD = "photo";

const money = amount(MOST_MONEY);
const quantity = z.number().gt(0, REFUSED).max(100_000, REFUSED);

export const caisseLineSchema = z.object({
  productId: id,
  qty: quantity,
  discount: amount(100).optional(),
  note: text(200).optional(),
  price: money.optional(), // set at the register, as its catalogue shows prices; none: the catalogue's
});
export type CaisseLineInput = z.input<typeof caisseLineSchema>;
const lines = z.array(caisseLineSchema).min(1, REFUSED).max(MOST_LINES, REFUSED);

export const caissePreviewSchema = z.object({
  configId: id,
  lines,
  partnerId: id.nullish(),
  orderId: id.nullish(), // the draft order that the sale goes on with
});
export type CaissePreviewInput = z.input<typeof caissePreviewSchema>;

export const caissePaymentSchema = z.object({ methodId: id, amount: money.gt(0, REFUSED) });
export const caisseOrderSchema = z.object({
  sessionId: id,
  lines,
  payments: z.array(caissePaymentSchema).max(MOST_PAYMENTS, REFUSED).default([]),
  partnerId: id.nullish(),
  tableId: id.nullish(),
  customerCount: z.number().int().min(0).max(999).optional(),
  orderId: id.nullish(),
  draft: z.boolean().default(false), // kept open at its table, without payment
});
export type CaisseOrderInput = z.input<typeof caisseOrderSchema>;

export const caisseOpenSessionSchema = z.object({ openingCash: money.default(0), notes: text(1000).default("") });
export const caisseCloseSessionSchema = z.object({ countedCash: money.nullish(), notes: text(1000).default("") });
export type CaisseOpenInput = z.input<typeof caisseOpenSessionSchema>;
export type CaisseCloseInput = z.input<typeof caisseCloseSessionSchema>;

/** Also after another member was refused: whoever fills a form in learns of all at once. */
export const always = ({ value }: { value: unknown }) => typeof value === "object" && value !== null;

const article = z
  .object({
    name: text(120, 1),
    price: money.optional(),
    askPrice: z.boolean().default(false), // at each sale
    categoryId: id.optional(),
    newCategory: text(60).optional(),
    barcode: text(64).optional(),
    code: text(32).optional(),
    trackStock: z.boolean().optional(),
  })
  .refine(({ price, askPrice }) => askPrice || price !== undefined, { path: ["price"], error: REFUSED, when: always })
  .refine(({ categoryId, newCategory }) => !categoryId || !newCategory, { path: ["newCategory"], error: REFUSED });
/** Comes as JSON, or as a form with a photo, whose values are all texts. */
export const caisseProductCreateSchema = fromTexts(article);
export type CaisseProductInput = z.input<typeof article>;
export const caisseProductSellSchema = z.object({ categoryId: id.optional() });

export const caisseProductQuerySchema = z.object({ q: text(100, 1) });
export const caisseLookupQuerySchema = z.object({ code: text(64, 1) });
export const caisseDayQuerySchema = fromTexts(z.object({ date: realDay.optional() }));
export const caisseOrdersQuerySchema = erpListQuery(CAISSE_ORDER_FILTERS, ["date_desc"]);
export const caisseAllOrdersQuerySchema = erpListQuery(CAISSE_ORDER_FILTERS, ["date_desc"], { config: id.optional() });
export const caisseSessionsQuerySchema = erpListQuery(CAISSE_SESSION_FILTERS, ["date_desc"], { config: id.optional() });

/** What the till refuses; on the wire with "caisse_" before it. */
export const CAISSE_ERROR_CODES = [
  "session_not_open",
  "session_closing",
  "session_closed",
  "order_not_draft",
  "draft_orders_open",
  "empty_order",
  "too_many_lines",
  "product_unavailable",
  "invalid_quantity",
  "discount_not_allowed",
  "table_invalid",
  "table_required",
  "payment_invalid",
  "payment_insufficient",
  "change_without_cash",
  "partner_required",
  "invalid_amount",
  "cash_difference_too_large",
  "close_refused",
  "price_not_allowed",
  "invalid_price",
  "barcode_taken",
  "category_not_allowed",
  "offline_key_conflict",
  "offline_in_progress",
] as const;
export type CaisseErrorCode = (typeof CAISSE_ERROR_CODES)[number];
/** Refused for what the request met, not for what it says. */
export const CAISSE_CONFLICT_CODES: readonly CaisseErrorCode[] = [
  "session_not_open",
  "session_closing",
  "session_closed",
  "order_not_draft",
  "draft_orders_open",
  "barcode_taken",
  "offline_key_conflict",
  "offline_in_progress",
];

// Answers

export type CaisseSessionState = "opened" | "opening_control" | "closing_control" | "closed";
export type CaissePaymentMethod = Named & { kind: CaissePaymentKind; isCash: boolean };
/** A register. */
export type CaisseConfig = Named & {
  restaurant: boolean;
  currency: string;
  session: (Named & { state: CaisseSessionState; userName: string; startAt: string | null }) | null; // current or last
  offline: { enabled: boolean } | null;
  paymentMethods: CaissePaymentMethod[];
  canManageProducts: boolean;
  canSetPrice: boolean;
  manualDiscount: boolean;
  cashControl: boolean;
  lastClosing: { cash: Money };
};

export type CaisseTax = { id: number; amount: number; amountType: "percent" | "fixed"; priceInclude: boolean };
export type CaisseProduct = Named & {
  price: Money; // as the register shows it
  unitPrice: number; // where the taxes start from
  taxIds: number[]; // in the order in which they apply
  offlineSellable: boolean;
  sig: string | null; // the platform's signature of the price
  askPrice: boolean;
  categoryIds: number[];
  barcode: string | null;
  code: string | null;
  imageUrl: string | null;
  toWeight: boolean;
};
export type CaisseCatalog = {
  configId: number;
  fetchedAt: string;
  etag?: string; // the phone notes it; the platform sends it as a header
  currency: string;
  currencyRounding: number;
  taxRounding: "round_per_line" | "round_globally";
  taxIncluded: boolean;
  cashRounding: { rounding: number; method: "UP" | "DOWN" | "HALF-UP" } | null;
  rate: { cdfPerUsd?: number | null; date: string };
  truncated: boolean;
  categories: Named[];
  products: CaisseProduct[];
  taxes: CaisseTax[];
};

/** Lets a cashier sell without network for as long as the session is open. `login`: the cashier's number on tickets. */
export type OfflinePass = { sessionId: number; login: number };

export type CaisseTable = Named & {
  floorId: number;
  seats: number;
  orders: number;
  orderIds: number[];
  amount: Money;
  guests: number;
  since: string | null;
};
export type CaisseFloorPlan = { floors: Named[]; tables: CaisseTable[] };

export type CaissePaymentTotal = {
  methodId: number;
  kind: CaissePaymentKind;
  name: string;
  count: number;
  amount: Money;
};
export type CaisseSession = Named & {
  state: CaisseSessionState;
  config: Named;
  userName: string;
  startAt: string | null;
  stopAt: string | null;
  currency: string;
  cashControl: boolean;
  openingCash: Money;
  expectedCash: Money | null;
  countedCash: Money | null;
  difference: Money | null; // counted less expected
  authorizedDifference: Money | null; // the most with which a cashier who is no manager may close
  isManager: boolean;
  orderCount: number;
  draftCount: number;
  total: Money;
  payments: CaissePaymentTotal[];
  missingTickets: string[] | null; // offline tickets that never arrived
  openingNotes: string | null;
  closingNotes: string | null;
};
export type CaisseSessionRow = Named & {
  state: CaisseSessionState;
  config: Named;
  userName: string;
  startAt: string | null;
  orderCount: number;
  difference: Money | null;
  total: Money;
};

export type CaisseOrderState = "draft" | "paid" | "done" | "invoiced" | "cancel";
export type CaisseOrderLine = {
  id: number;
  productId: number;
  name: string;
  qty: number;
  discount: number | null;
  note: string | null;
  unitPrice: number;
  untaxed: Money; // of the whole line, after its discount
  total: Money;
};
export type CaisseOrder = {
  id: number;
  name: string; // "/" while it has no number
  reference: string | null;
  state: CaisseOrderState;
  date: string;
  company: { name: string; address: string | null };
  config: Named;
  cashier: string;
  partner: Named | null;
  table: Named | null;
  customerCount: number;
  trackingNumber: string | number | null;
  lines: CaisseOrderLine[];
  tax: Money;
  payments: { id: number; method: string; amount: Money; isChange: boolean }[];
  total: Money;
  change: Money;
};
export type CaisseOrderRow = {
  id: number;
  name: string;
  reference: string | null;
  state: CaisseOrderState;
  date: string;
  config: Named;
  session: { name: string };
  table: string | null; // none: the counter
  partner: string | null;
  cashier: string;
  total: Money;
};

export type CaisseCustomer = Named & { phone: string | null; city: string | null };
export type CaisseCustomers = ListPage<CaisseCustomer> & { limit: number };
export type CaisseArticleForm = {
  currency: string;
  taxIncluded: boolean;
  categories: (Named & { parentId: number | null })[];
  limitedCategories: boolean; // only these are sold here: one must be chosen
  canCreateCategory: boolean;
  trackStockDefault: boolean;
  priceControl: (typeof CAISSE_PRICE_CONTROLS)[number];
  defaultTaxes: string[];
};
export type CaisseLookupResult =
  | { status: "in_catalog"; product: CaisseProduct }
  | { status: "not_in_pos"; product: Named } // of the space, but not sold at this register
  | { status: "taken"; product: { name: string } } // archived, or not for sale
  | { status: "unknown"; code: string };

export type CaisseDayBoard = {
  configId: number;
  date: string;
  orders: number;
  sales: Money;
  average: Money | null;
  discounts: { amount: Money; lines: number };
  refunds: { amount: Money; orders: number };
  hours: { hour: number; orders: number; amount: Money }[];
  truncated: boolean;
  payments: CaissePaymentTotal[];
  topByAmount: CaisseTopProduct[];
  topByQty: CaisseTopProduct[];
  cashControl: boolean;
  sessions: (Pick<CaisseSession, "id" | "name" | "userName" | "state" | "startAt" | "stopAt"> &
    Pick<CaisseSession, "difference" | "expectedCash" | "countedCash">)[];
};
export type CaisseTopProduct = { productId: number; name: string; qty: number; uom: string | null; amount: Money };
/** `dueCash`: what the cart costs once cash takes part in the payment, `dueOther`: otherwise. */
export type CaissePreview = { total: Money; dueCash: Money; dueOther: Money };

/** A line's unit price before its discount, as the register's catalogue shows prices. Null where the line can't tell. */
export function caisseShownUnitPrice(
  {
    qty,
    discount,
    untaxed,
    total,
  }: Pick<CaisseOrderLine, "qty" | "discount"> & Partial<Pick<CaisseOrderLine, "untaxed" | "total">>,
  taxIncluded: boolean,
): number | null {
  const share = 1 - (discount ?? 0) / 100;
  const whole = (taxIncluded ? total : untaxed)?.amount;
  return qty && share > 0 && whole !== undefined ? whole / qty / share : null;
}
