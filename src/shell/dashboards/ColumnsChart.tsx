import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { DashboardSectionOf } from "@/contract/accueil";
import { Button } from "@/ui/Button";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";
import {
  BAR_GAP,
  barHeight,
  barWidth,
  columnAt,
  isLabelled,
  LABEL_WIDTH,
  labelLeft,
  PLOT_HEIGHT,
  peakOf,
} from "./columns";

type ColumnsChartProps = { section: DashboardSectionOf<"columns"> };

const seriesColor = (index: number) => (index === 1 ? colors.chart2 : colors.primary);

/** Months side by side. A tap on one reads its figures out; all of them are listed on request. */
export function ColumnsChart({ section }: ColumnsChartProps) {
  const t = useTranslations("erp.accueil.dashboard");
  const { title, rows, series } = section;
  const last = rows.length - 1;
  const [picked, setPicked] = useState<number>();
  const [width, setWidth] = useState(0);
  const first = Math.max(
    0,
    rows.findIndex(({ current }) => current),
  );
  const selected = Math.min(picked ?? first, last); // a later answer may have fewer
  const readout = rows[selected]!.title;
  const move = (by: number) => setPicked(Math.max(0, Math.min(last, selected + by)));
  return (
    <>
      {series.length > 1 && <Legend series={series} />}
      <T variant="smallStrong" numberOfLines={2} aria-live="polite" style={styles.readout}>
        {readout}
      </T>
      <View>
        <View
          accessible
          role="slider"
          aria-label={t("chart", { title, selected: readout })}
          accessibilityActions={[{ name: "increment" }, { name: "decrement" }]}
          onAccessibilityAction={({ nativeEvent }) => move(nativeEvent.actionName === "increment" ? 1 : -1)}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          onStartShouldSetResponder={() => true}
          onResponderRelease={({ nativeEvent }) =>
            width > 0 && setPicked(columnAt(nativeEvent.locationX, width, rows.length))
          }
          style={styles.plot}
        >
          <Columns section={section} width={width} selected={selected} />
        </View>
        <View style={styles.axis} aria-hidden>
          {width > 0 &&
            rows.map(
              ({ key, label }, index) =>
                isLabelled(index, rows.length) && (
                  <T
                    key={key}
                    variant="caption"
                    color={index === selected ? colors.foreground : colors.mutedForeground}
                    numberOfLines={1}
                    maxFontSizeMultiplier={1.2}
                    style={[styles.label, { left: labelLeft(index, width, rows.length) }]}
                  >
                    {label}
                  </T>
                ),
            )}
        </View>
      </View>
      <Detail rows={rows} />
    </>
  );
}

function Columns({ section, width, selected }: ColumnsChartProps & { width: number; selected: number }) {
  const { rows, series } = section;
  const peak = peakOf(rows);
  const count = Math.max(1, series.length);
  const bar = barWidth(width / rows.length, count);
  // Touches go to the plot: their place is told from the left of the view that they meet.
  return (
    <View style={styles.columns}>
      {rows.map(({ key, values }, index) => (
        <View key={key} style={[styles.column, index === selected && styles.selected]}>
          {values.slice(0, count).map((value, place) => (
            <View
              key={String(place)}
              style={{
                width: bar,
                height: barHeight(value ?? 0, peak),
                opacity: index === selected ? 1 : 0.55,
                backgroundColor: seriesColor(place),
                borderTopLeftRadius: 3,
                borderTopRightRadius: 3,
              }}
            />
          ))}
        </View>
      ))}
    </View>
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
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Button
        label={t(isOpen ? "hideDetail" : "detail")}
        icon={isOpen ? ChevronUp : ChevronDown}
        variant="ghost"
        size="md"
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.toggle}
      />
      {isOpen &&
        rows
          .map(({ key, label, title, texts }) => (
            <LeaderRow key={key} label={title.split(" : ")[0] || label} value={texts.join(" · ")} />
          ))
          .reverse()}
    </>
  );
}

const styles = StyleSheet.create({
  legend: { flexDirection: "row", flexWrap: "wrap", columnGap: spacing.lg, rowGap: spacing.xs },
  name: { flexDirection: "row", alignItems: "center", gap: 6 },
  swatch: { width: 10, height: 10, borderRadius: 3 },
  readout: { minHeight: 32 },
  plot: {
    height: PLOT_HEIGHT,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.input,
  },
  columns: { flex: 1, flexDirection: "row", pointerEvents: "none" },
  column: { flex: 1, flexDirection: "row", alignItems: "flex-end", justifyContent: "center", gap: BAR_GAP },
  selected: { backgroundColor: colors.background, borderTopLeftRadius: radius.sm, borderTopRightRadius: radius.sm },
  axis: { height: 18, marginTop: spacing.xs },
  label: { position: "absolute", width: LABEL_WIDTH, textAlign: "center" },
  toggle: { alignSelf: "flex-start", marginLeft: -18, marginBottom: -spacing.sm },
});
