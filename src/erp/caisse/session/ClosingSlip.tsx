import { useTranslations } from "use-intl";
import type { CaisseSession } from "@/contract/caisse";
import type { Money } from "@/contract/fields";
import { useDates } from "@/core/dates";
import { useCompanyName } from "@/erp/framework";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import type { PendingOfflineSale } from "../offline/offlineSaleCheck";
import { cashGap, isOverLimit } from "./closing";
import { useGapText } from "./useGapText";

type ClosingSlipProps = {
  space: string;
  session: CaisseSession;
  waiting?: PendingOfflineSale[]; // in cash, and in no payment that the space knows
  counted: number | null; // what lies in the drawer
};

/** A session's takings, and what the drawer should hold. */
export function ClosingSlip({ space, session, waiting = [], counted }: ClosingSlipProps) {
  const t = useTranslations("erp.caisse.close");
  const hub = useTranslations("erp.caisse.hub");
  const dates = useDates();
  const gapText = useGapText();
  const company = useCompanyName(space);
  const { format } = useMoneyFormat();
  const sum = ({ amount, currency: own }: Money) => format(amount, own);
  const { name, config, startAt, userName, currency, cashControl, payments, total, orderCount } = session;
  const gap = cashGap(session, counted);
  const tone = gap === 0 ? "success" : isOverLimit(session, gap) ? "attention" : "info";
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
        <SlipField label={t("openedAt")} value={dates.when(startAt) || "—"} num />
        <SlipField label={t("by")} value={userName} />
      </SlipFields>
      {(cashControl || payments.length > 0) && <SlipDivider />}
      <SlipSection>
        {cashControl && <LeaderRow muted label={t("opening")} value={sum(session.openingCash)} />}
        {payments.map(({ methodId, name: method, count, amount }) => (
          <LeaderRow key={methodId} label={method} detail={hub("paymentCount", { count })} value={sum(amount)} />
        ))}
        {cashControl && waiting.length > 0 && (
          <LeaderRow
            label={hub("offlineWaiting", { count: waiting.length })}
            value={format(
              waiting.reduce((taken, sale) => taken + sale.total, 0),
              currency,
            )}
          />
        )}
      </SlipSection>
      {cashControl && session.expectedCash && (
        <>
          <SlipDivider />
          <SlipSection>
            <LeaderRow strong label={t("expected")} value={sum(session.expectedCash)} />
            {counted !== null && <LeaderRow label={t("counted")} value={format(counted, currency)} />}
            {gap !== null && <LeaderRow muted label={t("difference")} value={format(gap, currency)} />}
          </SlipSection>
        </>
      )}
      <SlipDivider solid />
      <SlipTotal
        label={t("sales")}
        {...total}
        caption={t("orderCount", { count: orderCount })}
        status={gap !== null && <StatusPill label={gapText({ amount: gap, currency })} tone={tone} />}
      />
    </Slip>
  );
}
