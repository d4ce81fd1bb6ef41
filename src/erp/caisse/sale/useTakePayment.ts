import { router, useNavigation } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseOrder } from "@/contract/caisse";
import type { IntentKeys } from "@/offline/outbox/phoneOutbox";
import type { WriteResult } from "@/offline/outbox/writes";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { caisseHref } from "../caisseHref";
import { success } from "../haptics";
import { refreshCaisse, submitOrder } from "../requests";
import { useCaisseError } from "../useCaisseError";
import { toOrderLines } from "./cart";
import { cart, getCart } from "./carts";
import type { PaymentFormProps } from "./PaymentForm";
import { closeSale, releaseCart, saleScope } from "./saleOutcome";
import { tellTill } from "./useOffer";

type Payments = { methodId: number; amount: number }[];

/**
 * Sends the cart as one paid sale. The outbox notes it before it leaves: a lost answer leaves the cart locked until the
 * sale's fate is known, so that nobody is charged twice.
 */
export function useTakePayment(
  props: Pick<PaymentFormProps, "space" | "configId" | "tableId" | "cartKey" | "config" | "place" | "onSending"> & {
    keys: IntentKeys;
  },
) {
  const { space, configId, tableId, cartKey, config, place, onSending, keys } = props;
  const t = useTranslations("erp.caisse.payment");
  const errors = useTranslations("errors");
  const errorText = useCaisseError();
  const navigation = useNavigation();
  const [failure, setFailure] = useState<string>();
  const guard = useStayGuard(t("sendingStay"));

  async function take(payments: Payments, paid: string, onRefused: () => void): Promise<void> {
    const sessionId = config?.session?.id;
    if (!sessionId || guard.isOn()) return;
    guard.set(true);
    onSending(true);
    setFailure(undefined);
    cart.setLocked(cartKey, true);
    const now = getCart(cartKey);
    const body = {
      sessionId,
      lines: toOrderLines(now),
      payments: payments.filter(({ amount }) => amount > 0),
      partnerId: now.partner?.id ?? null,
      tableId: now.tableId ?? tableId,
      customerCount: now.customerCount,
      orderId: now.orderId,
      draft: false,
    };
    const journal = { label: t("inflightLabel", { amount: paid, place }), scope: saleScope(cartKey) };
    try {
      const result = await submitOrder(space, body, keys, journal);
      await closeSale(cartKey, result.id);
      void refreshCaisse(queryClient, space);
      success();
      guard.set(false);
      // The form stays as it is while the ticket takes its place.
      if (navigation.isFocused()) return leave(result);
      tellTill(t("recovered"), "success");
    } catch (refusal) {
      setFailure(errorText(refusal));
      releaseCart(cartKey);
      void refreshCaisse(queryClient, space);
      onRefused();
    }
    guard.set(false);
    onSending(false);
  }

  function leave(result: WriteResult<CaisseOrder>): void {
    if (result.status === "sent") {
      const order = result.data;
      putAnswer(caisseKeys.order(space, order.id), order);
      router.replace(caisseHref.order(space, configId, order.id, true));
    } else {
      tellTill(errors("idempotency_write_done"), "success");
      router.replace(caisseHref.orders(space, configId));
    }
  }
  return { failure, clearFailure: () => setFailure(undefined), take };
}

/** While it is on, nothing closes the screen. */
export function useStayGuard(reason?: string) {
  const navigation = useNavigation();
  const isOn = useRef(false);
  useEffect(
    () =>
      navigation.addListener("beforeRemove", (event) => {
        if (!isOn.current) return;
        event.preventDefault();
        if (reason) tellTill(reason, "neutral");
      }),
    [navigation, reason],
  );
  return {
    isOn: () => isOn.current,
    set(on: boolean) {
      isOn.current = on;
    },
  };
}
