import { useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseDayBoard } from "@/contract/caisse";
import { ChartDetail } from "@/shell/dashboards/ChartDetail";
import { ColumnsPlot } from "@/shell/dashboards/ColumnsPlot";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

type Hours = CaisseDayBoard["hours"];

const TICK = 3; // hours between two labels

const peakOf = (hours: Hours): number => {
  const amounts = hours.map(({ amount }) => amount.amount);
  return Math.max(0, amounts.indexOf(Math.max(0, ...amounts))); // none sold anything: the first
};

/** Sales hour by hour. The best hour's figures are read out first; a tap reads out another's. */
export function HourBars({ hours }: { hours: Hours }) {
  const t = useTranslations("erp.caisse.day");
  const { format } = useMoneyFormat();
  const [picked, setPicked] = useState<number>();
  const selected = picked !== undefined && picked < hours.length ? picked : peakOf(hours);
  const shown = hours[selected];
  if (!shown) return null;
  const { hour, orders, amount } = shown;
  const readout = t("hourDetail", {
    from: hour,
    to: hour + 1,
    count: orders,
    amount: format(amount.amount, amount.currency),
  });
  return (
    <>
      <T variant="smallStrong" numberOfLines={2} aria-live="polite">
        {readout}
      </T>
      <ColumnsPlot
        columns={hours.map((one) => ({
          key: String(one.hour),
          values: [one.amount.amount],
          label: one.hour % TICK === 0 && t("hourTick", { hour: one.hour }),
        }))}
        selected={selected}
        onSelect={setPicked}
        accessibilityLabel={readout}
      />
      <Detail hours={hours} />
    </>
  );
}

function Detail({ hours }: { hours: Hours }) {
  const t = useTranslations("erp.caisse.day");
  const { format } = useMoneyFormat();
  return (
    <ChartDetail show={t("seeDetail")} hide={t("hideDetail")}>
      {() =>
        hours.map(({ hour, orders, amount }) => (
          <LeaderRow
            key={hour}
            muted={!orders}
            label={t("hourRange", { from: hour, to: hour + 1 })}
            detail={t("ticketCount", { count: orders })}
            value={format(amount.amount, amount.currency)}
          />
        ))
      }
    </ChartDetail>
  );
}
