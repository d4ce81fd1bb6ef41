import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { DashboardSectionOf } from "@/contract/accueil";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { ChartDetail } from "./ChartDetail";
import { ColumnsPlot, seriesColor } from "./ColumnsPlot";
import { isLabelled } from "./columns";

type ColumnsChartProps = { section: DashboardSectionOf<"columns"> };

/** Months side by side. A tap on one reads its figures out; all of them are listed on request. */
export function ColumnsChart({ section }: ColumnsChartProps) {
  const t = useTranslations("erp.accueil.dashboard");
  const { title, rows, series } = section;
  const last = rows.length - 1;
  const [picked, setPicked] = useState<number>();
  const first = Math.max(
    0,
    rows.findIndex(({ current }) => current),
  );
  const selected = Math.min(picked ?? first, last); // a later answer may have fewer
  const readout = rows[selected]!.title;
  return (
    <>
      {series.length > 1 && <Legend series={series} />}
      <T variant="smallStrong" numberOfLines={2} aria-live="polite" style={styles.readout}>
        {readout}
      </T>
      <ColumnsPlot
        columns={rows.map(({ label, ...row }, index) => ({ ...row, label: isLabelled(index, rows.length) && label }))}
        series={series.length}
        selected={selected}
        onSelect={setPicked}
        accessibilityLabel={t("chart", { title, selected: readout })}
      />
      <Detail rows={rows} />
    </>
  );
}

function Legend({ series }: Pick<DashboardSectionOf<"columns">, "series">) {
  return (
    <View style={styles.legend}>
      {series.map((name, index) => (
        <View key={name} style={styles.name}>
          <View style={[styles.swatch, { backgroundColor: seriesColor(index) }]} aria-hidden />
          <T variant="caption" color={colors.inkSoft}>
            {name}
          </T>
        </View>
      ))}
    </View>
  );
}

function Detail({ rows }: Pick<DashboardSectionOf<"columns">, "rows">) {
  const t = useTranslations("erp.accueil.dashboard");
  return (
    <ChartDetail show={t("detail")} hide={t("hideDetail")}>
      {() =>
        rows
          .map(({ key, label, title, texts }) => (
            <LeaderRow key={key} label={title.split(" : ")[0] || label} value={texts.join(" · ")} />
          ))
          .reverse()
      }
    </ChartDetail>
  );
}

const styles = StyleSheet.create({
  legend: { flexDirection: "row", flexWrap: "wrap", columnGap: spacing.lg, rowGap: spacing.xs },
  name: { flexDirection: "row", alignItems: "center", gap: 6 },
  swatch: { width: 10, height: 10, borderRadius: 3 },
  readout: { minHeight: 32 },
});
