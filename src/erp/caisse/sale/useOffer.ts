import { useTranslations } from "use-intl";
import type { CaisseProduct } from "@/contract/caisse";
import { cart, getCart, isCartLocked, isCartMarked } from "../cart/carts";
import { tellTill } from "../tellTill";
import type { PriceTarget } from "./PriceSheet";
import type { Till } from "./useTill";

/** What is offered to the cart: one of a product at the register's price. */
export type Offer = { id: number; name: string; price: number; askPrice: boolean };

export const offerOf = ({ id, name, price, askPrice }: CaisseProduct): Offer => ({
  id,
  name,
  price: price.amount,
  askPrice,
});

/** Adds one of a product; false when it wasn't, and the cashier then knows why, or is asked for the price. */
export function useOffer(till: Till, blocked: string | undefined, askPrice: (target: PriceTarget) => void) {
  const t = useTranslations("erp.caisse");
  const { cartKey, pending, isOfflineCounter, catalog, config } = till;

  return ({ id, name, price, askPrice: isFree }: Offer): boolean => {
    const refuse = (message: string): false => {
      tellTill(message);
      return false;
    };
    if (pending) return refuse(t(pending.state === "unknown" ? "sale.saleUnknown" : "sale.saleInFlight"));
    if (blocked) return refuse(blocked);
    if (isOfflineCounter && catalog?.products.find((product) => product.id === id)?.offlineSellable === false)
      return refuse(t("offline.notSellable"));
    const own = getCart(cartKey).lines.filter(({ productId }) => productId === id);
    if (isFree && config?.canSetPrice) {
      askPrice({ id, name, listPrice: price, initial: own.at(-1)?.price });
      return false;
    }
    if (isFree && !own.length) return refuse(t("price.managersOnly"));
    return addToCart(cartKey, { id, name, price });
  };
}

/** False: its sale is on its way, and the cart's refusal says so itself. */
export function addToCart(cartKey: string, product: Omit<Offer, "askPrice">, isPriced = false): boolean {
  const isOpen = !isCartLocked(cartKey) && !isCartMarked(cartKey);
  cart.add(cartKey, product, 1, isPriced);
  return isOpen;
}
