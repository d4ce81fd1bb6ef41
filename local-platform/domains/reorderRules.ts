// Under its minimum, a product is ordered up to its maximum.
import {
  type StockOrderpoint,
  type StockReplenishAnswer,
  stockOrderpointListQuerySchema,
  stockOrderpointSchema,
  stockOrderpointUpdateSchema,
  stockReplenishSchema,
} from "../../src/contract/stock";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by } from "../lists";
import type { Space } from "../people";
import { records } from "../records";
import { denied, invalid, refuseInWords } from "../refusals";
import { post, type SpaceCall } from "../routes";
import { type Row, table } from "../store";
import { products, units } from "./products";
import { operation } from "./stock";
import { addOperation, decimalsOf, internal, type Levels, levels, locations, operationTypes } from "./warehouse";

type Orderpoint = Row & {
  productId: number;
  locationId: number;
  min: number;
  max: number;
  wanted: number | null; // in place of what follows from the forecast
  trigger: "auto" | "manual";
};
export const orderpoints = table<Orderpoint>("orderpoint");

const toOrder = ({ min, max, wanted }: Orderpoint, { forecast }: Levels) =>
  wanted ?? (forecast < min ? Math.max(0, max - forecast) : 0);

export function orderpointOf(space: Space, rule: Orderpoint, level = levels(space, rule.locationId)): StockOrderpoint {
  const { id, productId, locationId, min, max, trigger, writeDate } = rule;
  const { name, code, uomId } = products(space).get(productId);
  const own = level(productId);
  const quantity = toOrder(rule, own);
  return {
    id,
    product: name,
    code: code || null,
    location: locations(space).get(locationId).name,
    warehouse: "Magasin",
    uom: units(space).get(uomId).name,
    decimals: decimalsOf(space, uomId),
    min,
    max,
    toOrder: quantity,
    forecast: own.forecast,
    onHand: own.onHand,
    trigger,
    orderBefore: quantity ? day(3) : null,
    route: "Acheter",
    writeDate,
  };
}

/** All rules as the list shows them, from one reading of the stock. */
function rulesOf(space: Space, product = 0) {
  const byLocation = new Map(internal(space).map(({ id }) => [id, levels(space, id)]));
  return orderpoints(space)
    .where(({ productId }) => !product || productId === product)
    .map((rule) => orderpointOf(space, rule, byLocation.get(rule.locationId)));
}
export const shortRules = (space: Space) => rulesOf(space).filter((rule) => rule.toOrder > 0);

const mustManage = ({ user }: SpaceCall) => user.isManager || denied();

const orderpoint = records({
  path: "stock/orderpoints",
  table: orderpoints,
  query: stockOrderpointListQuerySchema,
  label: ({ id }) => String(id),
  list: {
    rows: ({ product }, { space }) => rulesOf(space, product),
    search: ({ product, code, location }) => [product, code, location],
    filters: { to_order: (rule) => rule.toOrder > 0 },
    sorts: { product: by(({ product }) => product), location: by(({ location }) => location) },
    item: (rule: StockOrderpoint) => rule,
    more: ({ user }) => ({ canManage: !!user.isManager }),
  },
  detail: (rule, { space }) => orderpointOf(space, rule),
  create: {
    schema: stockOrderpointSchema,
    run({ locationId, ...body }, call) {
      mustManage(call);
      const { space } = call;
      const refused = (path: string) => invalid({ path, message: "validation_failed" });
      const own = internal(space);
      const place = locationId ? own.find(({ id }) => id === locationId) : own[0];
      if (!place) refused("locationId");
      if (!products(space).find(body.productId)?.stockable) refused("productId");
      const isTaken = (rule: Orderpoint) => rule.productId === body.productId && rule.locationId === place!.id;
      if (orderpoints(space).where(isTaken).length)
        refuseInWords("Une règle existe déjà pour cet article dans cet emplacement.");
      return orderpoints(space).add({ ...body, locationId: place!.id, wanted: null, trigger: "auto" });
    },
  },
  update: {
    schema: stockOrderpointUpdateSchema,
    run(rule, { toOrder: wanted, min = rule.min, max = rule.max }, call) {
      mustManage(call);
      if (max < min) refuseInWords("Le maximum ne peut pas être sous le minimum.");
      const { toOrder: computed } = orderpointOf(call.space, rule);
      const isSame = wanted === undefined || wanted === computed;
      orderpoints(call.space).change(rule, { min, max, wanted: isSame ? rule.wanted : wanted });
    },
  },
});

/** The goods that are missing are announced from the vendors: they count in the forecast at once. */
function replenish(ids: number[], call: SpaceCall): StockReplenishAnswer {
  mustManage(call);
  const { space } = call;
  const missing = ids
    .map((id) => orderpoints(space).get(id))
    .map((rule) => ({ rule, quantity: orderpointOf(space, rule).toOrder }))
    .filter(({ quantity }) => quantity > 0);
  if (!missing.length) refuseInWords("Il n'y a plus rien à commander pour ces règles.");
  const [receipts] = operationTypes(space).where(({ code }) => code === "incoming");
  const places = [...new Set(missing.map(({ rule }) => rule.locationId))];
  const made = places.map((locationDestId) =>
    addOperation(space, {
      typeId: receipts!.id,
      locationDestId,
      scheduledDate: `${day(5)}T09:00:00Z`,
      origin: "Réapprovisionnement",
      lines: missing
        .filter(({ rule }) => rule.locationId === locationDestId)
        .map(({ rule, quantity }) => ({ productId: rule.productId, quantity })),
    }),
  );
  for (const { rule } of missing) orderpoints(space).change(rule, { wanted: null });
  const items = made.map((row) => ({ id: row.id, label: operation.label(row), state: row.state }));
  return { links: [{ key: "transfers", count: items.length, items }] };
}

export const reorderRulesDomain: Domain = {
  slug: "reorder-rules",
  app: "stock",
  records: [orderpoint],
  routes: [post("stock/orderpoints/replenish", stockReplenishSchema, ({ ids }, call) => replenish(ids, call))],
  sample(space, { int, chance }) {
    const [stock] = internal(space);
    const level = levels(space, stock!.id);
    for (const { id } of products(space).where(({ stockable, id }) => stockable && id % 30 === 1)) {
      const isShort = chance(0.4);
      const min = isShort ? Math.max(5, level(id).forecast + int(1, 20)) : 2;
      orderpoints(space).add({
        productId: id,
        locationId: stock!.id,
        min,
        max: min * 2,
        wanted: null,
        trigger: chance(0.3) ? "manual" : "auto",
      });
    }
  },
};
