import type { CaisseCatalog, CaisseOrder } from "@/contract/caisse";
import { type CaisseCart, isAsKept, type ListPrices } from "./cart";

type Wanted = {
  newOrder: boolean;
  orderId: number;
  tableId: number | null;
  order?: CaisseOrder;
  catalog?: Pick<CaisseCatalog, "taxIncluded" | "products">;
  isCatalogMissing: boolean; // it failed: the order's own prices must do
};
export type Opening = "wait" | "keep" | "reset" | { order: CaisseOrder; prices?: ListPrices };

/** What becomes of the cart when its screen opens on an order, on a new one, or on none. */
export function openOrder(cart: CaisseCart, wanted: Wanted): Opening {
  const { newOrder, orderId, tableId, order, catalog, isCatalogMissing } = wanted;
  if (newOrder) return cart.orderId ? "reset" : "keep";
  if (!orderId) return tableId && cart.tableId !== tableId && !cart.lines.length ? "reset" : "keep";
  const isOwn = cart.orderId === orderId;
  if (isOwn && !isAsKept(cart)) return "keep";
  if (!order || !(catalog || isCatalogMissing)) return "wait";
  if (order.state !== "draft") return isOwn ? "reset" : "keep";
  return {
    order,
    prices: catalog && {
      prices: new Map(catalog.products.map(({ id, price }) => [id, price.amount])),
      taxIncluded: catalog.taxIncluded,
    },
  };
}
