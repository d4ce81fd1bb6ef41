import { useEffect, useEffectEvent } from "react";
import { useTranslations } from "use-intl";
import { ApiError } from "@/core/apiError";
import type { JournalEntry } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { toast } from "@/ui/toast";
import { useIsInFront } from "@/ui/useIsInFront";
import { refreshCaisse } from "../requests";
import type { Till } from "../sale/useTill";
import { useCaisseError } from "../useCaisseError";
import { cartKey, isBlank, placeOf } from "./cart";
import { cartInHand, getCart, isBeingPaid, useCartsReady } from "./carts";
import { cartOfScope } from "./cartsKey";
import { applySaleOutcome, formerSalesOf } from "./saleOutcome";
import { useSaleAmount } from "./useSaleAmount";

/** What becomes of the counter's sales that were left on their way, told while the next customer is served. */
export function useFormerSales({ space, configId, tableId, catalog, catalogQuery }: Till): void {
  const t = useTranslations("erp.caisse.payment");
  const errorText = useCaisseError();
  const amountOf = useSaleAmount(space, configId);
  const isReady = useCartsReady();
  const isInFront = useIsInFront();
  const { inflight } = useOutbox();
  const isTelling = isReady && tableId === null && (!!catalog || catalogQuery.isError); // the amounts need its prices

  const apply = useEffectEvent(async (entry: JournalEntry): Promise<void> => {
    const key = cartOfScope(entry.scope!);
    const amount = amountOf(entry); // the cart is empty after
    const result = await applySaleOutcome(entry, key, true);
    if (!result || result === "unknown") return;
    void refreshCaisse(queryClient, space);
    const { outcome } = entry;
    if (outcome?.status !== "failed")
      return toast.show({
        message: t(result === "changed" ? "recoveredChanged" : "formerMade", { amount }),
        tone: "success",
      });
    const { status, code, message } = outcome.error;
    const reason = errorText(new ApiError(status, code, message));
    const inHand = cartInHand(placeOf(key));
    const isBack = inHand === key || isBlank(getCart(inHand));
    toast.show({ message: t(isBack ? "formerFailedBack" : "formerFailed", { amount, reason }), tone: "danger" });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever comes back may have left a payment
  useEffect(() => {
    if (!isTelling) return;
    const { done } = formerSalesOf(inflight, cartKey(space, configId));
    for (const entry of done) if (!isBeingPaid(cartOfScope(entry.scope!))) void apply(entry);
  }, [isTelling, isInFront, inflight, space, configId]);
}
