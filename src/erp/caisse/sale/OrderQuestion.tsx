import { router } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { cartAmounts } from "../cart/cartAmounts";
import { cart, getCart, useCart } from "../cart/carts";
import type { OrderOpening } from "./useOpenOrder";
import type { Till } from "./useTill";

/** Before another order takes the place of lines that never left this phone, or when theirs was closed elsewhere. */
export function OrderQuestion({ till, opening }: { till: Till; opening: OrderOpening }) {
  const t = useTranslations("erp.caisse.cart");
  const { format } = useMoneyFormat();
  const { cartKey, catalog, currency, tableId, orderId, newOrder } = till;
  const { state, blocked } = opening;
  const [isPutOff, setPutOff] = useState(false);
  const held = useCart(cartKey);
  const isOwn = !newOrder && held.orderId === orderId;
  const { total } = cartAmounts(held, catalog);
  const lost = t("clearBody", { count: held.lines.length, total: format(total, currency) });

  /** The cart goes on with its own order, which the screen then reads. */
  const keep = () => {
    if (!getCart(cartKey).lines.length) return; // emptied just now
    setPutOff(true);
    if (!isOwn) router.setParams({ order: held.orderId ? String(held.orderId) : undefined });
  };
  return (
    <ConfirmSheet
      visible={(state === "ask" || state === "closed") && !isPutOff}
      onClose={keep}
      title={t("clearTitle")}
      message={state === "closed" ? `${blocked} ${lost}` : lost}
      confirmLabel={t("clear")}
      cancelLabel={t("clearKeep")}
      tone="danger"
      onConfirm={() => cart.reset(cartKey, tableId)}
    />
  );
}
