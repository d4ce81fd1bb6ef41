import { useEffect, useEffectEvent } from "react";
import { useTranslations } from "use-intl";
import { useIsInFront } from "@/ui/useIsInFront";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { cartAmounts } from "../cart/cartAmounts";
import { listPricesOf } from "../cart/cartOfOrder";
import { cart, followCart, getCart, isCartLocked, useCartsReady } from "../cart/carts";
import { tellTill } from "../tellTill";
import type { Till } from "./useTill";

/**
 * One guest was about to pay alone, and didn't: whoever is back at the sale finds the others' dishes in the cart again.
 * Without them, "Garder à la table" would delete them.
 */
export function useRestBack({ cartKey, order, catalog, catalogQuery, currency, pending }: Till): void {
  const t = useTranslations("erp.caisse.payment");
  const { format } = useMoneyFormat();
  const isReady = useCartsReady();
  const isDue = useIsInFront() && isReady && !pending && (!!catalog || catalogQuery.isError);
  const bringBack = useEffectEvent(() => {
    const now = getCart(cartKey);
    if (now.isShare !== true || isCartLocked(cartKey) || order?.id !== now.orderId || order.state !== "draft") return;
    const lines = cart.loadWhole(cartKey, order, catalog && listPricesOf(catalog));
    const total = format(cartAmounts({ ...now, lines }, catalog).total, currency);
    if (lines.length) tellTill(t("restIsBack", { total }), "neutral");
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: an order that is only now read
  useEffect(() => {
    if (!isDue) return;
    bringBack();
    return followCart(cartKey, () => bringBack());
  }, [isDue, cartKey, order]);
}
