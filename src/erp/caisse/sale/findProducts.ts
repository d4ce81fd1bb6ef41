import type { CaisseProduct } from "@/contract/caisse";
import { foldText } from "@/core/foldText";
import { foldedOnce } from "@/erp/framework/lookups/foldedOnce";

type Sought = Pick<CaisseProduct, "name" | "code" | "barcode" | "categoryIds">;

const foldedName = foldedOnce(({ name }: Sought) => name);
const foldedCode = foldedOnce(({ code }: Sought) => code ?? "");

/** What is typed may be a part of the name or the reference, or a whole barcode. No category: all of them. */
export function matching<Product extends Sought>(products: Product[], search: string, category?: number): Product[] {
  const text = search.trim();
  const sought = foldText(text);
  return products.filter(
    (product) =>
      (category === undefined || product.categoryIds.includes(category)) &&
      (foldedName(product).includes(sought) || product.barcode === text || foldedCode(product).includes(sought)),
  );
}

/** The product of a scanned code: a barcode goes before another product's own reference. */
export function productByCode<Product extends Sought>(products: Product[], scanned: string): Product | undefined {
  const folded = foldText(scanned);
  return (
    products.find(({ barcode }) => barcode === scanned) ?? products.find((product) => foldedCode(product) === folded)
  );
}
