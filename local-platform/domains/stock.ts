// Receipts, deliveries and transfers, and what the day asks of the warehouse.
import {
  type StockOperation,
  type StockOperationItem,
  type StockOperationLine,
  type StockOperationState,
  type StockOverview,
  stockOperationCreateSchema,
  stockOperationListQuerySchema,
} from "../../src/contract/stock";
import { day, timeOf } from "../clock";
import type { Domain } from "../domain";
import { by, latest } from "../lists";
import { sum } from "../money";
import type { Space } from "../people";
import { records } from "../records";
import { get } from "../routes";
import { contacts } from "./contacts";
import { type Product, products, units } from "./products";
import { sampleStock } from "./stockSamples";
import { createOperation, operationVerbs, returnableOf } from "./transfers";
import {
  codeOf,
  decimalsOf,
  internal,
  isLate,
  isOpen,
  isWaiting,
  type Location,
  locations,
  type Move,
  movesOf,
  type Operation,
  type OperationType,
  operations,
  operationTypes,
  quants,
  WAREHOUSE,
} from "./warehouse";

function lineOf(space: Space, move: Move, state: StockOperationState) {
  const { id, productId, uomId, demand, quantity } = move;
  const { name, code, barcode, tracking }: Product = products(space).get(productId);
  const line: StockOperationLine = {
    moveId: id,
    productId,
    product: name,
    code: code || null,
    barcode: barcode || null,
    uom: units(space).get(uomId).name,
    decimals: decimalsOf(space, uomId),
    demand,
    quantity,
    picked: state === "done",
    tracking,
    returnable: returnableOf(space, move),
  };
  return line;
}

function standing(space: Space, row: Operation): Omit<StockOperationItem, "lineCount"> {
  const { id, number, state, partnerId, origin, scheduledDate, dateDone } = row;
  return {
    id,
    reference: number,
    code: codeOf(space, row),
    partner: contacts(space).find(partnerId)?.name ?? null,
    origin: origin || null,
    state,
    late: isLate(row),
    scheduledDate,
    dateDone,
  };
}

export const operation = records({
  path: "stock/operations",
  table: operations,
  query: stockOperationListQuerySchema,
  label: ({ number }) => number,
  state: ({ state }) => state,
  chatter: "picking",
  list: {
    rows: ({ type, code }, { space }) =>
      operations(space).where((row) => (!type || row.typeId === type) && (!code || codeOf(space, row) === code)),
    search: ({ number, origin }) => [number, origin],
    filters: {
      todo: isOpen,
      ready: ({ state }: Operation) => state === "assigned",
      waiting: isWaiting,
      late: isLate,
      backorders: (row: Operation) => isOpen(row) && row.backorderOfId,
      done: ({ state }: Operation) => state === "done",
    },
    sorts: {
      scheduled_asc: by(({ scheduledDate }) => scheduledDate),
      scheduled_desc: latest(({ scheduledDate }) => scheduledDate),
    },
    item: (row, { space }): StockOperationItem => ({
      ...standing(space, row),
      lineCount: movesOf(space, row).length,
    }),
  },
  detail(row, { space, may }): Omit<StockOperation, "id" | "links"> {
    const nameOf = (id: number) => locations(space).get(id).name;
    const numberOf = (id: number | null) => operations(space).find(id)?.number ?? null;
    const lines = movesOf(space, row).map((move) => lineOf(space, move, row.state));
    return {
      ...standing(space, row),
      company: space.companyName,
      source: nameOf(row.locationId),
      destination: nameOf(row.locationDestId),
      backorder: numberOf(row.backorderOfId),
      returnOf: numberOf(row.returnOfId),
      report: "stock.report_deliveryslip",
      canProcess: may("write") && isOpen(row),
      canCheckAvailability: may("write") && isWaiting(row),
      canReturn: may("write") && lines.some(({ returnable }) => returnable),
      canCancel: may("write") && (isOpen(row) || row.state === "draft"),
      lines,
    };
  },
  create: { schema: stockOperationCreateSchema, run: createOperation },
  verbs: operationVerbs,
});

/** The receipts that are expected today. */
export const dueReceipts = (space: Space) =>
  operations(space)
    .where((row) => isOpen(row) && row.scheduledDate.startsWith(day()) && codeOf(space, row) === "incoming")
    .map(({ number, partnerId, scheduledDate }) => ({
      first: contacts(space).find(partnerId)?.name ?? number,
      time: timeOf(scheduledDate),
    }));

function overview(space: Space, isManager: boolean): StockOverview {
  const types = operationTypes(space)
    .all()
    .map(({ id, code, name }) => {
      const own = operations(space).where(({ typeId }) => typeId === id);
      const count = (counts: (one: Operation) => boolean) => own.filter(counts).length;
      const ready = count(({ state }) => state === "assigned");
      return { id, code, name, warehouse: WAREHOUSE, ready, waiting: count(isWaiting), late: count(isLate) };
    });
  return {
    types,
    totals: {
      ready: sum(types, ({ ready }) => ready),
      waiting: sum(types, ({ waiting }) => waiting),
      late: sum(types, ({ late }) => late),
    },
    inventory: { counted: quants(space).where(({ counted }) => counted !== null).length, canApply: isManager },
  };
}

export const stockDomain: Domain = {
  slug: "stock",
  app: "stock",
  records: [operation],
  reports: {
    "stock.report_deliveryslip"(id, space) {
      const row = operations(space).get(id);
      const lines = movesOf(space, row).map((move) => lineOf(space, move, row.state));
      return [row.number, ...lines.map(({ product, demand, uom }) => `${product} : ${demand} ${uom}`)];
    },
  },
  routes: [
    get("stock/overview", null, (_, { space, user }) => overview(space, !!user.isManager)),
    get("stock/locations", null, (_, { space }) => internal(space).map(({ id, name }) => ({ id, name }))),
  ],
  lookups: {
    location: {
      rows: (space) => locations(space).all(),
      option: ({ name, usage }: Location) => ({ label: name, extra: { usage } }),
      filters: {
        internal: ({ usage }: Location) => usage === "internal",
        scrap: ({ usage }: Location) => usage === "scrap",
        transit: ({ usage }: Location) => usage === "transit",
      },
    },
    "picking-type": {
      rows: (space) => operationTypes(space).all(),
      option: ({ name, code, locationId, locationDestId }: OperationType) => ({
        label: name,
        extra: { code, sourceId: locationId, destinationId: locationDestId },
      }),
      filters: {
        incoming: ({ code }: OperationType) => code === "incoming",
        outgoing: ({ code }: OperationType) => code === "outgoing",
        internal: ({ code }: OperationType) => code === "internal",
      },
    },
  },
  setup(space) {
    const place = (name: string, usage: Location["usage"]) => locations(space).add({ name, usage }).id;
    const stock = place(WAREHOUSE, "internal");
    const vendors = place("Fournisseurs", "vendor");
    const customers = place("Clients", "customer");
    place("Rebut", "scrap");
    const series = ["REC", "LIV", "INT"].map((name) => `MAG/${name}/`);
    const types = operationTypes(space);
    types.add({ code: "incoming", name: "Réceptions", series: series[0]!, locationId: vendors, locationDestId: stock });
    types.add({
      code: "outgoing",
      name: "Livraisons",
      series: series[1]!,
      locationId: stock,
      locationDestId: customers,
    });
    types.add({ code: "internal", name: "Transferts", series: series[2]!, locationId: stock, locationDestId: stock });
  },
  sample: sampleStock,
};
