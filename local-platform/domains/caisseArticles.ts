// Articles as the till finds, makes and puts them on sale.
import {
  CAISSE_PHOTO_FIELD,
  type CaisseArticleForm,
  type CaisseLookupResult,
  caisseLookupQuerySchema,
  caisseProductCreateSchema,
  caisseProductQuerySchema,
  caisseProductSellSchema,
} from "../../src/contract/caisse";
import { caisseDisplayToUnit } from "../../src/contract/caisseTaxes";
import { now } from "../clock";
import { matching } from "../lists";
import { denied, refuse } from "../refusals";
import { get, post, type Route, type SpaceCall } from "../routes";
import { catalogOf, isSold, productOf, type Register, registers, tillProducts } from "./caisseRegisters";
import { posCategories, products, taxes } from "./products";

const SEARCH_MAX = 50;
const DEFAULT_TAXES = [1];

const registerIn = ({ space, params }: SpaceCall) => registers(space).get(Number(params.id));
const mayManage = ({ user }: SpaceCall) => user.isManager || denied();

function categoryFor({ categoryIds }: Register, categoryId: number | undefined) {
  const isMissing = categoryIds.length > 0 && !categoryIds.includes(categoryId ?? 0);
  if (isMissing) refuse("caisse_category_not_allowed");
  return categoryId ? [categoryId] : [];
}

export const articleRoutes: Route[] = [
  get("caisse/configs/:id/products", caisseProductQuerySchema, ({ q }, call) => {
    const { space } = call;
    const register = registerIn(call);
    const sold = products(space).where((product) => isSold(register, product));
    const found = matching(sold, { q }, { search: ({ name, code, barcode }) => [name, code, barcode] });
    return { items: found.slice(0, SEARCH_MAX).map((product) => productOf(space, register, product)) };
  }),
  get("caisse/configs/:id/lookup", caisseLookupQuerySchema, ({ code }, call): CaisseLookupResult => {
    const { space } = call;
    const register = registerIn(call);
    const [found] = products(space).where((one) => one.barcode === code || one.code === code);
    if (!found) return { status: "unknown", code };
    if (!found.saleOk) return { status: "taken", product: { name: found.name } };
    return isSold(register, found)
      ? { status: "in_catalog", product: productOf(space, register, found) }
      : { status: "not_in_pos", product: { id: found.id, name: found.name } };
  }),
  get("caisse/configs/:id/article-form", null, (_, call): CaisseArticleForm => {
    const { space } = call;
    const { categoryIds, priceControl } = registerIn(call);
    const offered = posCategories(space).where(({ id }) => !categoryIds.length || categoryIds.includes(id));
    return {
      currency: space.currency,
      taxIncluded: true,
      categories: offered.map(({ id, name }) => ({ id, name, parentId: null })),
      limitedCategories: categoryIds.length > 0,
      canCreateCategory: !categoryIds.length,
      trackStockDefault: true,
      priceControl,
      defaultTaxes: DEFAULT_TAXES.map((id) => taxes(space).get(id).name),
    };
  }),
  post("caisse/configs/:id/products", caisseProductCreateSchema, (body, call) => {
    mayManage(call);
    const { space, files } = call;
    const register = registerIn(call);
    const { name, price = 0, askPrice, categoryId, newCategory, barcode = "", code = "", trackStock = true } = body;
    if (barcode && products(space).where((one) => one.barcode === barcode).length) refuse("caisse_barcode_taken");
    const photo = files[CAISSE_PHOTO_FIELD];
    if (photo && !photo.type.startsWith("image/")) refuse("file_type_not_allowed", undefined, 415);
    const posCategoryIds =
      newCategory && !register.categoryIds.length
        ? [posCategories(space).add({ name: newCategory }).id]
        : categoryFor(register, categoryId);
    const catalog = catalogOf(space, register, []);
    const applied = catalog.taxes.filter(({ id }) => DEFAULT_TAXES.includes(id));
    const made = products(space).add({
      ...{ name, code, barcode, posCategoryIds },
      price: caisseDisplayToUnit(price, applied, catalog),
      cost: 0,
      categoryId: 1,
      uomId: 1,
      taxIds: DEFAULT_TAXES,
      saleOk: true,
      purchaseOk: true,
      stockable: trackStock,
      tracking: "none",
      availableInPos: true,
      photo: photo ? { ...photo, version: now().getTime() } : null,
    });
    tillProducts(space).add({ productId: made.id, askPrice, toWeight: false });
    return productOf(space, register, made);
  }),
  post("caisse/configs/:id/products/:product/sell", caisseProductSellSchema, ({ categoryId }, call) => {
    mayManage(call);
    const { space, params } = call;
    const register = registerIn(call);
    const product = products(space).get(Number(params.product));
    const isPlaced = product.posCategoryIds.some((id) => register.categoryIds.includes(id));
    const posCategoryIds = isPlaced || !categoryId ? product.posCategoryIds : [...product.posCategoryIds, categoryId];
    if (!isPlaced) categoryFor(register, categoryId);
    return productOf(space, register, products(space).change(product, { availableInPos: true, posCategoryIds }));
  }),
];
