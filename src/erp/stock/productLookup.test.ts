/*
 * Fills the query cache by hand with products as lists, single records, an operation and the sales
 * catalogue hold them, then checks which one findCachedProduct picks for a code and a location.
 * The cache is emptied and filled again before each case, so no case sees what another left.
 */
import { catalogKey } from "@/contract/cacheKeys";
import { queryClient } from "@/offline/queryClient";
import { stockKey } from "./data";
import { findCachedProduct } from "./productLookup";

const SPACE = "kivu";
const line = (productId: number, locationId: number, more = {}) => ({
  productId,
  locationId,
  product: `n° ${productId}`,
  code: "RIZ-25",
  barcode: null,
  uom: "kg",
  decimals: 3,
  onHand: 7,
  ...more,
});
const product = (id: number, code: string | null, barcode: string | null = null) => ({ id, name: "", code, barcode });
const pages = (...items: object[]) => ({ pages: [{ items }] });

beforeEach(() => {
  queryClient.clear();
  queryClient.setQueryData(stockKey(SPACE, "inventory", "all"), pages(line(1, 8), line(2, 9)));
  // This entry lies under the inventory key but has no pages: the lookup meets it too and must
  // take it for an empty list.
  queryClient.setQueryData(stockKey(SPACE, "inventory", "counted", 8), { items: [], total: 3 });
  queryClient.setQueryData(stockKey(SPACE, "products", "all"), pages(product(3, "Riz-25"), product(4, null, "ABC")));
  queryClient.setQueryData(stockKey(SPACE, "product", 5), product(5, "SEL", "600"));
  queryClient.setQueryData(stockKey(SPACE, "operation", 1), { lines: [line(6, 0, { code: "SUCRE" })] });
  queryClient.setQueryData(catalogKey(SPACE), { currency: "USD", items: [product(7, "HUILE")] });
});
afterAll(() => queryClient.clear());

test.each<[string, string, number | undefined, number | undefined, number | null]>([
  ["in the asked location, with its stock", "riz-25", 9, 2, 7],
  ["elsewhere: the list of products goes first", "riz-25", 5, 3, null],
  ["a barcode, exactly", "ABC", undefined, 4, null],
  ["a barcode in other letters is another one", "abc", undefined, undefined, null],
  ["opened before", "600", undefined, 5, null],
  ["seen in an operation", "sucre", undefined, 6, null],
  ["fetched ahead", "huile", 8, 7, null],
])("without a network a product is found %s", (_, code, location, id, onHand) => {
  const found = findCachedProduct(SPACE, code, location);
  expect([found?.id, found?.onHand ?? null]).toEqual([id, onHand]);
});
