// What is made, and out of what.
import type { BomType } from "../../src/contract/fabrication";
import { type Row, table } from "../store";

export type BomLine = { id: number; productId: number; uomId: number; quantity: number };
export type Bom = Row & {
  productId: number;
  reference: string;
  type: BomType;
  quantity: number; // that the lines make
  uomId: number;
  lines: BomLine[];
  operations: number; // at work centers
};
export type Component = {
  id: number; // within its order
  productId: number;
  uomId: number;
  demand: number;
  quantity: number; // reserved; once the order is done: consumed
  picked: boolean;
};
export type Production = Row & {
  number: string;
  state: "draft" | "confirmed" | "progress" | "to_close" | "done" | "cancel";
  productId: number;
  bomId: number | null;
  quantity: number; // planned
  uomId: number;
  producing: number;
  produced: number;
  dateStart: string; // an instant
  dateFinished: string | null;
  origin: string;
  userId: number | null;
  components: Component[];
  workorders: number;
  backorderOfId: number | null;
};
export const boms = table<Bom>("bom");
export const productions = table<Production>("production");
