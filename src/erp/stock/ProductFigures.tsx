import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { StockProduct } from "@/contract/stock";
import { useQuantity } from "@/erp/framework";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { ProductImage } from "./ProductImage";

/** What the product is, and what it is used for. */
export function ProductIdentity({ space, product }: { space: string; product: StockProduct }) {
  const t = useTranslations("erp.stock.product");
  const { id, hasImage, imageVersion, category, stockable, saleOk, purchaseOk, pos } = product;
  const uses = [
    t(stockable ? "pills.stockable" : "pills.consumable"),
    saleOk && t("pills.sold"),
    purchaseOk && t("pills.bought"),
    pos?.available && t("pills.pos"),
  ].filter((use) => typeof use === "string");
  return (
    <View style={styles.identity}>
      <ProductImage space={space} id={id} hasImage={hasImage} version={imageVersion} />
      <View style={styles.texts}>
        <T variant="caption" color={colors.mutedForeground}>
          {category?.name ?? t("noCategory")}
        </T>
        <View style={styles.uses}>
          {uses.map((use) => (
            <StatusPill key={use} label={use} size="sm" dot={false} />
          ))}
        </View>
        {!!pos?.categories.length && (
          <T variant="caption" color={colors.mutedForeground} numberOfLines={2}>
            {t("posCategories", { names: pos.categories.map(({ name }) => name).join(", ") })}
          </T>
        )}
      </View>
    </View>
  );
}

export function ProductFigures({ product }: { product: StockProduct }) {
  const t = useTranslations("erp.stock.product");
  const quantity = useQuantity();
  const { currency, salePrice, cost, saleOk, stockable, onHand, forecast, incoming, outgoing, uom, decimals } = product;
  const shown = (amount: number) => quantity(amount, decimals);
  return (
    <KpiGrid>
      <Kpi
        label={t("salePrice")}
        money={{ amount: salePrice, currency }}
        caption={salePrice === 0 && saleOk ? t("freePrice") : undefined}
      />
      {cost !== null && <Kpi label={t("cost")} money={{ amount: cost, currency }} />}
      <Kpi
        label={t("onHand")}
        value={shown(onHand)}
        unit={uom}
        pill={stockable && onHand <= 0 ? t("outPill") : undefined}
      />
      <Kpi
        label={t("forecastKpi")}
        value={shown(forecast)}
        unit={uom}
        pill={forecast < 0 ? t("shortPill") : undefined}
      />
      <Kpi label={t("incoming")} value={shown(incoming)} caption={t("incomingCaption")} />
      <Kpi label={t("outgoing")} value={shown(outgoing)} caption={t("outgoingCaption")} />
    </KpiGrid>
  );
}

const styles = StyleSheet.create({
  identity: { flexDirection: "row", alignItems: "center", gap: spacing.lg },
  texts: { flex: 1, gap: spacing.sm },
  uses: { flexDirection: "row", flexWrap: "wrap", gap: 6 },
});
