import type { CaisseCatalog, CaisseOrder } from "@/contract/caisse";
import { type CaisseCart, cartFingerprint, isAsKept, type ListPrices, printOf } from "./cart";

type Seen = {
  newOrder: boolean;
  orderId: number; // the order that the screen was opened on, else the one that the cart goes on with
  tableId: number | null;
  online: boolean;
  isSettling: boolean; // a sale of this cart is on its way, or wasn't applied to it yet
  read?: OrderRead; // made since the screen opened
  copy?: CaisseOrder; // what the phone held before
  taken?: CaisseOrder; // what this opening has seen into the cart
  isHeld: boolean; // asked, the person keeps what the cart holds
  catalog?: Pick<CaisseCatalog, "taxIncluded" | "products" | "currencyRounding">;
  isCatalogMissing: boolean; // it failed: the order's own prices must do
};
/** "gone": it no longer exists. */
export type OrderRead = CaisseOrder | "failed" | "gone";
/**
 * open: the cart may be sold. offline: it goes on as the phone has it, until the order can be read again. In the other
 * states nothing is added, kept or charged: loading; failed, the order can't be read; closed, it was charged or cancelled
 * elsewhere while this cart holds unsent lines; ask, unsent lines would be lost.
 */
export type OpeningState = "open" | "offline" | "loading" | "failed" | "closed" | "ask";
export type Opening = OpeningState | "reset" | { order: CaisseOrder; prices?: ListPrices };

/** What becomes of the cart when its screen opens on an order, on a new one, or on none. Asked again after each step. */
export function openOrder(cart: CaisseCart, seen: Seen): Opening {
  const { newOrder, orderId, tableId, online, isSettling, read, copy, taken, isHeld, catalog, isCatalogMissing } = seen;
  const isUnsent = cart.lines.length > 0 && !isAsKept(cart);
  const isOwn = cart.orderId === orderId;
  if (!newOrder && !orderId) return tableId && cart.tableId !== tableId && !cart.lines.length ? "reset" : "open";
  if (taken && !isOwn) return "open"; // emptied or charged since
  if (isSettling) return "loading";
  if (newOrder) return !cart.orderId ? "open" : isUnsent ? "ask" : "reset";
  if (!online && isOwn) return "offline";
  if (online && read === "failed") return "failed";

  const order = online ? read : copy;
  if (!order || !(catalog || isCatalogMissing)) return "loading";
  if (order === taken) return "open";
  if (typeof order === "string" || order.state !== "draft") return !isOwn ? "open" : isUnsent ? "closed" : "reset";
  const prices = catalog && {
    prices: new Map(catalog.products.map(({ id, price }) => [id, price.amount])),
    taxIncluded: catalog.taxIncluded,
    step: catalog.currencyRounding,
  };
  if (!isUnsent) return { order, prices };
  // A colleague's changes since would be undone by these lines.
  const isSame = [cart.kept, cartFingerprint(cart)].includes(printOf(order, prices));
  return isOwn && (isSame || isHeld) ? "open" : "ask";
}
