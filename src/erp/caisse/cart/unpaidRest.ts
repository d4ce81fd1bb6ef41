import type { CaisseCatalog, CaisseOrder } from "@/contract/caisse";
import { round } from "@/core/round";
import type { CaisseCart } from "./cart";
import { cartAmounts } from "./cartAmounts";
import { cartOfOrder, listPricesOf } from "./cartOfOrder";

/** What the order kept at the table has and its cart no longer: once the cart is charged, nobody owes it any more. */
export function unpaidRest(cart: CaisseCart, order?: CaisseOrder, catalog?: CaisseCatalog): number {
  if (!order || order.id !== cart.orderId) return 0;
  const inCart = new Map<number, number>(); // by product: with another note or price it is the same dish
  for (const { productId, qty } of cart.lines) inCart.set(productId, (inCart.get(productId) ?? 0) + qty);
  const kept = cartOfOrder(order, catalog && listPricesOf(catalog), () => "");
  const lines = kept.lines.flatMap((line) => {
    const paid = inCart.get(line.productId) ?? 0;
    inCart.set(line.productId, Math.max(0, paid - line.qty));
    const qty = round(line.qty - paid, 3);
    return qty > 0 ? [{ ...line, qty }] : [];
  });
  return cartAmounts({ ...kept, lines }, catalog).total;
}
