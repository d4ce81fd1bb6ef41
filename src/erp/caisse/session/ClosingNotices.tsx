import { useTranslations } from "use-intl";
import type { CaisseSession } from "@/contract/caisse";
import { openScreen } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { useOpenPendingSends } from "@/ui/OfflineBanner";
import { caisseHref } from "../caisseHref";
import { Notice } from "../Notice";
import type { useHeldSales } from "../useHeldSales";

type ClosingNoticesProps = {
  space: string;
  configId: number;
  session: CaisseSession;
  held: ReturnType<typeof useHeldSales>;
};

/** What keeps the session open, and what is only good to know. */
export function ClosingNotices({ space, configId, session, held }: ClosingNoticesProps) {
  const t = useTranslations("erp.caisse");
  const pending = useTranslations("app.ui.offline");
  const openPendingSends = useOpenPendingSends();
  const { online } = useConnectivity();
  const { draftCount } = session;
  return (
    <>
      {!online && <Notice>{t("online.close")}</Notice>}
      {held.waiting > 0 && (
        <Notice
          tone="attention"
          action={<Button variant="neutral" size="md" label={pending("openPending")} onPress={openPendingSends} />}
        >
          {t("offline.close.pending", { count: held.waiting })}
        </Notice>
      )}
      {online && held.sending > 0 && <Notice tone="attention">{t("payment.inflight")}</Notice>}
      {held.stuck > 0 && <Notice tone="info">{t("offline.close.stuck", { count: held.stuck })}</Notice>}
      <MissingTickets session={session} />
      {draftCount > 0 && (
        <Notice
          tone="attention"
          action={
            <Button
              variant="neutral"
              size="md"
              label={t("close.seeTables")}
              onPress={() => openScreen(caisseHref.floor(space, configId))}
            />
          }
        >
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
