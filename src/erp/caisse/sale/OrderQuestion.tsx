import { router } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { useAsOpened } from "@/erp/framework";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { type CaisseCart, EMPTY_CART } from "../cart/cart";
import { cartAmounts } from "../cart/cartAmounts";
import { cart, getCart, useCart } from "../cart/carts";
import { addedTo } from "./openOrder";
import type { OrderOpening } from "./useOpenOrder";
import type { Till } from "./useTill";

/** What the lines at stake are: put to an order that was closed elsewhere, a whole new order, or changes to another one. */
const TEXTS = {
  closed: { title: "clearTitle", message: "closedBody", confirmLabel: "clear", cancelLabel: "closedKeep" },
  new: { title: "dropNewTitle", message: "dropNewBody", confirmLabel: "drop", cancelLabel: "dropNewKeep" },
  changes: {
    title: "dropChangesTitle",
    message: "dropChangesBody",
    confirmLabel: "drop",
    cancelLabel: "dropChangesKeep",
  },
} as const;

/** Before another order takes the place of lines that never left this phone, or when theirs was closed elsewhere. */
export function OrderQuestion({ till, opening: { state } }: { till: Till; opening: OrderOpening }) {
  const t = useTranslations("erp.caisse.cart");
  const { format } = useMoneyFormat();
  const { cartKey, catalog, currency, tableId, order } = till;
  const [isPutOff, setPutOff] = useState(false);
  const held = useCart(cartKey);
  const isAsked = (state === "ask" || state === "closed") && !isPutOff;
  const asNew = (): CaisseCart => ({
    ...EMPTY_CART,
    tableId,
    partner: held.partner,
    lines: addedTo(held, order, catalog),
  });
  const { about, unsent } = useAsOpened(
    isAsked,
    state === "closed"
      ? ({ about: "closed", unsent: asNew() } as const)
      : ({ about: held.orderId ? "changes" : "new", unsent: held } as const),
  );
  const texts = TEXTS[about];

  /** The cart goes on with its own order, which the screen then reads. What a closed one lacks becomes a new one. */
  const keep = () => {
    if (getCart(cartKey) !== held) return; // emptied just now
    setPutOff(true);
    if (about === "closed") cart.restore(cartKey, unsent);
    const { orderId } = getCart(cartKey);
    router.setParams({ order: orderId ? String(orderId) : undefined });
  };
  return (
    <ConfirmSheet
      visible={isAsked}
      onClose={keep}
      title={t(texts.title)}
      message={t(texts.message, { total: format(cartAmounts(unsent, catalog).total, currency) })}
      confirmLabel={t(texts.confirmLabel)}
      cancelLabel={t(texts.cancelLabel)}
      tone="danger"
      onConfirm={() => cart.reset(cartKey, tableId)}
    />
  );
}
