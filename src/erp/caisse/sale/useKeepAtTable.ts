import { router } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { caisseHref } from "../caisseHref";
import { success } from "../haptics";
import { refreshCaisse, submitOrder } from "../requests";
import { useCaisseError } from "../useCaisseError";
import { toOrderLines } from "./cart";
import { cart, getCart } from "./carts";
import { tellTill } from "./useOffer";
import type { Till } from "./useTill";

/** Back to the tables. */
export const leaveTable = ({ space, configId }: Pick<Till, "space" | "configId">): void =>
  router.canGoBack() ? router.back() : router.replace(caisseHref.floor(space, configId));

/** Sends the cart to its table as an open order, to be paid later. */
export function useKeepAtTable(till: Till) {
  const t = useTranslations("erp.caisse.sale");
  const errorText = useCaisseError();
  const keys = useIntentKeys();
  const [keeping, setKeeping] = useState(false);
  const { space, cartKey, config, tableId, tableName } = till;

  async function keep(): Promise<void> {
    const now = getCart(cartKey);
    const sessionId = config?.session?.id;
    if (keeping || !sessionId || !tableId || !now.lines.length) return;
    setKeeping(true);
    cart.setLocked(cartKey, true); // what is added meanwhile would go with the emptied cart
    const { partner, customerCount, orderId } = now;
    const order = { partnerId: partner?.id ?? null, tableId, customerCount, orderId, draft: true };
    try {
      const result = await submitOrder(space, { sessionId, lines: toOrderLines(now), payments: [], ...order }, keys);
      const kept = result.status === "sent" ? result.data : undefined;
      cart.clear(cartKey);
      if (kept) putAnswer(caisseKeys.order(space, kept.id), kept);
      success();
      tellTill(t("kept", { table: kept?.table?.name ?? tableName ?? "" }), "success");
      leaveTable(till);
    } catch (failure) {
      tellTill(errorText(failure));
    }
    // Also after a failure: an order whose answer was lost may stand at its table.
    void refreshCaisse(queryClient, space);
    cart.setLocked(cartKey, false);
    setKeeping(false);
  }
  return { keeping, keep };
}
