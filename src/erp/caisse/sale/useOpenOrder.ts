import { useEffect, useRef } from "react";
import type { CaisseCart } from "./cart";
import { cart, getCart, useCartsReady } from "./carts";
import { openOrder } from "./openOrder";
import type { Till } from "./useTill";

/** Prepares the cart once for each opening of the sale screen. Tells whether its order is still on its way. */
export function useOpenOrder(till: Till): () => boolean {
  const { cartKey, newOrder, orderId, tableId, catalog, catalogQuery, orderQuery } = till;
  // A colleague may have added to it since the phone last read it: what is kept replaces the order's lines.
  const order = orderQuery.isFetching ? undefined : orderQuery.data;
  const isReady = useCartsReady();
  const isDone = useRef(false);
  const found = useRef<CaisseCart>(undefined);
  const isCatalogMissing = catalogQuery.isError;
  useEffect(() => {
    if (isDone.current || !isReady) return;
    const now = getCart(cartKey);
    if (!found.current) found.current = now;
    const next = openOrder(now, { newOrder, orderId, tableId, order, catalog, isCatalogMissing });
    if (next === "wait") return;
    isDone.current = true;
    if (next === "reset") cart.reset(cartKey, tableId);
    // What was added while the order could not be read must not vanish under it.
    else if (next !== "keep" && now === found.current) cart.load(cartKey, next.order, next.prices);
  }, [isReady, cartKey, newOrder, orderId, tableId, order, catalog, isCatalogMissing]);
  return () => orderId > 0 && orderQuery.isFetching && !isDone.current;
}
