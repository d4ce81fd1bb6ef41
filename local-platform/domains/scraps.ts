// Goods that leave the stock because they are broken, expired or lost.
import { type StockScrap, stockScrapCreateSchema, stockScrapListQuerySchema } from "../../src/contract/stock";
import { day, now } from "../clock";
import type { Domain } from "../domain";
import { latest } from "../lists";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { records } from "../records";
import { invalid, refuse } from "../refusals";
import { type Row, table } from "../store";
import { type Product, products, units } from "./products";
import { decimalsOf, internal, inUnit, locations, operations, quantAt, shift } from "./warehouse";

type Lot = Row & { name: string; productId: number };
type Reason = Row & { name: string };
type Scrap = Row & {
  number: string;
  state: "draft" | "done";
  productId: number;
  quantity: number;
  uomId: number;
  locationId: number;
  scrapLocationId: number;
  lotId: number | null;
  reasonIds: number[];
  origin: string;
  date: string; // an instant
  operationId: number | null;
};
const lots = table<Lot>("lot");
const reasons = table<Reason>("scrap-reason");
export const scraps = table<Scrap>("scrap");

const newScrap = (space: Space) => ({
  number: nextNumber(
    scraps(space)
      .all()
      .map(({ number }) => number),
    "REB/",
  ),
  state: "done" as const,
  lotId: null,
  reasonIds: [],
  origin: "",
  operationId: null,
  date: now().toISOString(),
});

function scrapOf(space: Space, row: Scrap): StockScrap {
  const { id, number, state, productId, quantity, uomId, locationId, lotId, reasonIds, origin, date } = row;
  const from = operations(space).find(row.operationId);
  return {
    id,
    reference: number,
    state,
    productId,
    product: products(space).get(productId).name,
    quantity,
    decimals: decimalsOf(space, uomId),
    uom: units(space).get(uomId).name,
    date,
    lot: lots(space).find(lotId)?.name ?? null,
    location: locations(space).get(locationId).name,
    origin: origin || null,
    reasons: reasonIds.map((reasonId) => reasons(space).get(reasonId).name),
    operation: from ? { id: from.id, reference: from.number } : null,
  };
}

const scrap = records({
  path: "stock/scraps",
  table: scraps,
  query: stockScrapListQuerySchema,
  label: ({ number }) => number,
  list: {
    rows: (_, { space }) =>
      scraps(space)
        .all()
        .map((row) => scrapOf(space, row)),
    search: ({ reference, product, lot, origin }) => [reference, product, lot, origin],
    filters: { done: ({ state }) => state === "done", draft: ({ state }) => state === "draft" },
    sorts: { date_desc: latest(({ date }) => date) },
    item: (row: StockScrap) => row,
  },
  detail: (row, { space }) => scrapOf(space, row),
  create: {
    schema: stockScrapCreateSchema,
    run({ force, ...body }, { space }) {
      const refused = (path: string) => invalid({ path, message: "validation_failed" });
      const product: Product | undefined = products(space).find(body.productId);
      if (!product?.stockable) return refused("productId");
      if (locations(space).find(body.locationId)?.usage !== "internal") refused("locationId");
      if (locations(space).find(body.scrapLocationId)?.usage !== "scrap") refused("scrapLocationId");
      if (product.tracking !== "none" && lots(space).find(body.lotId)?.productId !== product.id) refused("lotId");
      const uomId = body.uomId ?? product.uomId;
      const onHand = quantAt(space, product.id, body.locationId)?.quantity ?? 0;
      const available = inUnit(space, onHand, product.uomId, uomId);
      if (body.quantity > available && !force)
        refuse("stock_insufficient_quantity", {
          product: product.name,
          available,
          uom: units(space).get(uomId).name,
          decimals: decimalsOf(space, uomId),
          location: null, // the form knows it
        });
      shift(space, product.id, body.locationId, -inUnit(space, body.quantity, uomId, product.uomId));
      return scraps(space).add({ ...newScrap(space), ...body, uomId });
    },
  },
});

export const scrapsDomain: Domain = {
  slug: "scraps",
  app: "stock",
  records: [scrap],
  lookups: {
    lot: {
      rows: (space) => lots(space).all(),
      option: ({ name }: Lot) => ({ label: name }),
      isBelow: ({ productId }: Lot, parentId) => productId === parentId,
    },
    "scrap-reason": { rows: (space) => reasons(space).all(), option: ({ name }: Reason) => ({ label: name }) },
  },
  setup(space) {
    for (const name of ["Cassé", "Périmé", "Perdu", "Vol"]) reasons(space).add({ name });
  },
  sample(space, { times, int, pick, chance }) {
    for (const { id } of products(space).where(({ tracking }) => tracking !== "none"))
      for (const year of [25, 26]) lots(space).add({ name: `L${year}-${String(id).padStart(4, "0")}`, productId: id });
    const [shelf] = internal(space);
    const [bin] = locations(space).where(({ usage }) => usage === "scrap");
    const stocked = products(space).where(({ stockable }) => stockable);
    const done = operations(space).where(({ state }) => state === "done");
    times(40, (index) => {
      const { id, uomId } = pick(stocked);
      const [lot] = lots(space).where(({ productId }) => productId === id);
      scraps(space).add({
        ...newScrap(space),
        state: index > 37 ? "draft" : "done",
        productId: id,
        quantity: int(1, 12),
        uomId,
        locationId: shelf!.id,
        scrapLocationId: bin!.id,
        lotId: lot?.id ?? null,
        reasonIds: [int(1, 4)],
        date: `${day(index - 40)}T10:${int(10, 59)}:00Z`,
        operationId: done.length && chance(0.3) ? pick(done).id : null,
      });
    });
  },
};
