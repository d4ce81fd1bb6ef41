// What a manufacturing order is made of, and what it keeps for itself. Nothing here knows of requests.
import type { z } from "zod";
import {
  isManufacturingOpen,
  type manufacturingComponentLineSchema,
  type manufacturingOrderCreateSchema,
  scaledComponent,
} from "../../src/contract/fabrication";
import { now } from "../clock";
import { sum } from "../money";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { invalid } from "../refusals";
import { usualBom } from "./fabricationBoms";
import { boms, type Component, type Production, productions } from "./fabricationTables";
import { products } from "./products";
import { decimalsOf, levels } from "./warehouse";

const refused = (path: string) => invalid({ path, message: "validation_failed" });

export const scaled = (space: Space, components: Component[], ratio: number): Component[] =>
  ratio === 1
    ? components
    : components.map((one) => ({
        ...one,
        demand: scaledComponent(one.demand, ratio, decimalsOf(space, one.uomId)),
      }));

/** Takes what is on the shelves, less what other orders took before. */
export function reserved(space: Space, { id, components }: Pick<Production, "id" | "components">): Component[] {
  const levelsOf = levels(space);
  const others = productions(space)
    .where((row) => row.id !== id && isManufacturingOpen(row.state))
    .flatMap((row) => row.components);
  return components.map((one) => {
    const taken = others.filter(({ productId }) => productId === one.productId);
    const free = levelsOf(one.productId).onHand - sum(taken, ({ quantity }) => quantity);
    return { ...one, quantity: Math.max(0, Math.min(one.demand, free)) };
  });
}

type Given = z.output<typeof manufacturingOrderCreateSchema> & { userId?: number | null; origin?: string };
/** A draft. Its components are those of the bill named, else of the product's usual one. */
export function newProduction(space: Space, given: Omit<Given, "userId"> & { userId?: number | null }) {
  const { productId, bomId, quantity, uomId, dateStart, userId = null, origin = "" } = given;
  const product = products(space).find(productId) ?? refused("productId");
  const bom = bomId ? boms(space).find(bomId) : usualBom(space, productId);
  if (bomId && (bom?.productId !== productId || bom.type !== "normal")) refused("bomId");
  const fromBom = (bom?.lines ?? []).map((line) => ({ ...line, demand: line.quantity, quantity: 0, picked: false }));
  return {
    number: nextNumber(
      productions(space)
        .all()
        .map(({ number }) => number),
      "OF/",
    ),
    state: "draft" as const,
    productId,
    bomId: bom?.id ?? null,
    quantity,
    uomId: uomId ?? bom?.uomId ?? product.uomId,
    producing: 0,
    produced: 0,
    dateStart: !dateStart ? now().toISOString() : dateStart.length > 10 ? dateStart : `${dateStart}T07:00:00Z`, // 8 a.m. there
    dateFinished: null,
    origin,
    userId,
    components: bom ? scaled(space, fromBom, quantity / bom.quantity) : [],
    workorders: bom?.operations ?? 0,
    backorderOfId: null,
  };
}

/** A component that is missing goes. One that comes with its id stays the same product; none is the product itself. */
export function mergedComponents(
  space: Space,
  { productId: made, components }: Production,
  lines: z.output<typeof manufacturingComponentLineSchema>[],
): Component[] {
  let lastId = Math.max(0, ...components.map(({ id }) => id));
  return lines.map(({ id, productId, quantity, uomId }, index) => {
    const known = components.find((one) => one.id === id);
    const product = products(space).find(productId);
    const isOther = id !== undefined && known?.productId !== productId;
    if (!product || isOther || productId === made) return refused(`lines.${index}.productId`);
    const unit = uomId ?? known?.uomId ?? product.uomId;
    return {
      id: known?.id ?? ++lastId,
      productId,
      uomId: unit,
      demand: scaledComponent(quantity, 1, decimalsOf(space, unit)),
      quantity: known?.quantity ?? 0,
      picked: false,
    };
  });
}
