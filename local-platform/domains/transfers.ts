// What can be done with an operation: it is announced, gets its goods, is processed, and comes back.
import type { z } from "zod";
import {
  type StockOperation,
  type StockValidateAnswer,
  type stockOperationCreateSchema,
  stockReturnSchema,
  stockValidateSchema,
} from "../../src/contract/stock";
import { tellsOf } from "../chatter";
import { day, now } from "../clock";
import type { Space } from "../people";
import { verb } from "../records";
import { ask, invalid, refuse } from "../refusals";
import type { SpaceCall } from "../routes";
import { receive } from "./achats";
import { contacts } from "./contacts";
import { products, units } from "./products";
import { deliver } from "./ventes";
import {
  addOperation,
  codeOf,
  inOwnUnit,
  inUnit,
  isOpen,
  isWaiting,
  locations,
  type Move,
  moves,
  movesOf,
  type Operation,
  operations,
  operationTypes,
  quantAt,
  rounded,
  shift,
} from "./warehouse";

const tell = tellsOf("picking");

const mustBeOpen = (row: Operation) => isOpen(row) || refuse("stock_operation_closed");

export function createOperation(
  { pickingTypeId, scheduledDate, lines, ...body }: z.output<typeof stockOperationCreateSchema>,
  { space }: SpaceCall,
): Operation {
  const refused = (path: string) => invalid({ path, message: "validation_failed" });
  if (!operationTypes(space).find(pickingTypeId)) refused("pickingTypeId");
  for (const path of ["locationId", "locationDestId"] as const)
    if (body[path] && !locations(space).find(body[path])) refused(path);
  if (body.partnerId && !contacts(space).find(body.partnerId)) refused("partnerId");
  lines.forEach(({ productId }, index) => {
    if (!products(space).find(productId)?.stockable) refused(`lines.${index}.productId`);
  });
  return addOperation(space, {
    ...body,
    typeId: pickingTypeId,
    lines,
    ...(scheduledDate && { scheduledDate: `${scheduledDate}T09:00:00Z` }),
  });
}

/** What lies in the source and isn't reserved by another operation, in the move's unit. */
function freeOf(space: Space, { operationId, productId, uomId }: Move): number {
  const { locationId } = operations(space).get(operationId);
  if (locations(space).get(locationId).usage !== "internal") return Number.POSITIVE_INFINITY;
  const reserved = moves(space)
    .where((move) => move.productId === productId && move.operationId !== operationId)
    .filter((move) => {
      const other = operations(space).get(move.operationId);
      return isOpen(other) && other.locationId === locationId;
    })
    .reduce((sum, move) => sum + inOwnUnit(space, move).quantity, 0);
  const free = Math.max(0, (quantAt(space, productId, locationId)?.quantity ?? 0) - reserved);
  return inUnit(space, free, products(space).get(productId).uomId, uomId);
}

function reserve(row: Operation, _: unknown, { space }: SpaceCall): void {
  if (!isWaiting(row)) refuse("stock_operation_closed");
  const own = movesOf(space, row);
  for (const move of own) moves(space).change(move, { quantity: Math.min(move.demand, freeOf(space, move)) });
  if (own.every(({ demand, quantity }) => quantity >= demand)) operations(space).change(row, { state: "assigned" });
}

function cancel(row: Operation, _: unknown, call: SpaceCall): void {
  const { space } = call;
  if (row.state !== "draft") mustBeOpen(row);
  for (const move of movesOf(space, row)) moves(space).change(move, { quantity: 0 });
  operations(space).change(row, { state: "cancel" });
  tell(call, row, "Opération annulée");
}

/** Goods that are tracked by lot aren't processed on the phone: they count as missing, and stay in the backorder. */
function validate(row: Operation, { lines, backorder }: z.output<typeof stockValidateSchema>, call: SpaceCall) {
  const { space } = call;
  mustBeOpen(row);
  const given = new Map(lines.map(({ moveId, quantity }) => [moveId, quantity]));
  const own = movesOf(space, row).map((move) => ({ move, done: given.get(move.id) ?? 0 }));
  const isForeign = lines.some(({ moveId }) => !own.some(({ move }) => move.id === moveId));
  const isTracked = own.some(({ move, done }) => done && products(space).get(move.productId).tracking !== "none");
  if (isForeign || isTracked) invalid({ path: "lines", message: "validation_failed" });
  if (!own.some(({ done }) => done > 0)) refuse("stock_nothing_done");

  const rest = own
    .map(({ move, done }) => ({ ...move, missing: rounded(move.demand - done) }))
    .filter(({ missing }) => missing > 0);
  if (rest.length && backorder === "ask")
    return ask({
      status: "backorder_required",
      missing: rest.map(({ id, productId, uomId, missing }) => ({
        moveId: id,
        product: products(space).get(productId).name,
        missing,
        uom: units(space).get(uomId).name,
      })),
    } satisfies StockValidateAnswer);

  for (const { move, done } of own) {
    const moved = moves(space).change(move, { quantity: done });
    const { quantity } = inOwnUnit(space, moved);
    shift(space, move.productId, row.locationId, -quantity);
    shift(space, move.productId, row.locationDestId, quantity);
  }
  operations(space).change(row, { state: "done", dateDone: now().toISOString() });
  const goods = new Map<number, number>();
  for (const { move, done } of own) goods.set(move.productId, rounded((goods.get(move.productId) ?? 0) + done));
  if (codeOf(space, row) === "incoming") receive(space, row.origin, row.partnerId, goods);
  else deliver(space, row.origin, row.partnerId);
  tell(call, row, "Opération faite");
  const { typeId, partnerId, locationId, locationDestId, origin } = row;
  const later =
    rest.length > 0 && backorder === "create"
      ? addOperation(space, {
          ...{ typeId, partnerId, locationId, locationDestId, origin },
          backorderOfId: row.id,
          lines: rest.map(({ productId, uomId, missing }) => ({ productId, uomId, quantity: missing })),
        })
      : null;
  return (operation: StockOperation): StockValidateAnswer => ({
    operation,
    status: "done", // any but the question's
    backorder: later && { id: later.id, reference: later.number },
  });
}

/** What was moved and hasn't come back, nor is on its way back. */
export function returnableOf(space: Space, { id, operationId, quantity }: Move): number {
  if (operations(space).get(operationId).state !== "done") return 0;
  const returned = moves(space)
    .where(({ returnOfId }) => returnOfId === id)
    .filter((move) => operations(space).get(move.operationId).state !== "cancel")
    .reduce((sum, move) => sum + (isOpen(operations(space).get(move.operationId)) ? move.demand : move.quantity), 0);
  return Math.max(0, rounded(quantity - returned));
}

const BACK = { incoming: "outgoing", outgoing: "incoming", internal: "internal" } as const;

function bringBack(row: Operation, { lines }: z.output<typeof stockReturnSchema>, call: SpaceCall): Operation {
  const { space } = call;
  if (row.state !== "done") refuse("stock_operation_closed");
  const own = movesOf(space, row);
  const returned = lines.map(({ moveId, quantity }, index) => {
    const move = own.find(({ id }) => id === moveId);
    if (!move || quantity > returnableOf(space, move))
      return invalid({ path: `lines.${index}.quantity`, message: "validation_failed" });
    return { productId: move.productId, uomId: move.uomId, quantity, returnOfId: move.id };
  });
  const [type] = operationTypes(space).where(({ code }) => code === BACK[codeOf(space, row)]);
  const { partnerId, locationId, locationDestId, number } = row;
  const back = addOperation(space, {
    typeId: type!.id,
    partnerId,
    locationId: locationDestId,
    locationDestId: locationId,
    origin: `Retour de ${number}`,
    returnOfId: row.id,
    state: "assigned",
    scheduledDate: `${day()}T09:00:00Z`,
    lines: returned,
  });
  tell(call, row, `Retour ${back.number} créé`);
  return back;
}

export const operationVerbs = {
  "check-availability": verb("write", null, reserve),
  cancel: verb("write", null, cancel),
  validate: verb("write", stockValidateSchema, validate),
  return: verb("write", stockReturnSchema, bringBack),
};
