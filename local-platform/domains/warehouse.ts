// Where goods lie, and how they move. Nothing here knows of requests.
import type { StockOperationCode, StockOperationState } from "../../src/contract/stock";
import { day } from "../clock";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { type Row, table } from "../store";
import { products, units } from "./products";

export type Location = Row & { name: string; usage: "internal" | "scrap" | "transit" | "vendor" | "customer" };
/** What lies of a product in one location, and what was counted there. */
export type Quant = Row & {
  productId: number;
  locationId: number;
  quantity: number;
  counted: number | null; // not applied yet
  countedAt: number; // what the stock was at the count
};
export type OperationType = Row & {
  code: StockOperationCode;
  name: string;
  series: string; // of the references
  locationId: number;
  locationDestId: number;
};
export type Operation = Row & {
  typeId: number;
  number: string;
  state: StockOperationState;
  partnerId: number | null;
  locationId: number;
  locationDestId: number;
  scheduledDate: string; // an instant
  dateDone: string | null;
  origin: string;
  backorderOfId: number | null;
  returnOfId: number | null;
};
export type Move = Row & {
  operationId: number;
  productId: number;
  uomId: number;
  demand: number;
  quantity: number; // reserved; once the operation is done: moved
  returnOfId: number | null; // the move that it brings back
};
export const locations = table<Location>("location");
export const quants = table<Quant>("quant");
export const operationTypes = table<OperationType>("operation-type");
export const operations = table<Operation>("stock-operation");
export const moves = table<Move>("stock-move");

export const WAREHOUSE = "Magasin";
const OPEN: StockOperationState[] = ["waiting", "confirmed", "assigned"];
export const isOpen = ({ state }: Operation) => OPEN.includes(state);
export const isLate = (operation: Operation) => isOpen(operation) && operation.scheduledDate.slice(0, 10) < day();
export const codeOf = (space: Space, { typeId }: Operation) => operationTypes(space).get(typeId).code;
export const isWaiting = ({ state }: Operation) => state === "waiting" || state === "confirmed";

/** Of the quantities in a unit. */
export const decimalsOf = (space: Space, uomId: number) => (units(space).get(uomId).family === "count" ? 0 : 3);
export const internal = (space: Space) => locations(space).where(({ usage }) => usage === "internal");
export const quantAt = (space: Space, productId: number, locationId: number) =>
  quants(space).where((quant) => quant.productId === productId && quant.locationId === locationId)[0];

/** A quantity in another unit of the family: stock is kept in the product's own. */
export function inUnit(space: Space, quantity: number, fromId: number, toId: number): number {
  if (fromId === toId) return quantity;
  return rounded((quantity * units(space).get(fromId).size) / units(space).get(toId).size);
}
/** What a move asks and has, in the product's own unit. */
export function inOwnUnit(space: Space, { productId, uomId, demand, quantity }: Move) {
  const { uomId: own } = products(space).get(productId);
  return { demand: inUnit(space, demand, uomId, own), quantity: inUnit(space, quantity, uomId, own) };
}

export type Levels = { onHand: number; incoming: number; outgoing: number; forecast: number };
/** What there is and what will be of every product, in one location or in all of the space's own. */
export function levels(space: Space, locationId?: number): (productId: number) => Levels {
  const own = new Set(locationId ? [locationId] : internal(space).map(({ id }) => id));
  const open = new Map(
    operations(space)
      .where(isOpen)
      .map((operation) => [operation.id, operation]),
  );
  const found = new Map<number, Levels>();
  const add = (productId: number, name: "onHand" | "incoming" | "outgoing", quantity: number) => {
    const level = found.get(productId) ?? { onHand: 0, incoming: 0, outgoing: 0, forecast: 0 };
    level[name] = rounded(level[name] + quantity);
    level.forecast = rounded(level.onHand + level.incoming - level.outgoing);
    found.set(productId, level);
  };
  for (const quant of quants(space).all())
    if (own.has(quant.locationId)) add(quant.productId, "onHand", quant.quantity);
  for (const move of moves(space).all()) {
    const { operationId, productId } = move;
    const operation = open.get(operationId);
    if (!operation) continue;
    const { demand } = inOwnUnit(space, move);
    const isFrom = own.has(operation.locationId);
    const isTo = own.has(operation.locationDestId);
    if (isTo && !isFrom) add(productId, "incoming", demand);
    if (isFrom && !isTo) add(productId, "outgoing", demand);
  }
  return (productId) => found.get(productId) ?? { onHand: 0, incoming: 0, outgoing: 0, forecast: 0 };
}

type GivenOperation = {
  typeId: number;
  lines: { productId: number; quantity: number; uomId?: number; returnOfId?: number }[];
} & Partial<Omit<Operation, keyof Row | "typeId" | "number" | "dateDone">>;
/** A receipt is ready as soon as it is announced; the rest waits for its goods. */
export function addOperation(space: Space, { typeId, lines, ...given }: GivenOperation): Operation {
  const { code, series, locationId, locationDestId } = operationTypes(space).get(typeId);
  const numbers = operations(space)
    .all()
    .map(({ number }) => number);
  const operation = operations(space).add({
    typeId,
    number: nextNumber(numbers, series),
    state: code === "incoming" ? "assigned" : "confirmed",
    partnerId: null,
    locationId,
    locationDestId,
    scheduledDate: `${day()}T09:00:00Z`,
    dateDone: null,
    origin: "",
    backorderOfId: null,
    returnOfId: null,
    ...given,
  });
  const isReserved = operation.state === "assigned" || operation.state === "done";
  for (const { productId, quantity, uomId = products(space).get(productId).uomId, returnOfId = null } of lines)
    moves(space).add({
      operationId: operation.id,
      productId,
      uomId,
      demand: quantity,
      quantity: isReserved ? quantity : 0,
      returnOfId,
    });
  return operation;
}

/** An order's goods are announced: only what is stocked, and only in a space that keeps a stock. */
export function announce(
  space: Space,
  code: StockOperationCode,
  order: Pick<Operation, "partnerId" | "origin"> & { planned?: string | null; lines: OrderLine[] },
): void {
  const { planned, lines, ...given } = order;
  const goods = lines.flatMap(({ productId, quantity, uomId }) =>
    productId && products(space).get(productId).stockable ? [{ productId, quantity, uomId: uomId ?? undefined }] : [],
  );
  const [type] = operationTypes(space).where((one) => one.code === code);
  if (!type || !goods.length || !space.apps.includes("stock")) return;
  addOperation(space, {
    ...given,
    typeId: type.id,
    lines: goods,
    ...(planned && { scheduledDate: `${planned}T09:00:00Z` }),
  });
}
/** The order is cancelled: what hasn't moved yet won't. */
export function withdraw(space: Space, order: Pick<Operation, "partnerId" | "origin">): void {
  const isOwn = ({ origin, partnerId }: Operation) => origin === order.origin && partnerId === order.partnerId;
  for (const row of operations(space).where((one) => isOpen(one) && isOwn(one))) {
    for (const move of movesOf(space, row)) moves(space).change(move, { quantity: 0 });
    operations(space).change(row, { state: "cancel" });
  }
}
type OrderLine = { productId: number | null; quantity: number; uomId: number | null };

/** More or less of a product in a location. What lies outside the space's own isn't counted. */
export function shift(space: Space, productId: number, locationId: number, by: number): void {
  if (locations(space).get(locationId).usage !== "internal" || !by) return;
  const quant = quantAt(space, productId, locationId);
  const quantity = rounded((quant?.quantity ?? 0) + by);
  if (quant) quants(space).change(quant, { quantity });
  else quants(space).add({ productId, locationId, quantity, counted: null, countedAt: 0 });
}
export const rounded = (quantity: number) => Number(quantity.toFixed(6));

export const movesOf = (space: Space, { id }: Operation) => moves(space).where(({ operationId }) => operationId === id);
