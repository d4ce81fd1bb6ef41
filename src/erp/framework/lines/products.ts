import { ApiError } from "@/core/apiError";
import { foldText } from "@/core/foldText";
import { foldedOnce } from "@/erp/framework/lookups/foldedOnce";
import type { LineProduct } from "./lineValues";

/** What a document can be filled with: a whole catalogue on the phone, the space's search, or both. */
export type ProductSource = {
  items?: LineProduct[];
  search?(q: string): Promise<LineProduct[]>;
  of?: string | number; // what the answers of the search depend on besides the text, such as the vendor
  failed?: { error: unknown; retry(): unknown }; // the catalogue couldn't be read
};

const name = foldedOnce(({ label }: LineProduct) => label);
const reference = foldedOnce(({ code }: LineProduct) => code ?? "");

export function searchProducts(products: LineProduct[], text: string): LineProduct[] {
  const typed = text.trim();
  if (!typed) return products;
  const sought = foldText(typed);
  return products.filter(
    (product) =>
      name(product).includes(sought) || reference(product).includes(sought) || product.barcode?.includes(typed),
  );
}

/** The product that a scanned code stands for: by its barcode, else by its reference. */
export function productForCode(products: LineProduct[], scanned: string): LineProduct | undefined {
  const sought = scanned.trim();
  const folded = foldText(sought);
  return (
    products.find(({ barcode }) => barcode === sought) ??
    products.find((product) => product.code && reference(product) === folded)
  );
}

export async function findByCode(source: ProductSource, scanned: string): Promise<LineProduct | undefined> {
  const { items, search, failed } = source;
  if (!items && !search) throw failed?.error ?? new ApiError(0, "network"); // unread: it may well hold the product
  const known = items && productForCode(items, scanned);
  return known ?? (search && productForCode(await search(scanned.trim()), scanned));
}

export const uomOf = ({ uom, uomLabel }: LineProduct): string | undefined => uom?.label ?? uomLabel;

/** The unit that most products have: it goes without saying. */
export function commonUom(products: LineProduct[]): string | undefined {
  const counts = new Map<string, number>();
  for (const product of products) {
    const uom = uomOf(product);
    if (uom) counts.set(uom, (counts.get(uom) ?? 0) + 1);
  }
  const most = Math.max(...counts.values());
  return [...counts].find(([, count]) => count === most)?.[0];
}
