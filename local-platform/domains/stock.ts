// Where goods lie, and the operations that move them: receipts, deliveries, transfers.
import {
  type StockOperation,
  type StockOperationCode,
  type StockOperationItem,
  type StockOperationLine,
  type StockOperationState,
  type StockOverview,
  stockOperationListQuerySchema,
} from "../../src/contract/stock";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by, latest } from "../lists";
import { sum } from "../money";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { records } from "../records";
import { get } from "../routes";
import { type Row, table } from "../store";
import { contacts } from "./contacts";
import { type Product, products, units } from "./products";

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
};
export const locations = table<Location>("location");
export const quants = table<Quant>("quant");
export const operationTypes = table<OperationType>("operation-type");
export const operations = table<Operation>("stock-operation");
export const moves = table<Move>("stock-move");

const WAREHOUSE = "Magasin";
const OPEN: StockOperationState[] = ["waiting", "confirmed", "assigned"];
export const isOpen = ({ state }: Operation) => OPEN.includes(state);
const isLate = (operation: Operation) => isOpen(operation) && operation.scheduledDate.slice(0, 10) < day();
const codeOf = (space: Space, { typeId }: Operation) => operationTypes(space).get(typeId).code;
const isWaiting = ({ state }: Operation) => state === "waiting" || state === "confirmed";

/** Of the quantities in a unit. */
export const decimalsOf = (space: Space, uomId: number) => (units(space).get(uomId).family === "count" ? 0 : 3);
export const internal = (space: Space) => locations(space).where(({ usage }) => usage === "internal");
export const quantAt = (space: Space, productId: number, locationId: number) =>
  quants(space).where((quant) => quant.productId === productId && quant.locationId === locationId)[0];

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
    level[name] += quantity;
    level.forecast = level.onHand + level.incoming - level.outgoing;
    found.set(productId, level);
  };
  for (const quant of quants(space).all())
    if (own.has(quant.locationId)) add(quant.productId, "onHand", quant.quantity);
  for (const { operationId, productId, demand } of moves(space).all()) {
    const operation = open.get(operationId);
    if (!operation) continue;
    const isFrom = own.has(operation.locationId);
    const isTo = own.has(operation.locationDestId);
    if (isTo && !isFrom) add(productId, "incoming", demand);
    if (isFrom && !isTo) add(productId, "outgoing", demand);
  }
  return (productId) => found.get(productId) ?? { onHand: 0, incoming: 0, outgoing: 0, forecast: 0 };
}

type GivenOperation = {
  typeId: number;
  lines: { productId: number; quantity: number; uomId?: number }[];
} & Partial<Pick<Operation, "partnerId" | "locationId" | "locationDestId" | "scheduledDate" | "origin" | "state">>;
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
  for (const { productId, quantity, uomId = products(space).get(productId).uomId } of lines)
    moves(space).add({
      operationId: operation.id,
      productId,
      uomId,
      demand: quantity,
      quantity: isReserved ? quantity : 0,
    });
  return operation;
}

export const movesOf = (space: Space, { id }: Operation) => moves(space).where(({ operationId }) => operationId === id);

function lineOf(space: Space, { id, productId, uomId, demand, quantity }: Move, state: StockOperationState) {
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
      canReturn: may("write") && row.state === "done",
      canCancel: may("write") && (isOpen(row) || row.state === "draft"),
      lines: movesOf(space, row).map((move) => lineOf(space, move, row.state)),
    };
  },
});

/** The receipts that are expected today. */
export const dueReceipts = (space: Space) =>
  operations(space)
    .where((row) => isOpen(row) && row.scheduledDate.startsWith(day()) && codeOf(space, row) === "incoming")
    .map(({ number, partnerId, scheduledDate }) => ({
      first: contacts(space).find(partnerId)?.name ?? number,
      time: scheduledDate.slice(11, 16),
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

const named = ({ name }: { name: string }) => ({ label: name });

export const stockDomain: Domain = {
  slug: "stock",
  app: "stock",
  records: [operation],
  routes: [
    get("stock/overview", null, (_, { space, user }) => overview(space, !!user.isManager)),
    get("stock/locations", null, (_, { space }) => internal(space).map(({ id, name }) => ({ id, name }))),
  ],
  lookups: {
    location: {
      rows: (space) => locations(space).all(),
      option: named,
      filters: {
        internal: ({ usage }: Location) => usage === "internal",
        scrap: ({ usage }: Location) => usage === "scrap",
        transit: ({ usage }: Location) => usage === "transit",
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
  sample(space, { times, int, pick, chance }) {
    const stocked = products(space).where(({ stockable }) => stockable);
    const [stock] = internal(space);
    const isLarge = stocked.length > 100; // it has a store room of its own
    const room = isLarge ? locations(space).add({ name: "Réserve", usage: "internal" }) : undefined;
    const lay = (productId: number, locationId: number, quantity: number) =>
      quants(space).add({ productId, locationId, quantity, counted: null, countedAt: 0 });
    for (const { id } of stocked) {
      if (chance(0.9)) lay(id, stock!.id, chance(0.05) ? 0 : int(1, 140));
      if (room && chance(0.15)) lay(id, room.id, int(10, 400));
    }
    const shelves = quants(space).where(({ locationId }) => locationId === stock!.id);
    times(12, (index) => {
      const quant = shelves[index * 3]!;
      const counted = Math.max(0, quant.quantity + pick([0, 0, -1, -3, 2]));
      quants(space).change(quant, { counted, countedAt: quant.quantity + (index % 5 ? 0 : 4) });
    });

    const partners = { incoming: ({ supplier }: { supplier: boolean }) => supplier, outgoing: () => true };
    times(70, (index) => {
      const type = pick(operationTypes(space).all());
      const partner = type.code === "internal" ? null : pick(contacts(space).where(partners[type.code])).id;
      const date = day(index - 62);
      const isPast = index < 56;
      const state = isPast ? pick(["done", "done", "done", "cancel"] as const) : undefined;
      const lines = Array.from({ length: int(1, 6) }, () => ({ productId: pick(stocked).id, quantity: int(1, 30) }));
      const moved = addOperation(space, {
        typeId: type.id,
        partnerId: partner,
        scheduledDate: `${date}T09:${int(10, 59)}:00Z`,
        origin: partner && chance(0.4) ? `${type.code === "incoming" ? "P" : "S"}00${int(10, 99)}` : "",
        lines,
        ...(type.code === "internal" && room && { locationId: room.id }),
        ...(state && { state }),
      });
      if (state === "done") operations(space).change(moved, { dateDone: `${date}T15:30:00Z` });
      else if (!isPast && chance(0.4)) operations(space).change(moved, { state: "assigned" });
    });
  },
};
