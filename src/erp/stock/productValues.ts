import type { LookupOption } from "@/contract/fields";
import type { StockProduct } from "@/contract/stock";
import type { PickedPhoto } from "@/core/device/pickPhoto";
import { option, options, textsOf } from "@/erp/framework/form/bodies";

export const BARCODE_MAX = 64; // characters

export type ProductFormValues = ReturnType<typeof productValuesOf>;

export const productValuesOf = (product?: StockProduct, scanned = "") => ({
  photo: null as PickedPhoto | null,
  ...textsOf(product, "name", "code"),
  barcode: product ? (product.barcode ?? "") : scanned.trim().slice(0, BARCODE_MAX),
  salePrice: product?.salePrice ?? null,
  cost: product?.cost ?? null,
  categoryId: option(product?.category),
  uomId: (product?.uomId ? { id: product.uomId, label: product.uom } : null) as LookupOption | null,
  stockable: product?.stockable ?? true,
  saleOk: product?.saleOk ?? true,
  purchaseOk: product?.purchaseOk ?? true,
  availableInPos: product?.pos?.available ?? false,
  posCategoryIds: options(product?.pos?.categories),
});

/** Which parts of the form there are: a cost that this person may know, and a till. */
export type ProductScope = { cost: boolean; pos: boolean };

/**
 * What travels. What a new product leaves empty is the space's to choose.
 * A cost that nobody changed stays here: receipts may have moved it since, and it would revalue the stock. One that was
 * emptied is NaN, which is refused: left out, the stored one would stay.
 */
export function productBody(values: ProductFormValues, scope: ProductScope, before?: ProductFormValues) {
  const { photo, salePrice, cost, categoryId, uomId, availableInPos, posCategoryIds, ...plain } = values;
  return {
    ...plain,
    photo: photo ?? undefined,
    salePrice: salePrice ?? 0,
    cost: scope.cost && cost !== (before?.cost ?? null) ? (cost ?? Number.NaN) : undefined,
    categoryId: categoryId?.id,
    uomId: uomId?.id,
    ...(scope.pos && { availableInPos, posCategoryIds: posCategoryIds.map(({ id }) => id) }),
  };
}

/** What revalues the stock, or may be refused for it, isn't left to wait. */
export const needsNetwork = (values: ProductFormValues, before: ProductFormValues): boolean =>
  values.stockable !== before.stockable || values.cost !== before.cost;
