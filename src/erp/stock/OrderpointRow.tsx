import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { useTranslations } from "use-intl";
import type { StockOrderpoint } from "@/contract/stock";
import { useQuantity } from "@/erp/framework";
import { ListRow, useIsStacked } from "@/ui/ListRow";
import { dots } from "@/ui/say";

type OrderpointRowProps = {
  rule: StockOrderpoint;
  isOfProduct?: boolean; // among those of one product, which needs no name
  onOpen(rule: StockOrderpoint): void;
};

export function OrderpointRow({ rule, isOfProduct, onOpen }: OrderpointRowProps) {
  const t = useTranslations("erp.stock.reappro");
  const quantity = useQuantity();
  const { product, code, location, forecast, min, max, toOrder, uom, trigger, decimals = 0 } = rule;
  const shown = (amount: number) => quantity(amount, decimals);
  const isShort = toOrder > 0;
  const toOrderOf = t("toOrderCaption", { uom });
  const caption = useIsStacked() ? toOrderOf : toOrderOf.replace(`${uom} `, `${uom}\n`); // beside the name it needs two lines
  return (
    <ListRow
      icon={RefreshCw}
      iconTone={isShort ? "brand" : "neutral"}
      title={isOfProduct ? location : product}
      titleLines={0}
      meta={isOfProduct ? undefined : dots(code, location)}
      subtitleLines={0}
      subtitle={t("rowDetail", { forecast: shown(forecast), min: shown(min), max: shown(max) })}
      value={isShort ? shown(toOrder) : "—"}
      valueCaption={isShort ? caption : uom}
      pill={trigger === "manual" ? t("proposal") : undefined}
      pillTone="info"
      accessibilityHint={t("openHint")}
      onPress={() => onOpen(rule)}
    />
  );
}
