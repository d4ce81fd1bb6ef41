import { useEffect, useEffectEvent } from "react";
import { useTranslations } from "use-intl";
import { ApiError } from "@/core/apiError";
import type { JournalEntry } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { type ToastOptions, toast } from "@/ui/toast";
import { useIsInFront } from "@/ui/useIsInFront";
import { CALM, whenAtRest } from "@/ui/whenAtRest";
import { refreshCaisse } from "../requests";
import type { Till } from "../sale/useTill";
import { useCaisseError } from "../useCaisseError";
import { cartKey } from "./cart";
import { cartsOwner, getCart, isBeingPaid, useCartsReady } from "./carts";
import { cartOfScope } from "./cartsKey";
import { applySaleOutcome, formerSalesOf } from "./saleOutcome";
import { useSaleAmount } from "./useSaleAmount";

type Counter = Pick<Till, "space" | "configId" | "tableId" | "catalog" | "catalogQuery"> & {
  isShown?: true; // the screen itself shows what came of them
};

/** What becomes of the counter's sales that were left on their way, told while the next customer is served. */
export function useFormerSales({ space, configId, tableId, catalog, catalogQuery, isShown }: Counter): void {
  const t = useTranslations("erp.caisse.payment");
  const errorText = useCaisseError();
  const amountOf = useSaleAmount(space, configId);
  const isReady = useCartsReady();
  const isInFront = useIsInFront();
  const { inflight } = useOutbox();
  const isTelling = isReady && tableId === null && (!!catalog || catalogQuery.isError); // the amounts need its prices

  const apply = useEffectEvent(async (entry: JournalEntry): Promise<void> => {
    const key = cartOfScope(entry.scope!);
    const owner = cartsOwner();
    const amount = amountOf(getCart(key), entry); // the cart is empty after
    const result = await applySaleOutcome(entry, key, true);
    if (!result || result === "unknown") return;
    void refreshCaisse(queryClient, space);
    const { outcome } = entry;
    const news = (): ToastOptions => {
      if (outcome?.status !== "failed")
        return { message: t(result === "changed" ? "recoveredChanged" : "formerMade", { amount }), tone: "success" };
      const { status, code, message } = outcome.error;
      const reason = errorText(new ApiError(status, code, message));
      return { message: t("formerFailed", { amount, reason }), tone: "danger" };
    };
    const tell = () => {
      const isTakenUp = result === "refused" && !getCart(key).returned; // and may be charged again by now
      if (cartsOwner() === owner && !isTakenUp) toast.show(news());
    };
    if (!isShown) whenAtRest(tell, 0, CALM); // it lies over the products, and would take a tap
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever comes back may have left a payment
  useEffect(() => {
    if (!isTelling) return;
    const { done } = formerSalesOf(inflight, cartKey(space, configId));
    for (const entry of done) if (!isBeingPaid(cartOfScope(entry.scope!))) void apply(entry);
  }, [isTelling, isInFront, inflight, space, configId]);
}
