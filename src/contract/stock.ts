// What lies in stock: products, counts, reorder rules, and the operations that move it.
import { z } from "zod";
import {
  amount,
  day,
  ERP_LINES_MAX,
  erpListQuery,
  fromTexts,
  id,
  ids,
  type Named,
  type RecordLink,
  text,
  withWriteDate,
} from "./fields";

export const STOCK_OPERATION_CODES = ["incoming", "outgoing", "internal"] as const;
export const STOCK_OPERATION_FILTERS = ["todo", "ready", "waiting", "late", "backorders", "done", "all"] as const;
export const STOCK_OPERATION_SORTS = ["scheduled_asc", "scheduled_desc"] as const;
export const STOCK_SCRAP_FILTERS = ["all", "done", "draft"] as const;
export const STOCK_SCRAP_SORTS = ["date_desc"] as const;
export const STOCK_BACKORDER_CHOICES = ["ask", "create", "none"] as const;
export const STOCK_PRODUCT_FILTERS = ["all", "in_stock", "out", "negative_forecast"] as const;
export const STOCK_PRODUCT_SORTS = ["name", "code"] as const;
export const STOCK_ORDERPOINT_FILTERS = ["to_order", "all"] as const;
export const STOCK_ORDERPOINT_SORTS = ["product", "location"] as const;
export const STOCK_COUNT_FILTERS = ["all", "to_count", "counted", "difference"] as const;
export const STOCK_COUNT_SORTS = ["name", "difference"] as const;

/** The part of a product's form that carries its photo. */
export const STOCK_PRODUCT_PHOTO_FIELD = "photo";
export const STOCK_REPLENISH_MAX = 100; // rules in one order
export const STOCK_APPLY_MAX = 500; // counts that are named

const REFUSED = "validation_failed";
const MOST = 1e9;
const quantity = amount(MOST);
const positive = quantity.gt(0, REFUSED);
const origin = text(100).optional();
const isDistinct = (values: number[]) => new Set(values).size === values.length;

// Lists

export const stockOperationListQuerySchema = erpListQuery(STOCK_OPERATION_FILTERS, STOCK_OPERATION_SORTS, {
  type: id.optional(),
  code: z.enum(STOCK_OPERATION_CODES).optional(),
});
export const stockScrapListQuerySchema = erpListQuery(STOCK_SCRAP_FILTERS, STOCK_SCRAP_SORTS);
export const stockProductListQuerySchema = erpListQuery(STOCK_PRODUCT_FILTERS, STOCK_PRODUCT_SORTS);
export const stockOrderpointListQuerySchema = erpListQuery(STOCK_ORDERPOINT_FILTERS, STOCK_ORDERPOINT_SORTS, {
  product: id.optional(),
});
export const stockCountListQuerySchema = erpListQuery(STOCK_COUNT_FILTERS, STOCK_COUNT_SORTS, {
  location: id.optional(),
});
export const stockLookupQuerySchema = z.object({ code: text(64, 1) });

// Counts

export const stockCountSchema = z.object({ productId: id, locationId: id, quantity });
export const stockApplySchema = z.object({
  locationId: id.optional(),
  quantIds: z.array(id).min(1).max(STOCK_APPLY_MAX).optional(),
  keepCounted: z.boolean().default(false), // although the stock moved since
});

// Reorder rules

export const stockOrderpointSchema = z
  .object({ productId: id, locationId: id.optional(), min: quantity, max: quantity })
  .refine(({ min, max }) => max >= min, { path: ["max"], message: REFUSED });
export const stockOrderpointUpdateSchema = withWriteDate(z.object({ min: quantity, max: quantity, toOrder: quantity }));
export const stockReplenishSchema = z.object({
  ids: ids(STOCK_REPLENISH_MAX).min(1, REFUSED).refine(isDistinct, REFUSED),
});

// Operations and scraps

export const stockOperationLineInputSchema = z.object({ productId: id, quantity: positive, uomId: id.optional() });
export const stockOperationCreateSchema = z.object({
  pickingTypeId: id,
  locationId: id.optional(),
  locationDestId: id.optional(),
  partnerId: id.optional(),
  scheduledDate: day.optional(),
  origin,
  lines: z.array(stockOperationLineInputSchema).min(1, REFUSED).max(ERP_LINES_MAX),
});

const moves = (moved: z.ZodNumber) =>
  z
    .array(z.object({ moveId: id, quantity: moved }))
    .min(1, REFUSED)
    .max(500)
    .refine((lines) => isDistinct(lines.map(({ moveId }) => moveId)), REFUSED);
export const stockReturnSchema = z.object({ lines: moves(positive) });
export const stockValidateSchema = z.object({
  lines: moves(quantity),
  backorder: z.enum(STOCK_BACKORDER_CHOICES).default("ask"),
});
export const stockScrapCreateSchema = z.object({
  productId: id,
  quantity: positive,
  uomId: id.optional(),
  locationId: id, // where the goods are taken
  scrapLocationId: id,
  lotId: id.optional(),
  reasonIds: z.array(id).max(20).optional(),
  origin,
  force: z.boolean().optional(), // although the stock would go negative
});

// Products. With a photo, a body travels as texts.

const NOTHING = [0, "0", "", null];
const choice = z.preprocess((raw) => (NOTHING.includes(raw as string) ? undefined : raw), id.optional());
const price = quantity.optional();
const product = z.object({
  name: text(120, 1, "name_required", REFUSED),
  salePrice: price,
  cost: price,
  categoryId: choice,
  uomId: choice,
  barcode: text(64, 0, REFUSED).optional(),
  code: text(32, 0, REFUSED).optional(),
  stockable: z.boolean().optional(),
  saleOk: z.boolean().optional(),
  purchaseOk: z.boolean().optional(),
  availableInPos: z.boolean().optional(),
  posCategoryIds: ids(30).optional(),
});
export const stockProductSchema = fromTexts(product);
export const stockProductUpdateSchema = fromTexts(withWriteDate(product));

// Answers

export type StockOperationCode = (typeof STOCK_OPERATION_CODES)[number];
export type StockOperationState = "draft" | "waiting" | "confirmed" | "assigned" | "done" | "cancel";

export type StockOverview = {
  types: {
    id: number;
    code: string; // a StockOperationCode, or one that the app doesn't know
    name: string;
    warehouse: string | null;
    ready: number;
    waiting: number;
    late: number;
  }[];
  totals: { ready: number; late: number; waiting: number };
  inventory: { counted: number; canApply: boolean }; // counted and not applied yet
};

/** A product in one location, and what was counted of it there. */
export type CountLine = {
  quantId: number;
  productId: number;
  product: string;
  code: string | null;
  barcode: string | null;
  uom: string;
  decimals: number; // of the unit
  locationId: number;
  location: string;
  onHand: number;
  counted: number | null; // not applied yet
  difference: number | null;
  outdated: boolean; // the stock moved after the count
};
export type StockApplyAnswer =
  | { status?: "applied"; applied: number }
  | { status: "outdated"; outdated: Pick<CountLine, "quantId" | "product" | "counted" | "onHand" | "decimals">[] };

export type StockProductItem = Named & {
  code: string | null;
  barcode: string | null;
  uom: string;
  uomId: number | null;
  decimals: number;
  onHand: number;
  forecast: number;
  stockable: boolean; // false: a consumable, whose stock nobody follows
};

export type StockProductLocation = {
  locationId: number;
  location: string;
  quantity: number;
  reserved: number;
  counted: number | null;
};
export type StockForecastLine = {
  moveId: number;
  operationId: number | null;
  productionId: number | null;
  direction: string; // "in", else out
  reference: string | null;
  partner: string | null;
  date: string | null;
  quantity: number;
};
export type StockProduct = StockProductItem & {
  templateId?: number; // its chatter hangs there
  category: Named | null;
  currency: string;
  salePrice: number; // 0: typed at each sale
  cost: number | null; // null: not for this person
  saleOk: boolean;
  purchaseOk: boolean;
  pos: { available: boolean; categories: Named[] } | null; // null: a space without tills
  hasImage: boolean;
  imageVersion: string | null;
  incoming: number;
  outgoing: number;
  locations: StockProductLocation[];
  orderpoints?: StockOrderpoint[];
  forecastLines: StockForecastLine[];
  links?: RecordLink[];
  canEdit: boolean;
  canManageOrderpoints: boolean;
  writeDate: string | null;
};

export type StockOrderpoint = {
  id: number;
  product: string;
  code: string | null;
  location: string;
  warehouse: string | null;
  uom: string;
  decimals?: number;
  min: number;
  max: number;
  toOrder: number;
  forecast: number;
  onHand: number;
  trigger: "auto" | "manual";
  orderBefore: string | null;
  route: string | null;
  writeDate: string;
};
export type StockReplenishAnswer = { links: RecordLink[] | null };

/** What the status of an operation is read from. */
export type StockOperationStanding = { state: string; late: boolean };
export type StockOperationItem = StockOperationStanding & {
  id: number;
  reference: string;
  code: StockOperationCode;
  partner: string | null;
  origin: string | null;
  scheduledDate: string;
  dateDone: string | null;
  lineCount: number;
};
export type StockOperationLine = {
  moveId: number;
  productId: number;
  product: string;
  code: string | null;
  barcode: string | null;
  uom: string;
  decimals: number;
  demand: number;
  quantity: number; // reserved or picked; once the operation is done: done
  picked: boolean;
  tracking: "none" | "lot" | "serial";
  returnable?: number;
};
export type StockOperation = Omit<StockOperationItem, "lineCount"> & {
  company: string;
  source: string | null;
  destination: string | null;
  backorder: string | null; // of which operation it is one
  returnOf: string | null;
  links?: RecordLink[];
  report: string;
  canProcess: boolean;
  canCheckAvailability: boolean;
  canReturn: boolean;
  canCancel: boolean;
  lines: StockOperationLine[];
};
export type StockValidateAnswer =
  | {
      status: "backorder_required"; // nothing was done: what becomes of the rest?
      missing: { moveId: number; product: string; missing: number; uom: string }[];
    }
  | { status?: string; operation: StockOperation; backorder: { id: number; reference: string } | null };

/** Why a scrap is refused with `stock_insufficient_quantity`. */
export const stockShortageSchema = z.object({
  product: z.string(),
  available: z.number(),
  uom: z.string(),
  decimals: z.number(),
  location: z.string().nullish(),
});
export type StockShortage = z.output<typeof stockShortageSchema>;
export type StockScrap = StockScrapItem & { productId: number };
export type StockScrapItem = {
  id: number;
  reference: string;
  product: string;
  quantity: number;
  decimals: number;
  uom: string;
  date: string;
  lot: string | null;
  location: string | null;
  origin: string | null;
  reasons: string[];
  state: "draft" | "done";
  operation: { id: number; reference: string } | null;
};
