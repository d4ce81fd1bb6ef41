// Manufacturing orders: from a draft to goods in stock, and what becomes of the rest.
import {
  isManufacturingOpen,
  type ManufacturingOrder,
  type ManufacturingOrderSummary,
  manufacturingListQuerySchema,
  manufacturingOrderCreateSchema,
  manufacturingOrderUpdateSchema,
  manufacturingProduceSchema,
  manufacturingStartSchema,
} from "../../src/contract/fabrication";
import { tellsOf, usersOf } from "../chatter";
import { day, now } from "../clock";
import type { Domain } from "../domain";
import { by, latest } from "../lists";
import type { Space } from "../people";
import { records, verb } from "../records";
import { ask, refuse, refuseInWords } from "../refusals";
import { mergedComponents, newProduction, reserved, scaled } from "./fabricationOrders";
import { sampleProductions } from "./fabricationSamples";
import { boms, type Production, productions } from "./fabricationTables";
import { products, units } from "./products";
import { operation } from "./stock";
import { order, orders } from "./ventes";
import { decimalsOf, internal, levels, operations, rounded, shift, withdraw } from "./warehouse";

const isOpen = ({ state }: Production) => isManufacturingOpen(state);
const isEditable = ({ state }: Production) => state === "draft" || state === "confirmed";
const isLate = (row: Production) => isOpen(row) && day(0, new Date(row.dateStart)) < day();
const isReserved = ({ components }: Production) => components.every(({ demand, quantity }) => quantity >= demand);

/** Goods on their way may still come in time. */
function availability(row: Production, levelsOf: ReturnType<typeof levels>) {
  if (!isOpen(row)) return null;
  if (isReserved(row)) return "available";
  const comes = row.components.every(
    ({ productId, demand, quantity }) => quantity >= demand || levelsOf(productId).incoming >= demand - quantity,
  );
  return !comes ? "unavailable" : isLate(row) ? "late" : "expected";
}

function summary(space: Space, row: Production, levelsOf = levels(space)): ManufacturingOrderSummary {
  const { id, number, productId, quantity, producing, produced, uomId, state, dateStart, dateFinished } = row;
  return {
    id,
    reference: number,
    product: products(space).get(productId).name,
    quantity,
    producing,
    produced,
    uom: units(space).get(uomId).name,
    decimals: decimalsOf(space, uomId),
    state,
    late: isLate(row),
    dateStart,
    dateFinished,
    availability: availability(row, levelsOf),
  };
}

const tell = tellsOf("production");

function mustRun(row: Production): void {
  if (row.state === "draft") refuseInWords("Confirmez d'abord l'ordre de fabrication.");
  if (!isOpen(row)) refuse("mrp_not_open");
  if (row.workorders) refuseInWords("Cet ordre se suit à ses postes de travail.");
}

export const production = records({
  path: "fabrication/orders",
  table: productions,
  query: manufacturingListQuerySchema,
  label: ({ number }) => number,
  state: ({ state }) => state,
  chatter: "production",
  list: {
    rows(_, { space }) {
      const levelsOf = levels(space);
      return productions(space)
        .all()
        .map((row) => ({ ...summary(space, row, levelsOf), origin: row.origin }));
    },
    search: ({ reference, product, origin }) => [reference, product, origin],
    filters: {
      todo: ({ state }) => isManufacturingOpen(state),
      draft: ({ state }) => state === "draft",
      progress: ({ state }) => state === "progress" || state === "to_close",
      late: ({ late }) => late,
      done: ({ state }) => state === "done",
    },
    sorts: { start_asc: by(({ dateStart }) => dateStart), start_desc: latest(({ dateStart }) => dateStart) },
    item: ({ origin: _, ...row }: ManufacturingOrderSummary & { origin: string }) => row,
  },
  detail(row, { space, may }): Omit<ManufacturingOrder, "id" | "writeDate" | "links"> {
    const { state, productId, bomId, quantity, origin, userId, components, workorders } = row;
    const mayWrite = may("write");
    const runs = mayWrite && isOpen(row) && !workorders;
    return {
      ...summary(space, row),
      productId,
      company: space.companyName,
      origin: origin || null,
      responsible: usersOf(space).find(({ id }) => id === userId)?.name ?? null,
      userId,
      bom: boms(space).find(bomId)?.reference || null,
      components: components.map((one) => {
        const { name, code } = products(space).get(one.productId);
        return {
          moveId: one.id,
          productId: one.productId,
          product: name,
          code: code || null,
          uom: units(space).get(one.uomId).name,
          uomId: one.uomId,
          decimals: decimalsOf(space, one.uomId),
          demand: one.demand,
          quantity: one.quantity,
          picked: one.picked,
          available: one.quantity >= one.demand,
          perUnit: one.demand / quantity,
        };
      }),
      workorders,
      report: "mrp.report_mrporder",
      canConfirm: mayWrite && state === "draft",
      canStart: runs && state === "confirmed",
      canProduce: runs,
      canEdit: mayWrite && isEditable(row),
      canCheckAvailability: mayWrite && isOpen(row) && !isReserved(row),
      canCancel: mayWrite && (isOpen(row) || state === "draft"),
    };
  },
  create: {
    schema: manufacturingOrderCreateSchema,
    tells: ["id", "reference"],
    run: (given, { space, user }) => {
      const userId = usersOf(space).find(({ login }) => login === user.login)?.id ?? null;
      return productions(space).add(newProduction(space, { userId, ...given }));
    },
  },
  update: {
    schema: manufacturingOrderUpdateSchema,
    run(row, { lines, dateStart, quantity = row.quantity, userId }, { space }) {
      if (!isEditable(row)) refuse("mrp_not_open");
      const isSameDay = !dateStart || day(0, new Date(row.dateStart)) === dateStart;
      const components = lines
        ? mergedComponents(space, row, lines)
        : scaled(space, row.components, quantity / row.quantity);
      productions(space).change(row, {
        quantity,
        userId,
        dateStart: isSameDay ? undefined : `${dateStart}T07:00:00Z`, // 8 a.m. there
        components: row.state === "draft" ? components : reserved(space, { id: row.id, components }),
      });
    },
  },
  verbs: {
    confirm: verb("write", null, (row: Production, _, call) => {
      if (row.state !== "draft") refuse("mrp_not_draft");
      productions(call.space).change(row, { state: "confirmed", components: reserved(call.space, row) });
      tell(call, row, "Ordre confirmé");
    }),
    "check-availability": verb("write", null, (row: Production, _, { space }) => {
      if (!isOpen(row)) refuse("mrp_not_open");
      productions(space).change(row, { components: reserved(space, row) });
    }),
    start: verb("write", manufacturingStartSchema, (row: Production, { quantity = row.quantity }, call) => {
      mustRun(row);
      productions(call.space).change(row, { state: "progress", producing: quantity });
      tell(call, row, "Production démarrée");
    }),
    produce: verb("write", manufacturingProduceSchema, (row: Production, { quantity, backorder }, call) => {
      const { space } = call;
      mustRun(row);
      const remaining = rounded(row.quantity - quantity);
      if (remaining > 0 && backorder === "ask")
        return ask({ status: "backorder_required", remaining, uom: units(space).get(row.uomId).name });

      const consumed = scaled(space, row.components, quantity / row.quantity);
      const isSplit = remaining > 0 && backorder === "create";
      const rest = isSplit
        ? productions(space).add({
            ...newProduction(space, { ...row, bomId: row.bomId ?? undefined, quantity: remaining }),
            state: "confirmed",
            components: scaled(space, row.components, remaining / row.quantity),
            backorderOfId: row.id,
          })
        : undefined;
      const room = internal(space)[0]!.id;
      for (const { productId, demand } of consumed) shift(space, productId, room, -demand);
      shift(space, row.productId, room, quantity);
      productions(space).change(row, {
        state: "done",
        quantity: isSplit ? quantity : undefined, // the other order makes the rest
        produced: quantity,
        producing: 0,
        dateFinished: now().toISOString(),
        components: consumed.map((one, index) => ({
          ...one,
          demand: isSplit ? one.demand : row.components[index]!.demand,
          quantity: one.demand,
          picked: true,
        })),
      });
      if (rest) productions(space).change(rest, { components: reserved(space, rest) });
      tell(call, row, "Production terminée");
      return (answer: ManufacturingOrder) => ({
        status: "done", // any but the question's
        order: answer,
        ...(rest && { backorder: { id: rest.id, reference: rest.number } }),
      });
    }),
    cancel: verb("write", null, (row: Production, _, call) => {
      const { space } = call;
      if (!isOpen(row) && row.state !== "draft") refuse("mrp_not_open");
      const components = row.components.map((one) => ({ ...one, quantity: 0 }));
      productions(space).change(row, { state: "cancel", producing: 0, components });
      withdraw(space, { partnerId: null, origin: row.number });
      tell(call, row, "Annulé");
    }),
  },
});

/** Transfers name the order that they bring components to. */
const transfersOf = (space: Space, id: number) => {
  const { number } = productions(space).get(id);
  return operations(space).where(({ origin }) => origin === number);
};

const from = production.path;
export const fabricationDomain: Domain = {
  slug: "fabrication",
  app: "fabrication",
  records: [production],
  links: [
    {
      from,
      key: "sale",
      to: order,
      rows: (id, space) => {
        const { origin } = productions(space).get(id);
        return orders(space).where(({ number }) => number === origin);
      },
    },
    {
      from,
      key: "origin",
      to: production,
      rows: (id, space) => {
        const { backorderOfId } = productions(space).get(id);
        return productions(space).where((row) => row.id === backorderOfId);
      },
    },
    { from, key: "transfers", to: operation, rows: (id, space) => transfersOf(space, id) },
    {
      from,
      key: "backorders",
      to: production,
      rows: (id, space) => productions(space).where(({ backorderOfId }) => backorderOfId === id),
    },
  ],
  reports: {
    "mrp.report_mrporder"(id, space) {
      const { reference, product, quantity, uom } = summary(space, productions(space).get(id));
      return [`Ordre de fabrication ${reference}`, product, `${quantity} ${uom}`];
    },
  },
  sample: sampleProductions,
};
