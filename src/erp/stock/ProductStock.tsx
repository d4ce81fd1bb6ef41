import ArrowDownToLine from "lucide-react-native/icons/arrow-down-to-line";
import ArrowUpFromLine from "lucide-react-native/icons/arrow-up-from-line";
import Factory from "lucide-react-native/icons/factory";
import Warehouse from "lucide-react-native/icons/warehouse";
import { useTranslations } from "use-intl";
import type { StockForecastLine, StockOrderpoint, StockProduct, StockProductLocation } from "@/contract/stock";
import { useDates } from "@/core/dates";
import { openRecord, openScreen, useQuantity } from "@/erp/framework";
import { EmptyState } from "@/ui/EmptyState";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { OrderpointRow } from "./OrderpointRow";

type ProductPlacesProps = { product: StockProduct; onCount(place: StockProductLocation): void };

/** Where it lies. A tap counts it there. */
export function ProductPlaces({ product, onCount }: ProductPlacesProps) {
  const t = useTranslations("erp.stock.product");
  const quantity = useQuantity();
  const { stockable, locations, uom, decimals } = product;
  const shown = (amount: number) => ({ quantity: quantity(amount, decimals) });
  if (!stockable)
    return (
      <T variant="small" color={colors.inkSoft}>
        {t("consumable")}
      </T>
    );
  return (
    <Section title={t("byLocation")}>
      {!locations.length && <EmptyState icon={Warehouse} title={t("noStockTitle")} body={t("noStockBody")} />}
      {locations.length > 0 && (
        <ListGroup>
          {locations.map((place) => (
            <ListRow
              key={place.locationId}
              icon={Warehouse}
              title={place.location}
              subtitle={dots(
                !!place.reserved && t("reserved", shown(place.reserved)),
                place.counted !== null && t("counted", shown(place.counted)),
              )}
              value={quantity(place.quantity, decimals)}
              valueCaption={uom}
              accessibilityHint={t("countHint")}
              onPress={() => onCount(place)}
            />
          ))}
        </ListGroup>
      )}
    </Section>
  );
}

type ProductRulesProps = { space: string; product: StockProduct; onOpen(rule: StockOrderpoint): void };

export function ProductRules({ space, product, onOpen }: ProductRulesProps) {
  const t = useTranslations("erp.stock.product");
  const { id, stockable, orderpoints = [], canManageOrderpoints } = product;
  if (!stockable || !(orderpoints.length || canManageOrderpoints)) return null;
  const create = () => openScreen(`/erp/${space}/stock/reappro/nouvelle?article=${id}`);
  return (
    <Section
      title={t("replenishment")}
      description={orderpoints.length ? undefined : t("replenishmentNone")}
      action={canManageOrderpoints ? { label: t("newRule"), onPress: create } : undefined}
    >
      {orderpoints.length > 0 && (
        <ListGroup>
          {orderpoints.map((rule) => (
            <OrderpointRow key={rule.id} rule={rule} isOfProduct onOpen={onOpen} />
          ))}
        </ListGroup>
      )}
    </Section>
  );
}

/** What will come and go. */
export function ProductForecast({ space, product }: { space: string; product: StockProduct }) {
  const t = useTranslations("erp.stock.product");
  const { forecastLines, uom, decimals } = product;
  return (
    <Section title={t("forecast")} description={forecastLines.length ? undefined : t("forecastNone")}>
      {forecastLines.length > 0 && (
        <ListGroup>
          {forecastLines.map((line) => (
            <ForecastRow key={line.moveId} space={space} line={line} uom={uom} decimals={decimals} />
          ))}
        </ListGroup>
      )}
    </Section>
  );
}

type ForecastRowProps = { space: string; line: StockForecastLine; uom: string; decimals: number };

function ForecastRow({ space, line, uom, decimals }: ForecastRowProps) {
  const t = useTranslations("erp.stock.product");
  const dates = useDates();
  const quantity = useQuantity();
  const { operationId, productionId, direction, reference, partner, date } = line;
  const isIn = direction === "in";
  const open = operationId
    ? () => openRecord(space, "operation", operationId)
    : productionId
      ? () => openRecord(space, "production", productionId)
      : undefined;
  return (
    <ListRow
      icon={productionId ? Factory : isIn ? ArrowDownToLine : ArrowUpFromLine}
      iconTone={isIn ? "success" : "brand"}
      title={reference ?? t(isIn ? "in" : "out")}
      subtitle={dots(partner, dates.when(date))}
      value={`${isIn ? "+" : "−"}${quantity(line.quantity, decimals)}`}
      valueColor={isIn ? colors.success : undefined}
      valueCaption={uom}
      onPress={open}
    />
  );
}
