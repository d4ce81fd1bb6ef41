import { always, type CaisseArticleForm, type CaisseProductInput, caisseProductCreateSchema } from "@/contract/caisse";
import type { PickedPhoto } from "@/core/device/pickPhoto";

export type ArticleValues = {
  photo: PickedPhoto | null;
  name: string;
  price: number | null;
  askPrice: boolean;
  categoryId: number | null; // or one of the two below; null: not chosen yet
  newCategory: string;
  barcode: string;
  code: string;
  trackStock: boolean;
};

export const NO_CATEGORY = 0;
export const NEW_CATEGORY = -1;
export const BARCODE_MAX = 64;
const NAME_MAX = 120;

export const noCategory = ({ limitedCategories }: CaisseArticleForm) => (limitedCategories ? null : NO_CATEGORY);

export const firstValues = (form: CaisseArticleForm, { name = "", code = "" }): ArticleValues => ({
  photo: null,
  name: name.slice(0, NAME_MAX),
  price: null,
  askPrice: false,
  categoryId: noCategory(form),
  newCategory: "",
  barcode: code.trim().slice(0, BARCODE_MAX),
  code: "",
  trackStock: form.trackStockDefault,
});

/** What is left empty doesn't travel. */
export function articleBody(values: ArticleValues): CaisseProductInput & { photo?: PickedPhoto } {
  const { photo, name, price, askPrice, categoryId, newCategory, barcode, code, trackStock } = values;
  return {
    name: name.trim(),
    askPrice,
    trackStock,
    ...(!askPrice && price !== null && { price }),
    ...(categoryId && categoryId > 0 && { categoryId }),
    ...(categoryId === NEW_CATEGORY && newCategory.trim() && { newCategory: newCategory.trim() }),
    ...(barcode.trim() && { barcode: barcode.trim() }),
    ...(code.trim() && { code: code.trim() }),
    ...(photo && { photo }),
  };
}

/** The contract's rule, and for some registers a category that they sell. */
export const articleSchema = ({ limitedCategories }: CaisseArticleForm) =>
  caisseProductCreateSchema.refine(({ categoryId }) => !limitedCategories || !!categoryId, {
    path: ["categoryId"],
    error: "validation_failed",
    when: always,
  });
