import { useTranslations } from "use-intl";
import type { StockOrderpoint } from "@/contract/stock";
import { useDates } from "@/core/dates";
import { useQuantity } from "@/erp/framework";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { SlipSection } from "@/ui/slip/Slip";
import { colors } from "@/ui/theme";

/** Where the product stands, and how the rule acts on it. */
export function OrderpointFacts({ rule }: { rule: StockOrderpoint }) {
  const t = useTranslations("erp.stock.reappro");
  const dates = useDates();
  const quantity = useQuantity();
  const { onHand, forecast, min, uom, orderBefore, route, trigger, decimals = 0 } = rule;
  const written = (amount: number) => `${quantity(amount, decimals)} ${uom}`;
  return (
    <SlipSection>
      <LeaderRow label={t("onHand")} value={written(onHand)} />
      <LeaderRow
        label={t("forecast")}
        value={written(forecast)}
        valueColor={forecast < min ? colors.crimsonInk : undefined}
      />
      {orderBefore && <LeaderRow label={t("orderBefore")} value={dates.short(orderBefore)} />}
      {route && <LeaderRow muted label={t("route")} value={route} />}
      <LeaderRow muted label={t("trigger")} value={t(`triggers.${trigger}`)} />
    </SlipSection>
  );
}
