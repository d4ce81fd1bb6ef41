import { useNavigation } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import { toast } from "@/ui/toast";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { cartAmounts } from "../cart/cartAmounts";
import { followCart, getCart, isCartLocked, saleOf } from "../cart/carts";
import { sendCart } from "../cart/sendCart";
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
  const { space, configId, cartKey, config, tableId, tableName, place, currency, catalog } = till;

  async function send(sessionId: number): Promise<void> {
    const { total } = cartAmounts(getCart(cartKey), catalog);
    const label = t("payment.inflightLabel", { amount: format(total, currency), place });
    const order = await sendCart(space, cartKey, { sessionId, payments: [], tableId, draft: true }, label, keys);
    success();
    tellTill(t("sale.kept", { table: order?.table?.name ?? tableName ?? "" }), "success");
    if (navigation.isFocused()) leaveTable(till);
  }

  /** A waiter who has gone on reads which table it is, until she has closed it or the order is kept or charged after all. */
  function tellUnkept(reason: string): void {
    if (navigation.isFocused()) return void tellTill(reason);
    const id = toast.open({
      message: t("sale.notKept", { table: tableName ?? "" }),
      tone: "danger",
      about: `keep ${cartKey}`,
      isLate: true,
      stays: true,
    });
    const sale = saleOf(cartKey);
    const stop = followCart(cartKey, () => {
      if (saleOf(cartKey) === sale) return;
      stop();
      toast.dismiss(id);
    });
  }

  async function keep(): Promise<void> {
    const sessionId = config?.session?.id;
    if (keeping || !sessionId || !tableId || !getCart(cartKey).lines.length) return;
    setKeeping(true);
    await catchUp(space, configId, cartKey)
      .then((isChanged) => (isChanged ? tellUnkept(t("cart.changedKeep")) : send(sessionId)))
      .catch((failure) => {
        // Still locked: it is on its way, and the cart says so.
        if (!isCartLocked(cartKey)) tellUnkept(errorText(failure));
      });
    setKeeping(false);
  }
  return { keeping, keep };
}
