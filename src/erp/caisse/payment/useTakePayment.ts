import { router, useNavigation } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseOrder } from "@/contract/caisse";
import type { IntentKeys } from "@/offline/outbox/phoneOutbox";
import { caisseHref } from "../caisseHref";
import { isCartLocked } from "../cart/carts";
import { sendCart } from "../cart/sendCart";
import { success } from "../haptics";
import { catchUp } from "../sale/catchUp";
import { tellTill } from "../tellTill";
import { useCaisseError } from "../useCaisseError";
import type { PaymentFormProps } from "./PaymentForm";
import { useStayGuard } from "./useStayGuard";

type Payments = { methodId: number; amount: number }[];

/** Charges the cart, and opens its ticket. Until the space has answered the screen stays. */
export function useTakePayment(props: PaymentFormProps, keys: IntentKeys) {
  const { space, configId, tableId, cartKey, config, place, onSending } = props;
  const t = useTranslations("erp.caisse.payment");
  const errors = useTranslations("errors");
  const errorText = useCaisseError();
  const navigation = useNavigation();
  const guard = useStayGuard(t("sendingStay"));
  const [failure, setFailure] = useState<string>();

  async function take(payments: Payments, paid: string, onRefused: () => void): Promise<void> {
    const sessionId = config?.session?.id;
    if (!sessionId || guard.isOn()) return;
    guard.set(true);
    onSending(true);
    setFailure(undefined);
    await catchUp(space, configId, cartKey)
      .then((isChanged) => (isChanged ? stay(t("changed")) : charge(sessionId, payments, paid)))
      .catch((refusal) => {
        onRefused();
        // Still locked: it is on its way, and nobody should try again.
        stay(isCartLocked(cartKey) ? undefined : errorText(refusal));
      });
  }

  async function charge(sessionId: number, payments: Payments, paid: string): Promise<void> {
    const given = payments.filter(({ amount }) => amount > 0);
    const label = t("inflightLabel", { amount: paid, place });
    const order = await sendCart(space, cartKey, { sessionId, payments: given, tableId, draft: false }, label, keys);
    success();
    guard.set(false);
    // The form stays as it is while the ticket takes its place.
    if (navigation.isFocused()) return leave(order);
    tellTill(t("recovered"), "success");
    onSending(false);
  }

  function stay(reason?: string): void {
    setFailure(reason);
    guard.set(false);
    onSending(false);
  }

  function leave(order: CaisseOrder | undefined): void {
    if (!order) tellTill(errors("idempotency_write_done"), "success");
    router.replace(order ? caisseHref.order(space, configId, order.id, true) : caisseHref.orders(space, configId));
  }
  return { failure, clearFailure: () => setFailure(undefined), take };
}
