import { useNavigation } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useTranslations } from "use-intl";
import { useSheet } from "@/erp/framework";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import { toast } from "@/ui/toast";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { cartAmounts } from "../cart/cartAmounts";
import { isAsKept } from "../cart/cartOfOrder";
import { cart, followCart, getCart, isCartLocked, saleOf } from "../cart/carts";
import { sendCart } from "../cart/sendCart";
import { unpaidRest } from "../cart/unpaidRest";
import { success } from "../haptics";
import { tellTill } from "../tellTill";
import { useCaisseError } from "../useCaisseError";
import { catchUp } from "./catchUp";
import { leaveTable } from "./leaveTable";
import type { Till } from "./useTill";

/** Sends the cart to its table as an open order, to be paid later. */
export function useKeepAtTable(till: Till) {
  const t = useTranslations("erp.caisse");
  const { format } = useMoneyFormat();
  const errorText = useCaisseError();
  const navigation = useNavigation();
  const keys = useIntentKeys();
  const [keeping, setKeeping] = useState(false);
  const hasFailed = useRef(false); // the last time, and she has read why
  const { space, configId, cartKey, config, tableId, tableName, place, currency, catalog, order } = till;
  const question = useSheet<number>(); // what the dishes come to that were taken off

  async function send(sessionId: number): Promise<void> {
    const { total } = cartAmounts(getCart(cartKey), catalog);
    const label = t("payment.inflightLabel", { amount: format(total, currency), place });
    const order = await sendCart(space, cartKey, { sessionId, payments: [], tableId, draft: true }, label, keys);
    success();
    tellTill(t("sale.kept", { table: order?.table?.name ?? tableName ?? "" }), "success");
    if (navigation.isFocused()) leaveTable(till);
  }

  /** A waiter who has gone on reads which table it is, until she has closed it or nothing is left to be kept there. */
  function tellLeft(): void {
    const sale = saleOf(cartKey);
    const isOver = () => saleOf(cartKey) !== sale || !getCart(cartKey).lines.length || isAsKept(getCart(cartKey));
    if (isOver() || isCartLocked(cartKey)) return; // charged since, or just being
    const id = toast.open({
      message: t("sale.notKept", { table: tableName ?? "" }),
      tone: "danger",
      about: `keep ${cartKey}`,
      isLate: true,
      stays: true,
    });
    const stop = followCart(cartKey, () => {
      if (!isOver()) return;
      stop();
      toast.dismiss(id);
    });
  }
  const leave = useEffectEvent(() => {
    if (!hasFailed.current) return;
    toast.clear("till"); // why it failed, without its table
    tellLeft();
  });
  useEffect(() => navigation.addListener("beforeRemove", () => leave()), [navigation]);

  function tellUnkept(reason: string): void {
    hasFailed.current = navigation.isFocused();
    if (hasFailed.current) tellTill(reason);
    else tellLeft();
  }

  async function keep(): Promise<void> {
    const sessionId = config?.session?.id;
    if (keeping || !sessionId || !tableId || !getCart(cartKey).lines.length) return;
    setKeeping(true);
    hasFailed.current = false;
    await catchUp(space, configId, cartKey)
      .then((isChanged) => (isChanged ? tellUnkept(t("cart.changedKeep")) : send(sessionId)))
      .catch((failure) => {
        // Still locked: it is on its way, and the cart says so.
        if (!isCartLocked(cartKey)) tellUnkept(errorText(failure));
      });
    setKeeping(false);
  }

  const removed = {
    ...question,
    /** Not for good: they come back into the cart. */
    onClose() {
      question.onClose();
      cart.noteShare(cartKey, true);
    },
  };
  function askOrKeep(): void {
    const rest = getCart(cartKey).isShare ? unpaidRest(getCart(cartKey), order, catalog) : 0;
    if (rest > 0) question.open(rest);
    else void keep();
  }
  function keepWithout(): void {
    question.onClose();
    cart.noteShare(cartKey, undefined);
    void keep();
  }
  return { keeping, keep: askOrKeep, keepWithout, removed };
}
