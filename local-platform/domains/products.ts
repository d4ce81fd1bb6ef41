// What is sold, bought, counted and made: the till and half of the domains read it.
import { type PurchaseProduct, purchaseProductQuerySchema } from "../../src/contract/achats";
import type { SalesCatalog, SalesCatalogItem } from "../../src/contract/ventes";
import type { Domain } from "../domain";
import { by, matching } from "../lists";
import { cents, moneyIn } from "../money";
import type { Space } from "../people";
import { denied } from "../refusals";
import { get, type Upload } from "../routes";
import { type Row, table } from "../store";
import { boms } from "./fabricationTables";

/** One converts into another of its family. */
export type Unit = Row & {
  name: string;
  family: "count" | "weight" | "volume";
  size: number; // in the family's first unit
};
type Category = Row & { name: string };
export type Tax = Row & { name: string; percent: number; use: "sale" | "purchase"; priceInclude: boolean };
export type Product = Row & {
  name: string;
  code: string;
  barcode: string;
  price: number; // in the space's currency
  cost: number;
  categoryId: number;
  uomId: number;
  taxIds: number[]; // of a sale
  saleOk: boolean;
  purchaseOk: boolean;
  stockable: boolean;
  tracking: "none" | "lot" | "serial";
  availableInPos: boolean;
  posCategoryIds: number[];
  photo: (Upload & { version: number }) | null;
};
export const products = table<Product>("product");
export const categories = table<Category>("product-category");
export const posCategories = table<Category>("pos-category");
export const units = table<Unit>("unit");
export const taxes = table<Tax>("tax");

/** Neither sold, bought nor kept: what employees spend money on. */
export const isExpense = ({ saleOk, purchaseOk, stockable }: Product) => !saleOk && !purchaseOk && !stockable;

const catalogItem =
  (space: Space) =>
  ({ id, name, code, barcode, price, uomId, taxIds }: Product): SalesCatalogItem => ({
    id,
    name,
    code,
    barcode,
    price,
    uom: units(space).get(uomId).name,
    taxPercent: taxIds.reduce((sum, taxId) => sum + taxes(space).get(taxId).percent, 0),
  });
const catalog = (space: Space) =>
  products(space)
    .where(({ saleOk }) => saleOk)
    .map(catalogItem(space));

/** Each vendor asks a price of its own, somewhat below what the space sells for. */
export const vendorPrice = ({ price }: Product, vendorId: number) => cents(price * (0.6 + (vendorId % 5) * 0.03));

const purchaseProduct =
  (space: Space, vendorId: number) =>
  (product: Product): PurchaseProduct => ({
    ...catalogItem(space)(product),
    price: moneyIn(space, vendorPrice(product, vendorId)),
    uomId: product.uomId,
  });
const PURCHASE_SEARCH_MAX = 50;

const UNITS = [
  ["Unité", "count", 1],
  ["Boîte de 10", "count", 10],
  ["Carton de 24", "count", 24],
  ["kg", "weight", 1],
  ["g", "weight", 0.001],
  ["L", "volume", 1],
] as const;
const VAT = 16; // per cent
const CATEGORIES = ["Tous les articles", "Médicaments", "Hygiène", "Alimentation"];
const POS_CATEGORIES = ["Comptoir", "Ordonnances", "Boissons"];

const named = (categoryTable: typeof categories) => ({
  rows: (space: Space) => categoryTable(space).all(),
  option: ({ name }: Category) => ({ label: name }),
});

/** Names, forms and the unit they are counted in. */
const RANGES = {
  pharmacy: {
    count: 2000,
    names: ["Paracétamol", "Amoxicilline", "Savon", "Sérum salé", "Vitamine C", "Quinine", "Coton", "Sirop", "Gants"],
    forms: ["250 mg", "500 mg", "boîte de 100", "flacon"],
  },
  bakery: {
    count: 60,
    names: ["Pain carré", "Baguette", "Croissant", "Beignet", "Gâteau", "Farine"],
    forms: ["nature", "au lait", "au sucre", "complet"],
  },
};

export const productsDomain: Domain = {
  routes: [
    get("ventes/catalog", null, (_, { space }): SalesCatalog => {
      return { currency: space.currency, items: catalog(space).sort(by(({ name }) => name)) };
    }),
    get("achats/products", purchaseProductQuerySchema, ({ q, vendor = 0 }, { space }): PurchaseProduct[] => {
      const bought = products(space).where(({ purchaseOk }) => purchaseOk);
      const found = matching(bought, { q }, { search: ({ name, code, barcode }) => [name, code, barcode] });
      return found.slice(0, PURCHASE_SEARCH_MAX).map(purchaseProduct(space, vendor));
    }),
  ],
  lookups: {
    product: {
      rows: (space) => products(space).all(),
      option: ({ name, code, uomId, tracking }: Product, space) => ({
        label: name,
        detail: code,
        extra: { uomId, uom: units(space).get(uomId).name, tracking },
      }),
      filters: {
        sale: ({ saleOk }: Product) => saleOk,
        purchase: ({ purchaseOk }: Product) => purchaseOk,
        storable: ({ stockable }: Product) => stockable,
        expense: isExpense,
        manufacture: ({ id }: Product, space) => boms(space).where(({ productId }) => productId === id).length,
      },
    },
    uom: {
      rows: (space) => units(space).all(),
      option: ({ name }: Unit) => ({ label: name }),
      isBelow: ({ family }: Unit, unitId, space) => family === units(space).find(unitId)?.family,
    },
    "product-category": named(categories),
    "pos-category": {
      ...named(posCategories),
      rows: (space) => (space.apps.includes("point-de-vente") ? posCategories(space).all() : denied()),
    },
    tax: {
      rows: (space) => taxes(space).all(),
      option: ({ name, percent, priceInclude }: Tax) => ({
        label: name,
        detail: `${percent} %`,
        extra: { amount: percent, priceInclude },
      }),
      filters: { sale: ({ use }: Tax) => use === "sale", purchase: ({ use }: Tax) => use === "purchase" },
    },
  },
  preload: { products: { rows: catalog } },
  setup(space) {
    for (const name of CATEGORIES) categories(space).add({ name });
    for (const name of POS_CATEGORIES) posCategories(space).add({ name });
    for (const [name, family, size] of UNITS) units(space).add({ name, family, size });
    for (const use of ["sale", "purchase"] as const) {
      taxes(space).add({ name: `TVA ${VAT} %`, percent: VAT, use, priceInclude: false });
      taxes(space).add({ name: "Exonéré", percent: 0, use, priceInclude: false });
    }
    taxes(space).add({ name: `TVA ${VAT} % comprise`, percent: VAT, use: "sale", priceInclude: true });
  },
  sample(space, { times, pick, price, chance }) {
    const { count, names, forms } = RANGES[space.currency === "CDF" ? "bakery" : "pharmacy"];
    const rate = space.currency === "CDF" ? 1000 : 1;
    times(count, (index) => {
      const isTaxed = chance(0.8);
      const product = products(space).add({
        name: `${pick(names)} ${pick(forms)} n° ${index + 1}`,
        code: `ART-${String(index + 1).padStart(4, "0")}`,
        barcode: String(6_001_000_000_000 + index),
        price: price(0.5, 40) * rate,
        uomId: chance(0.9) ? 1 : 2,
        taxIds: [isTaxed ? 1 : 2],
        saleOk: chance(0.97),
        purchaseOk: chance(0.8),
        stockable: chance(0.95),
        tracking: chance(0.05) ? "lot" : "none",
        cost: 0,
        categoryId: 1 + (index % CATEGORIES.length),
        availableInPos: index % 3 > 0,
        posCategoryIds: index % 3 > 0 ? [1 + (index % POS_CATEGORIES.length)] : [],
        photo: null,
      });
      product.cost = cents(product.price * 0.65);
    });
  },
};
