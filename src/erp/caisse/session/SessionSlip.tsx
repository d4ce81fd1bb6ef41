import { useTranslations } from "use-intl";
import type { CaisseSession } from "@/contract/caisse";
import type { Money } from "@/contract/fields";
import { useDates } from "@/core/dates";
import { useCompanyName } from "@/erp/framework";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useSessionStatus } from "../status";
import { useDrawer } from "../useDrawer";
import { useGapText } from "./useGapText";

/** A session as it stands: takings by method, and what the drawer held. */
export function SessionSlip({ space, ...props }: { space: string; session: CaisseSession }) {
  const t = useTranslations("erp.caisse.sessions");
  const close = useTranslations("erp.caisse.close");
  const company = useCompanyName(space);
  const { session } = useDrawer(space, props.session);
  const when = useDates().stamp;
  const status = useSessionStatus()(session.state);
  const { name, config, userName, startAt, stopAt, cashControl, orderCount, draftCount } = session;
  return (
    <Slip accessibilityLabel={`${t("kind")} ${name}`}>
      <SlipHeader
        kind={t("kind")}
        reference={name}
        issuer={company ?? config.name}
        issuerDetail={company && config.name}
      />
      <SlipDivider />
      <SlipFields>
        <SlipField label={close("openedAt")} value={startAt ? when(startAt) : "—"} num />
        <SlipField label={t("closedAt")} value={stopAt ? when(stopAt) : t("stillOpen")} num={!!stopAt} />
      </SlipFields>
      <SlipFields>
        <SlipField label={close("by")} value={userName} />
        <SlipField label={t("register")} value={config.name} />
      </SlipFields>
      <SlipDivider />
      <Payments session={session} />
      {cashControl && (
        <>
          <SlipDivider />
          <Cash session={session} />
        </>
      )}
      <SlipDivider solid />
      <SlipTotal
        label={close("sales")}
        {...session.total}
        caption={dots(close("orderCount", { count: orderCount }), draftCount > 0 && t("drafts", { count: draftCount }))}
        status={<StatusPill {...status} />}
      />
    </Slip>
  );
}

function Payments({ session }: { session: CaisseSession }) {
  const t = useTranslations("erp.caisse.sessions");
  const hub = useTranslations("erp.caisse.hub");
  const close = useTranslations("erp.caisse.close");
  const { format, cdf } = useMoneyFormat();
  const sum = ({ amount, currency }: Money) => format(amount, currency);
  const { cashControl, openingCash, payments, currency } = session;
  return (
    <SlipSection title={t("payments")}>
      {cashControl && <LeaderRow muted label={close("opening")} detail={cdf(openingCash)} value={sum(openingCash)} />}
      {payments.map(({ methodId, name, count, amount }) => (
        <LeaderRow
          key={methodId}
          label={name}
          detail={dots(hub("paymentCount", { count }), cdf(amount))}
          value={sum(amount)}
        />
      ))}
      {!payments.length && <LeaderRow muted label={hub("noPayment")} value={format(0, currency)} />}
    </SlipSection>
  );
}

function Cash({ session: { expectedCash, countedCash, difference } }: { session: CaisseSession }) {
  const t = useTranslations("erp.caisse.sessions");
  const close = useTranslations("erp.caisse.close");
  const gapText = useGapText();
  const { format, cdf } = useMoneyFormat();
  const sum = ({ amount, currency }: Money) => format(amount, currency);
  return (
    <SlipSection title={t("cash")}>
      {expectedCash && (
        <LeaderRow strong label={close("expected")} detail={cdf(expectedCash)} value={sum(expectedCash)} />
      )}
      {countedCash && <LeaderRow label={close("counted")} detail={cdf(countedCash)} value={sum(countedCash)} />}
      <LeaderRow
        muted
        label={close("difference")}
        detail={difference ? dots(gapText(difference), cdf(difference)) : undefined}
        value={difference ? sum(difference) : t("notCounted")}
      />
    </SlipSection>
  );
}
