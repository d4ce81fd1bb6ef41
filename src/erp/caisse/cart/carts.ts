import { useSyncExternalStore } from "react";
import { AppState } from "react-native";
import { phoneClock } from "@/core/async";
import { onSignOut } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { getOutbox, outboxKey, subscribeOutbox, wasSentLocked } from "@/offline/outbox/phoneOutbox";
import { type CaisseCart, cartQty } from "./cart";
import { createCarts } from "./createCarts";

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

/** Loaded, for the person who is signed in now. */
export function useCartsReady(): boolean {
  const subscribe = (changed: () => void) => {
    const stops = [carts.followCart(ANY, changed), subscribeOutbox(changed)];
    return () => {
      for (const stop of stops) stop();
    };
  };
  return useSyncExternalStore(subscribe, () => cartsReady() && getOutbox().ready);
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
