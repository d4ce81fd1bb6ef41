// What was counted on the shelves, until a manager makes it the stock.
import {
  type CountLine,
  type StockApplyAnswer,
  stockApplySchema,
  stockCountListQuerySchema,
  stockCountSchema,
} from "../../src/contract/stock";
import type { Domain } from "../domain";
import { by, type ListRules, latest, pageOf } from "../lists";
import type { Space } from "../people";
import { ask, notFound, refuse } from "../refusals";
import { del, get, post } from "../routes";
import { products, units } from "./products";
import { decimalsOf, locations, type Quant, quantAt, quants } from "./warehouse";

const isOutdated = ({ counted, countedAt, quantity }: Quant) => counted !== null && countedAt !== quantity;

function lineOf(space: Space, quant: Quant): CountLine {
  const { id, productId, locationId, quantity, counted } = quant;
  const { name, code, barcode, uomId } = products(space).get(productId);
  return {
    quantId: id,
    productId,
    product: name,
    code: code || null,
    barcode: barcode || null,
    uom: units(space).get(uomId).name,
    decimals: decimalsOf(space, uomId),
    locationId,
    location: locations(space).get(locationId).name,
    onHand: quantity,
    counted,
    difference: counted === null ? null : Math.round((counted - quantity) * 1000) / 1000,
    outdated: isOutdated(quant),
  };
}

const LIST: ListRules<CountLine> = {
  search: ({ product, code, barcode }) => [product, code, barcode],
  filters: {
    to_count: ({ counted }) => counted === null,
    counted: ({ counted }) => counted !== null,
    difference: ({ difference }) => difference,
  },
  sorts: { name: by(({ product }) => product), difference: latest(({ difference }) => Math.abs(difference ?? 0)) },
};

export const stockCountsDomain: Domain = {
  slug: "stock-counts",
  app: "stock",
  routes: [
    get("stock/inventory", stockCountListQuerySchema, (query, { space }) => {
      const own = quants(space).where(({ locationId }) => !query.location || locationId === query.location);
      return pageOf(
        own.map((quant) => lineOf(space, quant)),
        query,
        LIST,
        (line) => line,
      );
    }),
    post("stock/inventory/counts", stockCountSchema, ({ productId, locationId, quantity }, { space }) => {
      if (!products(space).find(productId)?.stockable) refuse("stock_product_not_found", undefined, 404);
      if (locations(space).get(locationId).usage !== "internal") notFound();
      const quant =
        quantAt(space, productId, locationId) ??
        quants(space).add({ productId, locationId, quantity: 0, counted: null, countedAt: 0 });
      return lineOf(space, quants(space).change(quant, { counted: quantity, countedAt: quant.quantity }));
    }),
    del("stock/inventory/counts/:id", null, (_, { space, params }) =>
      lineOf(space, quants(space).change(quants(space).get(Number(params.id)), { counted: null })),
    ),
    post("stock/inventory/apply", stockApplySchema, ({ locationId, quantIds, keepCounted }, { space, user }) => {
      if (!user.isManager) refuse("stock_manager_required", undefined, 403);
      const counted = quants(space).where(
        (quant) =>
          quant.counted !== null &&
          (!locationId || quant.locationId === locationId) &&
          (!quantIds || quantIds.includes(quant.id)),
      );
      const outdated = counted.filter(isOutdated).map((quant) => lineOf(space, quant));
      if (outdated.length && !keepCounted) return ask({ status: "outdated", outdated } satisfies StockApplyAnswer);
      for (const quant of counted) quants(space).change(quant, { quantity: quant.counted!, counted: null });
      return { applied: counted.length } satisfies StockApplyAnswer;
    }),
  ],
};
