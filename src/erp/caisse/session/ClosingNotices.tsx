import type { Href } from "expo-router";
import { useEffect, useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseOrderInput, CaisseSession } from "@/contract/caisse";
import { openScreen } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { moneyOfOthers } from "@/offline/outbox/phoneOutbox";
import type { WriteRequest } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { Button } from "@/ui/Button";
import { useOpenPendingSends } from "@/ui/OfflineBanner";
import { caisseHref } from "../caisseHref";
import { cartKey } from "../cart/cart";
import { useCart, useCartInHand, useReturnedCarts } from "../cart/carts";
import { formerSalesOf } from "../cart/saleOutcome";
import { useFormerSales } from "../cart/useFormerSales";
import { tillPath, useCaisseCatalog } from "../data";
import { Notice } from "../Notice";
import type { useHeldSales } from "../useHeldSales";

type ClosingNoticesProps = {
  space: string;
  configId: number;
  session: CaisseSession;
  held: ReturnType<typeof useHeldSales>;
};

const wayTo = (label: string, screen: Href) => (
  <Button variant="neutral" size="md" label={label} onPress={() => openScreen(screen)} />
);

/** What keeps the session open, and what is only good to know. */
export function ClosingNotices({ space, configId, session, held }: ClosingNoticesProps) {
  const t = useTranslations("erp.caisse");
  const sends = useTranslations("app.ui.offline");
  const openPendingSends = useOpenPendingSends();
  const { online } = useConnectivity();
  const { draftCount } = session;
  const inHand = useCart(useCartInHand(space, configId, null));
  const isInHand = inHand.lines.length > 0 && !!inHand.payment; // it was taken up, and not charged again
  const catalogQuery = useCaisseCatalog(space, configId);
  useFormerSales({ space, configId, tableId: null, catalog: catalogQuery.data, catalogQuery, isShown: true }); // whoever sold has left the till
  const { pending } = formerSalesOf(useOutbox().inflight, cartKey(space, configId));
  const unsure = pending.filter(({ state }) => state === "unknown");
  const returned = useReturnedCarts(space, configId).length + unsure.length + Number(isInHand);
  return (
    <>
      {!online && <Notice>{t("online.close")}</Notice>}
      {held.waiting > 0 && (
        <Notice
          tone="attention"
          action={<Button variant="neutral" size="md" label={sends("openPending")} onPress={openPendingSends} />}
        >
          {t("offline.close.pending", { count: held.waiting })}
        </Notice>
      )}
      {online && held.sending > 0 && <Notice tone="attention">{t("payment.inflight")}</Notice>}
      <OthersSales space={space} session={session.id} />
      {returned > 0 && (
        <Notice tone="attention" action={wayTo(t("close.seeTill"), caisseHref.sale(space, configId))}>
          {t("close.returned", { count: returned })}
        </Notice>
      )}
      {held.stuck > 0 && <Notice tone="info">{t("offline.close.stuck", { count: held.stuck })}</Notice>}
      <MissingTickets session={session} />
      {draftCount > 0 && (
        <Notice tone="attention" action={wayTo(t("close.seeTables"), caisseHref.floor(space, configId))}>
          {t("close.drafts", { count: draftCount })}
        </Notice>
      )}
    </>
  );
}

export function MissingTickets({ session: { missingTickets } }: { session: Pick<CaisseSession, "missingTickets"> }) {
  const t = useTranslations("erp.caisse.offline.close");
  return missingTickets?.length ? (
    <Notice tone="info">{t("missing", { list: missingTickets.join(", ") })}</Notice>
  ) : null;
}

/** They wait on this phone for the colleague who made them, and their cash is in the drawer already. */
function OthersSales({ space, session }: { space: string; session: number }) {
  const t = useTranslations("erp.caisse.offline.close");
  const [count, setCount] = useState(0);
  useEffect(() => {
    const isOfSession = ({ path, body }: WriteRequest) =>
      path.startsWith(tillPath(space, "")) && (body as CaisseOrderInput).sessionId === session;
    void moneyOfOthers().then(
      (writes) => setCount(writes.filter(isOfSession).length),
      () => undefined, // the phone can't be read now
    );
  }, [space, session]);
  return count > 0 && <Notice tone="attention">{t("others", { count })}</Notice>;
}
