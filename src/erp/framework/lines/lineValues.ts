import type { DocumentLine, LookupOption, Money } from "@/contract/fields";
import { cents } from "@/core/round";

export type EditorLine = {
  key: string; // within one run of the app
  id?: number; // the space's, for a line that it has
  kind: "product" | "label" | "section" | "note"; // "label": a free line, a text with a price
  productId?: number;
  label: string;
  labelSet?: boolean; // written by hand: it travels
  quantity: number;
  uom?: LookupOption | null;
  listPrice: number;
  offer?: Money; // the list price in its own currency
  priceUnit: number;
  priceSet: boolean; // set by hand: it travels
  priceTyped?: boolean; // written in the line's sheet, if only as it was
  discount: number; // per cent
  taxPercent: number; // for the estimate
  extra?: Record<string, unknown>; // the domain's own
};
export type LineInput = {
  id?: number;
  quantity: number;
  displayType?: "line_section" | "line_note";
  label?: string;
  productId?: number;
  uomId?: number;
  priceUnit?: number;
  discount?: number;
};
export type LineEstimate = { untaxed: number; taxes: number; total: number };
export type LineProduct = {
  id: number;
  label: string;
  code?: string;
  barcode?: string;
  price: number;
  offer?: Money; // the price in its own currency, where the document's may change
  uom: LookupOption | null;
  uomLabel?: string;
  taxPercent: number;
};

let lastKey = 0;
export const newLineKey = (): string => `n${++lastKey}`;
export const serverLineKey = (id: number): string => `id:${id}`;

/** A line yet to be written. */
export const newLine = (kind: "label" | "section" | "note"): EditorLine => ({
  key: newLineKey(),
  kind,
  label: "",
  quantity: kind === "label" ? 1 : 0,
  listPrice: 0,
  priceUnit: 0,
  priceSet: kind === "label",
  discount: 0,
  taxPercent: 0,
});

type StoredLine = Pick<DocumentLine, "id" | "kind" | "label" | "quantity" | "discount"> & {
  productId: number | null;
  unitPrice: number;
};
/** A line that the space has. It keeps its price: that counts as its list price. */
export function storedLine(line: StoredLine): EditorLine {
  const { id, productId, label, quantity, unitPrice, discount } = line;
  const isFree = !productId;
  const kind = line.kind === "section" || line.kind === "note" ? line.kind : isFree ? "label" : "product";
  return {
    key: serverLineKey(id),
    id,
    kind,
    productId: productId ?? undefined,
    label,
    quantity,
    listPrice: unitPrice,
    priceUnit: unitPrice,
    priceSet: kind === "label",
    discount: discount ?? 0,
    taxPercent: 0,
  };
}

export const isText = ({ kind }: EditorLine) => kind === "section" || kind === "note";

export const lineAmount = (line: EditorLine): number =>
  isText(line) ? 0 : cents(line.quantity * line.priceUnit * (1 - line.discount / 100));

/** What the phone reckons; the space computes the real amounts. */
export function estimateLines(lines: EditorLine[]): LineEstimate {
  const sum = (amounts: number[]) => cents(amounts.reduce((total, amount) => total + amount, 0));
  const untaxed = sum(lines.map(lineAmount));
  const taxes = sum(lines.map((line) => (lineAmount(line) * line.taxPercent) / 100));
  return { untaxed, taxes, total: cents(untaxed + taxes) };
}

const PRICE_SLACK = 0.0001;
/** The line as its sheet leaves it. A price field that is empty, or at the list price, returns a product to that price. */
export function settleLine(
  draft: EditorLine,
  before: EditorLine,
  price: number | null,
  isPriceTyped = false,
): EditorLine {
  const label = draft.label.trim();
  if (isText(draft)) return { ...draft, label };
  const quantity = draft.quantity > 0 ? draft.quantity : before.quantity;
  if (draft.kind === "label")
    return { ...draft, label, quantity, listPrice: price ?? 0, priceUnit: price ?? 0, priceSet: true };
  const priceSet = price !== null && Math.abs(price - draft.listPrice) > PRICE_SLACK;
  return {
    ...draft,
    label: label || before.label,
    labelSet: before.labelSet || (label !== "" && label !== before.label.trim()),
    quantity,
    priceUnit: priceSet ? price : draft.listPrice,
    priceSet,
    priceTyped: isPriceTyped ? price !== null : before.priceTyped,
  };
}

/** The lines with one more of a product; undefined when they are full. A line with terms of its own isn't added to. */
export function withProduct(lines: EditorLine[], product: LineProduct, max: number): EditorLine[] | undefined {
  const same = lines.find(
    ({ kind, productId, priceSet, discount, uom }) =>
      kind === "product" && productId === product.id && !priceSet && !discount && uom?.id === product.uom?.id,
  );
  if (same) return lines.map((line) => (line === same ? { ...line, quantity: line.quantity + 1 } : line));
  return lines.length < max ? [...lines, lineFromProduct(product)] : undefined;
}

/** What is set by hand travels; for the rest the space applies its own price and description. */
export const toLineInputs = (lines: EditorLine[]): LineInput[] =>
  lines.map((line) => {
    const { id, kind, productId, label, quantity, uom, priceUnit, discount } = line;
    const own = id ? { id } : {};
    if (isText(line))
      return { ...own, quantity: 0, displayType: kind === "note" ? "line_note" : "line_section", label };
    const isFree = kind === "label";
    return {
      ...own,
      quantity,
      ...((isFree || line.labelSet) && { label }),
      ...(!isFree && productId && { productId }),
      ...(uom && { uomId: uom.id }),
      ...((isFree || line.priceSet) && { priceUnit }),
      ...((id || discount) && { discount }), // of a line that the space has, none means unchanged
    };
  });

export const lineFromProduct = ({ id, label, uom, price, offer, taxPercent }: LineProduct): EditorLine => ({
  key: newLineKey(),
  kind: "product",
  productId: id,
  label,
  quantity: 1,
  uom,
  listPrice: price,
  offer,
  priceUnit: price,
  priceSet: false,
  discount: 0,
  taxPercent,
});
