import { catalogKey } from "@/contract/cacheKeys";
import type { CountLine, StockOperation, StockProduct, StockProductItem } from "@/contract/stock";
import type { SalesCatalog } from "@/contract/ventes";
import { ApiError } from "@/core/apiError";
import { queryClient } from "@/offline/queryClient";
import { fetchAnswer, queryString } from "@/offline/reads";
import { stockKey } from "./data";

/** What a scanned code stands for. */
export type ProductMatch = {
  id: number;
  name: string;
  code: string | null;
  uom: string;
  decimals: number;
  onHand: number | null; // in the asked location, where it is known
};

const USUAL_DECIMALS = 2;
const PATIENCE = 8000; // milliseconds: somebody stands at the shelf

type Coded = { barcode: string | null; code: string | null };
/** By the barcode exactly, or by the reference in any letters. */
export const hasCode = ({ barcode, code }: Coded, sought: string): boolean =>
  barcode === sought || (!!code && code.toLowerCase() === sought.toLowerCase());

/** The space's answer; null: it knows no such product. */
export async function lookupProduct(space: string, code: string): Promise<StockProductItem | null> {
  const path = `/erp/${space}/stock/products/lookup${queryString({ code })}`;
  try {
    return await fetchAnswer<StockProductItem>(path, { timeoutMs: PATIENCE });
  } catch (failure) {
    if (failure instanceof ApiError && failure.status === 404) return null;
    throw failure;
  }
}

/** Whether a location has a line of this product. */
export async function lookupLine(space: string, location: number, code: string): Promise<CountLine | undefined> {
  const path = `/erp/${space}/stock/inventory${queryString({ location, q: code, limit: 5 })}`;
  const { items } = await fetchAnswer<{ items: CountLine[] }>(path, { timeoutMs: PATIENCE });
  return items.find((line) => hasCode(line, code));
}

type Pages<Item> = { pages?: { items: Item[] }[] };
const held = <Data>(space: string, part: string): Data[] =>
  queryClient.getQueriesData<Data>({ queryKey: stockKey(space, part) }).flatMap(([, data]) => (data ? [data] : []));
const listed = <Item>(space: string, part: string): Item[] =>
  held<Pages<Item>>(space, part).flatMap(({ pages = [] }) => pages.flatMap(({ items }) => items));

/** Without a network: the product as this phone saw it last, in a count, a list or an operation. */
export function findCachedProduct(space: string, code: string, location?: number): ProductMatch | null {
  const fits = (one: Coded) => hasCode(one, code);
  const lines = listed<CountLine>(space, "inventory").filter(fits);
  const here = location && lines.find(({ locationId }) => locationId === location);
  if (here) return ofLine(here, here.onHand);
  const seen = [...listed<StockProductItem>(space, "products"), ...held<StockProduct>(space, "product")];
  const product = seen.find(fits);
  if (product) return ofLine({ ...product, productId: product.id, product: product.name }, null);
  const moved = held<StockOperation>(space, "operation").flatMap((operation) => operation.lines ?? []);
  const line = lines[0] ?? moved.find(fits);
  if (line) return ofLine(line, null);
  // What the phone fetched ahead for sales knows most of the products.
  const sold = queryClient.getQueryData<SalesCatalog>(catalogKey(space))?.items.find(fits);
  return sold ? { ...sold, uom: sold.uom ?? "", decimals: USUAL_DECIMALS, onHand: null } : null;
}

type Line = Pick<CountLine, "productId" | "product" | "code" | "uom" | "decimals">;
const ofLine = ({ productId, product, code, uom, decimals }: Line, onHand: number | null): ProductMatch => ({
  id: productId,
  name: product,
  code,
  uom,
  decimals,
  onHand,
});
