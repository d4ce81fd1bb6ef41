import type { CaisseCatalog, CaisseOrder } from "@/contract/caisse";
import type { CaisseCart } from "./cart";
import { cartAmounts } from "./cartAmounts";
import { cartOfOrder, listPricesOf } from "./cartOfOrder";
import { missingIn } from "./mergedCart";

/** What the order kept at the table has and its cart no longer: once the cart is charged, nobody owes it any more. */
export function unpaidRest(cart: CaisseCart, order?: CaisseOrder, catalog?: CaisseCatalog): number {
  if (!order || order.id !== cart.orderId) return 0;
  const kept = cartOfOrder(order, catalog && listPricesOf(catalog), () => "");
  return cartAmounts({ ...kept, lines: missingIn(cart, kept) }, catalog).total;
}
