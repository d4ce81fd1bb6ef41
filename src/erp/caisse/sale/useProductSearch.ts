import { useState } from "react";
import { isBlank } from "../cart/cart";
import { getCart, saleOf, useSaleOf } from "../cart/carts";

/** What is sought among the products. Null: no search bar. The next customer wants something else. */
export function useProductSearch(cartKey: string) {
  const [search, setSearch] = useState<string | null>(null);
  const sale = useSaleOf(cartKey);
  const [last, setLast] = useState({ cartKey, sale });
  if (cartKey !== last.cartKey || sale !== last.sale) {
    setLast({ cartKey, sale });
    // An empty cart that gives way to another one is the same customer's.
    if (saleOf(last.cartKey) !== last.sale || !isBlank(getCart(last.cartKey))) setSearch(null);
  }
  return [search, setSearch] as const;
}
