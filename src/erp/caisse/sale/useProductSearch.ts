import { useState } from "react";
import { getCart, isCartLocked, saleOf, useSaleOf } from "../cart/carts";

/** What is sought among the products. Null: no search bar. The next customer wants something else. */
export function useProductSearch(cartKey: string) {
  const [search, setSearch] = useState<string | null>(null);
  const sale = useSaleOf(cartKey);
  const [last, setLast] = useState({ cartKey, sale });
  if (cartKey !== last.cartKey || sale !== last.sale) {
    setLast({ cartKey, sale });
    const isOver = saleOf(last.cartKey) !== last.sale || isCartLocked(last.cartKey); // charged, or just being
    const gaveWay = !!getCart(cartKey).returned || !!getCart(last.cartKey).returned; // the same customer, in another cart
    if (isOver || !gaveWay) setSearch(null);
  }
  return [search, setSearch] as const;
}
