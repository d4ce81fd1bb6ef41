import type { CaisseOrder } from "@/contract/caisse";
import type { CaisseCart, CaisseCartLine } from "../cart/cart";
import { cartOfOrder, isAsKept, type ListPrices, listPricesOf, type PricedCatalog, printOf } from "../cart/cartOfOrder";
import { addedSince } from "../cart/mergedCart";

type Seen = {
  newOrder: boolean;
  orderId: number; // the order that the screen was opened on, else the one that the cart goes on with
  tableId: number | null;
  online: boolean;
  isSettling: boolean; // a sale of this cart is on its way, or wasn't applied to it yet
  read?: OrderRead; // made since the screen opened
  copy?: CaisseOrder; // what the phone held before
  taken?: CaisseOrder; // what this opening has seen into the cart
  catalog?: PricedCatalog;
  isCatalogMissing: boolean; // it failed: the order's own prices must do
};
/** "gone": it no longer exists. */
export type OrderRead = CaisseOrder | "failed" | "gone";
/**
 * open: the cart may be sold. offline: it goes on as the phone has it, until the order can be read again. In the other
 * states nothing is added, kept or charged: loading; unread, this phone never had the order, and there is no network;
 * failed, the order can't be read; closed, it was charged or cancelled elsewhere while articles were added to it here; ask,
 * another order would take the place of unsent lines.
 */
export type OpeningState = "open" | "offline" | "loading" | "unread" | "failed" | "closed" | "ask";
/** An order is loaded: the cart takes up what it holds. */
export type Opening = OpeningState | "reset" | { order: CaisseOrder; prices?: ListPrices };

/** What was added here to an order that others have closed. The copy is what the phone last read of it. */
export const addedTo = (cart: CaisseCart, copy?: CaisseOrder, catalog?: PricedCatalog): CaisseCartLine[] =>
  addedSince(cart, copy ? cartOfOrder(copy, catalog && listPricesOf(catalog), () => "") : cart);

/** What becomes of the cart when its screen opens on an order, on a new one, or on none. Asked again after each step. */
export function openOrder(cart: CaisseCart, seen: Seen): Opening {
  const { newOrder, orderId, tableId, online, isSettling, read, copy, taken, catalog, isCatalogMissing } = seen;
  const isUnsent = cart.lines.length > 0 && !isAsKept(cart);
  const isOwn = cart.orderId === orderId;
  if (!newOrder && !orderId) return tableId && cart.tableId !== tableId && !cart.lines.length ? "reset" : "open";
  if (taken && !isOwn) return "open"; // emptied or charged since
  if (isSettling) return "loading";
  if (newOrder) return !cart.orderId ? "open" : isUnsent ? "ask" : "reset";
  if (!online && isOwn) return "offline";
  if (online && read === "failed") return "failed";
  if (online && !read && taken) return "open"; // after a blink of the network. What is kept or charged is read again anyway

  const order = online ? read : copy;
  if (!order || !(catalog || isCatalogMissing)) return online ? "loading" : "unread";
  if (order === taken) return "open";
  if (typeof order === "string" || order.state !== "draft") {
    if (!isOwn) return "open";
    return addedTo(cart, typeof order === "string" ? copy : order, catalog).length ? "closed" : "reset";
  }
  if (isUnsent && !isOwn) return "ask";
  const prices = catalog && listPricesOf(catalog);
  return isUnsent && cart.kept === printOf(order, prices) ? "open" : { order, prices };
}
