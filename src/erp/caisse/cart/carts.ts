import { useEffect, useState, useSyncExternalStore } from "react";
import { AppState } from "react-native";
import { phoneClock } from "@/core/async";
import { onSignOut } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { getOutbox, outboxKey, subscribeOutbox, wasSentLocked } from "@/offline/outbox/phoneOutbox";
import { type CaisseCart, cartKey, cartQty, placeOf } from "./cart";
import { isAsKept } from "./cartOfOrder";
import { createCarts } from "./createCarts";
import { isOnItsWay, pendingSaleOf } from "./createSaleOutcome";
import { addedSince } from "./mergedCart";

/** The app's carts. They load with the first screen that sells, and follow the outbox from then on. */
const carts = createCarts({
  store: localStore,
  outbox: { outboxKey, getOutbox, wasSentLocked },
  clock: phoneClock,
});

export const {
  cart,
  getCart,
  followCart,
  cartsReady,
  cartsOwner,
  cartInHand,
  returnedCarts,
  saleOf,
  saleInHand,
  isCartLocked,
  isCartMarked,
  beginQueuedSale,
  endQueuedSale,
  isQueuedSaleCommitting,
  saveCarts,
  syncCarts,
  reconcileQueuedCarts,
  onSaved,
  onLockedWrite,
} = carts;

function follow(): void {
  syncCarts();
  reconcileQueuedCarts();
}
follow();
subscribeOutbox(follow);
onSignOut("after", carts.forgetCarts);
AppState.addEventListener("change", (state) => {
  if (state !== "active") void carts.saveIfChanged();
});

const ANY = ""; // no cart's key: followed for what concerns them all

/** What concerns a cart, and the outbox. */
const followBoth = (key: string) => (changed: () => void) => {
  const stops = [carts.followCart(key, changed), subscribeOutbox(changed)];
  return () => {
    for (const stop of stops) stop();
  };
};

/** Loaded, for the person who is signed in now. */
export const useCartsReady = (): boolean =>
  useSyncExternalStore(followBoth(ANY), () => cartsReady() && getOutbox().ready);

/** The key of the cart that a table or the counter sells into now. */
export function useCartInHand(space: string, configId: number, tableId: number | null): string {
  const place = cartKey(space, configId, tableId);
  return useSyncExternalStore(followBoth(place), () => cartInHand(place));
}

const beingPaid = new Set<string>();
/** Its payment lies open, and waits for what becomes of the sale. */
export const isBeingPaid = (key: string): boolean => beingPaid.has(key);

/** The keys of the carts that came back to the counter. */
export function useReturnedCarts(space: string, configId: number): string[] {
  const place = cartKey(space, configId);
  const keys = useSyncExternalStore(followBoth(place), () => carts.returnedCarts(place).join());
  return keys ? keys.split(",") : [];
}

/** For its payment: the one that was in hand as the screen opened, whichever comes into hand meanwhile. */
export function usePaidCart(space: string, configId: number, tableId: number | null): string {
  const isReady = useCartsReady();
  const now = useCartInHand(space, configId, tableId);
  const [opened, setOpened] = useState<string>();
  const isMine = opened !== undefined && placeOf(opened) === placeOf(now);
  if (isReady && !isMine) setOpened(now);
  const key = isMine ? opened : now;
  useEffect(() => {
    beingPaid.add(key);
    return () => void beingPaid.delete(key);
  }, [key]);
  return key;
}

export function useCart(key: string): CaisseCart {
  const subscribe = (changed: () => void) => carts.followCart(key, changed);
  return useSyncExternalStore(subscribe, () => getCart(key));
}

/** The order that the cart goes on with; 0: none. */
export function useCartOrder(key: string): number {
  const subscribe = (changed: () => void) => carts.followCart(key, changed);
  return useSyncExternalStore(subscribe, () => getCart(key).orderId ?? 0);
}

export function useSaleOf(key: string): number {
  const subscribe = (changed: () => void) => carts.followCart(key, changed);
  return useSyncExternalStore(subscribe, () => saleOf(key));
}

/** How many of a product the cart holds. A tile is drawn anew only when its own number changes. */
export function useCartQty(key: string, productId: number): number {
  const subscribe = (changed: () => void) => carts.followCart(key, changed);
  return useSyncExternalStore(subscribe, () => cartQty(getCart(key), productId));
}

/** A table's orders as the floor plan knew them then. */
type PlannedOrders = { orderIds: number[]; readAt: number };

/** Its order has left the table, and nothing was put to it here: dishes were only taken off, for a look at a guest's share. */
function isOver(key: string, { orderIds, readAt }: PlannedOrders): boolean {
  const now = getCart(key);
  const hasLeft = !!now.orderId && !orderIds.includes(now.orderId) && carts.changedAt(key) < readAt; // an older plan may not know it yet
  const isGone = hasLeft && !isOnItsWay(getOutbox().inflight, key, now.orderId!);
  return isGone && !addedSince({ ...now, sent: undefined }, now).length; // what was sent may not have arrived
}
/** Before a table is opened: the next guests have nothing to do with what the last ones left. */
export function dropIfOver(key: string, table: number, orders: PlannedOrders): void {
  if (isOver(key, orders)) cart.reset(key, table);
}

/** This phone holds changes that the table's orders lack, and isn't sending them. */
export function useIsUnkept(key: string, orders: PlannedOrders): boolean {
  return useSyncExternalStore(followBoth(key), () => {
    const now = getCart(key);
    const isUnkept = now.lines.length > 0 && !isAsKept(now) && !pendingSaleOf(getOutbox().inflight, key);
    return isUnkept && !isOver(key, orders);
  });
}
