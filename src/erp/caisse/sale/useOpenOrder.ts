import { useEffect, useRef } from "react";
import { cart, getCart, useCartsReady } from "./carts";
import { openOrder } from "./openOrder";
import type { Till } from "./useTill";

/** Prepares the cart once for each opening of the sale screen. */
export function useOpenOrder(till: Till): void {
  const { cartKey, newOrder, orderId, tableId, catalog, catalogQuery, orderQuery } = till;
  // A colleague may have added to it since the phone last read it: what is kept replaces the order's lines.
  const order = orderQuery.isFetching ? undefined : orderQuery.data;
  const isReady = useCartsReady();
  const isDone = useRef(false);
  const isCatalogMissing = catalogQuery.isError;
  useEffect(() => {
    if (isDone.current || !isReady) return;
    const next = openOrder(getCart(cartKey), { newOrder, orderId, tableId, order, catalog, isCatalogMissing });
    if (next === "wait") return;
    isDone.current = true;
    if (next === "reset") cart.reset(cartKey, tableId);
    else if (next !== "keep") cart.load(cartKey, next.order, next.prices);
  }, [isReady, cartKey, newOrder, orderId, tableId, order, catalog, isCatalogMissing]);
}
