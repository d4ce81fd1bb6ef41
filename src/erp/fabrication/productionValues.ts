import { type ManufacturingOrder, scaledComponent } from "@/contract/fabrication";
import type { LookupOption } from "@/contract/fields";
import { dayOf } from "@/core/dates";
import { type EditorLine, storedLine, toLineInputs } from "@/erp/framework";

/** What the components are scaled from, so that no rounding adds up: the order as read, or as its lines were last edited. */
type Basis = { quantity: number; lines: EditorLine[]; isEdited: boolean };
export type ProductionValues = {
  quantity: number;
  dateStart: string | null;
  userId: LookupOption | null;
  lines: EditorLine[];
  basis: Basis;
};

export function productionValuesOf(order: ManufacturingOrder): ProductionValues {
  const { quantity, dateStart, userId, responsible, components } = order;
  const lines = components.map(({ moveId, productId, product, demand, uomId, uom, decimals }) => ({
    ...storedLine({
      id: moveId,
      kind: "product",
      productId,
      label: product,
      quantity: demand,
      unitPrice: 0,
      discount: 0,
    }),
    uom: uomId ? { id: uomId, label: uom } : null,
    extra: { decimals, uomId },
  }));
  return {
    quantity,
    dateStart: dateStart && dayOf(dateStart),
    userId: userId ? { id: userId, label: responsible ?? "" } : null,
    lines,
    basis: { quantity, lines, isEdited: false },
  };
}

/** What a component's unit measures. That of a unit chosen here is not known. */
export const componentDecimals = ({ uom, extra }: EditorLine): number =>
  typeof extra?.decimals === "number" && extra.uomId === uom?.id ? extra.decimals : 2;

/** The components for another quantity of the product. */
export function linesFor(quantity: number, { quantity: before, lines }: Basis): EditorLine[] | undefined {
  if (quantity <= 0 || before <= 0) return undefined;
  return lines.map((line) => ({
    ...line,
    quantity: scaledComponent(line.quantity, quantity / before, componentDecimals(line)),
  }));
}

/** Lines that only followed the quantity don't travel: the space scales its own. */
export const productionBody = ({ quantity, dateStart, userId, lines, basis }: ProductionValues) => ({
  quantity,
  dateStart: dateStart ?? undefined,
  userId: userId?.id,
  lines: basis.isEdited ? toLineInputs(lines) : undefined,
});
