// What is made, out of what: manufacturing orders and bills of materials.
import { z } from "zod";
import { day, ERP_LINES_MAX, erpListQuery, fromTexts, id, type RecordLink, text, withWriteDate } from "./fields";

export const MANUFACTURING_FILTERS = ["todo", "draft", "progress", "late", "done", "all"] as const;
export const MANUFACTURING_SORTS = ["start_asc", "start_desc"] as const;
export const MANUFACTURING_BOM_FILTERS = ["all", "manufacture", "kit"] as const;
/** Less was made than planned: ask what becomes of the rest, make another order for it, or leave it. */
export const MANUFACTURING_BACKORDER_CHOICES = ["ask", "create", "none"] as const;

const MOST = 1e9;
const quantity = z.number().positive().max(MOST);

export const manufacturingListQuerySchema = erpListQuery(MANUFACTURING_FILTERS, MANUFACTURING_SORTS);
export const manufacturingBomListQuerySchema = erpListQuery(MANUFACTURING_BOM_FILTERS, ["name"], {
  product: id.optional(),
});
export const manufacturingComponentQuerySchema = fromTexts(z.object({ q: text(100).default("") }));

const order = z.object({
  productId: id,
  bomId: id.optional(),
  quantity,
  uomId: id.optional(),
  dateStart: day.optional(),
  userId: id.optional(),
});
export const manufacturingOrderCreateSchema = order;
export const manufacturingComponentLineSchema = z.object({
  id: id.optional(), // that of its move; none: a new component
  productId: id,
  quantity,
  uomId: id.optional(),
});
export const manufacturingOrderUpdateSchema = withWriteDate(
  order
    .pick({ quantity: true, dateStart: true, userId: true })
    .extend({ lines: z.array(manufacturingComponentLineSchema).max(ERP_LINES_MAX) }),
);
export const manufacturingStartSchema = z.object({ quantity: quantity.optional() });
export const manufacturingProduceSchema = z.object({
  quantity,
  backorder: z.enum(MANUFACTURING_BACKORDER_CHOICES).default("ask"),
});

const NOISE = 1e-9; // of a step
/** A component's quantity once more or less is made: rounded up to what its unit can measure, and never nothing. */
export function scaledComponent(demand: number, ratio: number, decimals = 2): number {
  const steps = 10 ** decimals;
  return Math.max(1, Math.ceil(demand * ratio * steps - NOISE)) / steps;
}

// Answers

const OPEN_STATES = ["confirmed", "progress", "to_close"];
export const isManufacturingOpen = (state: string) => OPEN_STATES.includes(state);

/** What the status of an order is read from. */
export type ManufacturingStanding = {
  state: string; // "draft", "confirmed", "progress", "to_close", "done", "cancel"
  late: boolean;
};
export type ManufacturingOrderSummary = ManufacturingStanding & {
  id: number;
  reference: string;
  product: string;
  quantity: number; // planned
  producing?: number; // put in production
  produced: number; // once done
  uom: string;
  decimals?: number; // of the unit
  dateStart: string | null;
  dateFinished: string | null;
  availability: string | null; // of the components of an open order: "available", "expected", "late", "unavailable"
};
export type ManufacturingComponent = {
  moveId: number;
  productId: number;
  product: string;
  code: string | null;
  uom: string;
  uomId: number;
  decimals: number;
  demand: number;
  quantity: number; // reserved; once the order is done: consumed
  picked: boolean; // consumed already
  available: boolean;
  perUnit: number; // for one piece of the product
};
type Permissions = Record<
  "canConfirm" | "canStart" | "canProduce" | "canEdit" | "canCheckAvailability" | "canCancel",
  boolean
>;
export type ManufacturingOrder = ManufacturingOrderSummary &
  Permissions & {
    productId: number;
    company: string;
    origin: string | null;
    responsible: string | null;
    userId: number | null;
    bom: string | null; // its reference
    components: ManufacturingComponent[];
    workorders: number; // operations at work centers
    links: RecordLink[]; // "sale", "origin", "transfers", "backorders"
    report: string;
    writeDate: string;
  };
export type ManufacturingProduceAnswer =
  | { status: "backorder_required"; remaining: number; uom: string }
  | { status?: string; order: ManufacturingOrder; backorder?: { reference: string } };

export type BomType = "normal" | "phantom" | "subcontract"; // phantom: a kit
export type BomSummary = {
  id: number;
  product: string;
  productCode: string | null;
  reference: string | null;
  quantity: number; // that it makes
  uom: string;
  decimals: number;
  type: BomType;
  components: number;
};
export type BillOfMaterials = Omit<BomSummary, "components"> & {
  productId: number | null;
  company: string;
  lines: { id: number; product: string; code: string | null; quantity: number; uom: string; decimals: number }[];
  operations: number; // at work centers
};
export type ManufacturingComponentOption = {
  id: number;
  name: string;
  code: string | null;
  barcode: string | null;
  uomId: number | null;
  uom: string | null;
};
