// Products as the storekeeper sees them: with their stock, their price and their picture.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import {
  STOCK_PRODUCT_PHOTO_FIELD,
  type StockForecastLine,
  type StockProduct,
  type StockProductItem,
  stockLookupQuerySchema,
  stockProductListQuerySchema,
  stockProductSchema,
  stockProductUpdateSchema,
} from "../../src/contract/stock";
import { now } from "../clock";
import type { Domain } from "../domain";
import { by } from "../lists";
import type { Space } from "../people";
import { records } from "../records";
import { notFound, refuse, refuseInWords } from "../refusals";
import { FileAnswer, get, pictureQuery, type SpaceCall } from "../routes";
import type { Row } from "../store";
import { purchase, purchases } from "./achats";
import { contacts } from "./contacts";
import { categories, type Product, posCategories, products, units } from "./products";
import { orderpointOf, orderpoints } from "./reorderRules";
import { operation } from "./stock";
import { order, orders } from "./ventes";
import { decimalsOf, inOwnUnit, isOpen, type Levels, levels, locations, moves, operations, quants } from "./warehouse";

type Listed = Product & Levels;

const itemOf = (space: Space, product: Listed): StockProductItem => {
  const { id, name, code, barcode, uomId, stockable, onHand, forecast } = product;
  return {
    id,
    name,
    code: code || null,
    barcode: barcode || null,
    uom: units(space).get(uomId).name,
    uomId,
    decimals: decimalsOf(space, uomId),
    onHand,
    forecast,
    stockable,
  };
};

const named = <T extends Row & { name: string }>(rows: T[]) => rows.map(({ id, name }) => ({ id, name }));
const hasTill = ({ apps }: Space) => apps.includes("point-de-vente");

const placesOf = (space: Space, productId: number) =>
  quants(space)
    .where((quant) => quant.productId === productId && (quant.quantity || quant.counted !== null))
    .map(({ locationId, quantity, counted }) => ({
      locationId,
      location: locations(space).get(locationId).name,
      quantity,
      reserved: reservedOf(space, productId, locationId),
      counted,
    }));

const reservedOf = (space: Space, productId: number, locationId: number) =>
  moves(space)
    .where((move) => move.productId === productId)
    .filter((move) => {
      const from = operations(space).get(move.operationId);
      return isOpen(from) && from.locationId === locationId;
    })
    .reduce((sum, move) => sum + inOwnUnit(space, move).quantity, 0);

const comingOf = (space: Space, productId: number): StockForecastLine[] =>
  moves(space)
    .where((move) => move.productId === productId)
    .map((move) => ({ move, from: operations(space).get(move.operationId) }))
    .filter(({ from }) => isOpen(from) && isIn(space, from.locationId) !== isIn(space, from.locationDestId))
    .map(({ move, from }) => ({
      moveId: move.id,
      operationId: from.id,
      productionId: null,
      direction: isIn(space, from.locationDestId) ? "in" : "out",
      reference: from.number,
      partner: contacts(space).find(from.partnerId)?.name ?? null,
      date: from.scheduledDate,
      quantity: inOwnUnit(space, move).demand,
    }));
const isIn = (space: Space, locationId: number) => locations(space).get(locationId).usage === "internal";

const wasMoved = (space: Space, productId: number) =>
  quants(space).where((quant) => quant.productId === productId && quant.quantity).length > 0;

/** The same barcode would open two products at the till. */
function refuseTakenCode(space: Space, barcode = "", ownId = 0) {
  const [other] = barcode ? products(space).where((one) => one.barcode === barcode && one.id !== ownId) : [];
  if (other) refuseInWords(`Le code-barres ${barcode} est déjà celui de « ${other.name} ».`);
}

const photoIn = ({ files }: SpaceCall) => {
  const photo = files[STOCK_PRODUCT_PHOTO_FIELD];
  if (photo && !photo.type.startsWith("image/")) refuse("file_type_not_allowed", undefined, 415);
  return photo && { photo: { ...photo, version: now().getTime() } };
};

export const stockProduct = records({
  path: "stock/products",
  table: products,
  query: stockProductListQuerySchema,
  label: ({ name }) => name,
  chatter: "product",
  list: {
    rows(_, { space }): Listed[] {
      const levelsOf = levels(space);
      return products(space)
        .all()
        .map((product) => ({ ...product, ...levelsOf(product.id) }));
    },
    search: ({ name, code, barcode }) => [name, code, barcode],
    filters: {
      in_stock: ({ stockable, onHand }) => stockable && onHand > 0,
      out: ({ stockable, onHand }) => stockable && onHand <= 0,
      negative_forecast: ({ stockable, forecast }) => stockable && forecast < 0,
    },
    sorts: { name: by(({ name }) => name), code: by(({ code }) => code) },
    item: (product: Listed, { space }) => itemOf(space, product),
    more: ({ may }) => ({ canCreate: may("create") }),
  },
  detail(product, { space, user, may }): Omit<StockProduct, "id" | "writeDate" | "links"> {
    const { id, categoryId, price, cost, saleOk, purchaseOk, availableInPos, posCategoryIds, photo } = product;
    const level = levels(space)(id);
    const category = categories(space).find(categoryId);
    return {
      ...itemOf(space, { ...product, ...level }),
      templateId: id,
      category: category ? { id: category.id, name: category.name } : null,
      currency: space.currency,
      salePrice: price,
      cost: may("accounting") ? cost : null,
      saleOk,
      purchaseOk,
      pos: hasTill(space)
        ? {
            available: availableInPos,
            categories: named(posCategories(space).where((one) => posCategoryIds.includes(one.id))),
          }
        : null,
      hasImage: !!photo,
      imageVersion: photo && String(photo.version),
      incoming: level.incoming,
      outgoing: level.outgoing,
      locations: placesOf(space, id),
      orderpoints: orderpoints(space)
        .where(({ productId }) => productId === id)
        .map((rule) => orderpointOf(space, rule)),
      forecastLines: comingOf(space, id),
      canEdit: may("write"),
      canManageOrderpoints: !!user.isManager,
    };
  },
  mayEdit: (_, { may }) => may("write"),
  create: {
    schema: stockProductSchema,
    run({ salePrice = 0, cost = 0, ...body }, call) {
      const { space } = call;
      refuseTakenCode(space, body.barcode);
      return products(space).add({
        code: "",
        barcode: "",
        uomId: 1,
        categoryId: 1,
        stockable: true,
        saleOk: true,
        purchaseOk: true,
        availableInPos: false,
        posCategoryIds: [],
        taxIds: [1],
        tracking: "none",
        photo: null,
        ...body,
        price: salePrice,
        cost,
        ...photoIn(call),
      });
    },
  },
  update: {
    schema: stockProductUpdateSchema,
    run(product, { salePrice, ...body }, call) {
      const { space } = call;
      const { id, uomId, stockable } = product;
      refuseTakenCode(space, body.barcode, id);
      if (body.uomId && body.uomId !== uomId && wasMoved(space, id))
        refuseInWords("Vous ne pouvez pas changer l'unité d'un article qui a déjà été en stock.");
      if (body.stockable !== undefined && body.stockable !== stockable && wasMoved(space, id))
        refuseInWords("Le suivi du stock ne peut plus changer : l'article est déjà utilisé.");
      products(space).change(product, { ...body, price: salePrice, ...photoIn(call) });
    },
  },
});

const holds =
  (productId: number) =>
  ({ lines }: { lines: { productId: number | null }[] }) =>
    lines.some((line) => line.productId === productId);

export const stockProductsDomain: Domain = {
  slug: "stock-products",
  app: "stock",
  records: [stockProduct],
  links: [
    { from: stockProduct.path, key: "purchases", to: purchase, rows: (id, space) => purchases(space).where(holds(id)) },
    { from: stockProduct.path, key: "sales", to: order, rows: (id, space) => orders(space).where(holds(id)) },
    {
      from: stockProduct.path,
      key: "transfers",
      to: operation,
      rows: (id, space) => {
        const moved = new Set(
          moves(space)
            .where(({ productId }) => productId === id)
            .map((move) => move.operationId),
        );
        return operations(space).where((row) => moved.has(row.id));
      },
    },
  ],
  routes: [
    get("stock/products/lookup", stockLookupQuerySchema, ({ code }, { space }) => {
      const sought = code.toLowerCase();
      const all = products(space);
      const [found = notFound()] = [
        ...all.where(({ barcode }) => barcode === code),
        ...all.where((one) => one.code && one.code.toLowerCase() === sought),
      ];
      return itemOf(space, { ...found, ...levels(space)(found.id) });
    }),
    get("images/product.product/:id", pictureQuery, (_, { space, params }) => {
      const { bytes, type } = products(space).get(Number(params.id)).photo ?? notFound();
      return new FileAnswer(bytes, type);
    }),
  ],
  sample(space) {
    const bytes = readFileSync(join(__dirname, "../../assets/icon.png"));
    for (const product of products(space).where(({ id }) => id % 40 === 1))
      product.photo = { name: "photo.png", type: "image/png", bytes, version: 1 };
  },
};
