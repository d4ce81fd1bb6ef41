import { type Href, router, useNavigation, usePathname } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseOrder, CaisseOrderInput } from "@/contract/caisse";
import { ApiError } from "@/core/apiError";
import { openScreen } from "@/erp/framework";
import type { JournalEntry } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { toast } from "@/ui/toast";
import { caisseHref } from "../caisseHref";
import { refreshCaisse } from "../requests";
import { leaveTable } from "../sale/leaveTable";
import { tellTill } from "../tellTill";
import { useCaisseError } from "../useCaisseError";
import { useCartsReady } from "./carts";
import { applySaleOutcome, doneSalesOf, type PendingSale, pendingSaleOf } from "./saleOutcome";

/** The cart's sale that has no outcome yet. */
export const usePendingSale = (cartKey: string): PendingSale | null => pendingSaleOf(useOutbox().inflight, cartKey);

/** Applies the sale that was finished in the background, tells it, and opens its ticket. */
export function useSaleOutcome(space: string, configId: number, cartKey: string): void {
  const t = useTranslations("erp.caisse.payment");
  const sale = useTranslations("erp.caisse.sale");
  const errors = useTranslations("errors");
  const errorText = useCaisseError();
  const isReady = useCartsReady();
  const { inflight } = useOutbox();
  const navigation = useNavigation();
  const [awaited, setAwaited] = useState<string>(); // the last sale that this screen saw under way
  const underWay = pendingSaleOf(inflight, cartKey)?.entry.id;
  if (underWay && underWay !== awaited) setAwaited(underWay);
  const isPaying = usePathname() === `/erp/${space}/caisse/${configId}/paiement`; // on this screen, or on the one over it

  /** The form of a sale that is made has nothing more to show. */
  const show = (place: Href) => (isPaying ? router.replace(place) : openScreen(place));

  const apply = useEffectEvent(async (entry: JournalEntry): Promise<void> => {
    const result = await applySaleOutcome(entry, cartKey);
    if (!result || result === "unknown") return;
    void refreshCaisse(queryClient, space);
    const { outcome } = entry;
    // Kept while this screen waited for it: whoever opened the table again since has come to see it.
    const isKept = (entry.request.body as CaisseOrderInput).draft && result !== "changed";
    const leave = () => {
      if (isKept && entry.id === awaited && navigation.isFocused()) leaveTable({ space, configId });
    };
    if (outcome?.status === "failed") {
      const { status, code, message } = outcome.error;
      const reason = errorText(new ApiError(status, code, message));
      // No next tap may push this one away.
      return toast.show({ message: t("recoveredFailed", { reason }), tone: "danger" });
    }
    if (outcome?.status !== "sent") {
      tellTill(errors("idempotency_write_done"), "success");
      leave();
      if (isPaying && result !== "changed") show(caisseHref.orders(space, configId)); // its ticket is the first there
      return;
    }
    const order = outcome.data as CaisseOrder | null;
    if (order?.state === "draft" && result !== "changed") {
      tellTill(sale("kept", { table: order.table?.name ?? "" }), "success");
      return leave();
    }
    tellTill(t(result === "changed" ? "recoveredChanged" : "recovered"), "success");
    if (!order?.id) return;
    putAnswer(caisseKeys.order(space, order.id), order);
    show(caisseHref.order(space, configId, order.id, true));
  });

  // The outbox hands each outcome out once, however often this runs and on however many screens.
  useEffect(() => {
    if (isReady) for (const entry of doneSalesOf(inflight, cartKey)) void apply(entry);
  }, [isReady, inflight, cartKey]);
}
