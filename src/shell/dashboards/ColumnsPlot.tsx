import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";
import { BAR_GAP, barHeight, barWidth, columnAt, LABEL_WIDTH, labelLeft, PLOT_HEIGHT, peakOf } from "./columns";

type Column = {
  key: string;
  values: (number | null)[]; // one for each series
  label?: string | false; // under the column
};
type ColumnsPlotProps = {
  columns: Column[];
  series?: number;
  selected: number;
  onSelect(index: number): void;
  accessibilityLabel: string; // says the selected column too
};

export const seriesColor = (index: number) => (index === 1 ? colors.chart2 : colors.primary);

/** Columns side by side, one of them selected by a tap anywhere over it. */
export function ColumnsPlot({ columns, series = 1, selected, onSelect, accessibilityLabel }: ColumnsPlotProps) {
  const [width, setWidth] = useState(0);
  const count = columns.length;
  const move = (by: number) => onSelect(Math.max(0, Math.min(count - 1, selected + by)));
  return (
    <View>
      <View
        accessible
        role="slider"
        aria-label={accessibilityLabel}
        accessibilityActions={[{ name: "increment" }, { name: "decrement" }]}
        onAccessibilityAction={({ nativeEvent }) => move(nativeEvent.actionName === "increment" ? 1 : -1)}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        onStartShouldSetResponder={() => true}
        onResponderRelease={({ nativeEvent }) => width > 0 && onSelect(columnAt(nativeEvent.locationX, width, count))}
        style={styles.plot}
      >
        <Bars columns={columns} series={Math.max(1, series)} selected={selected} width={width} />
      </View>
      <View style={styles.axis} aria-hidden>
        {width > 0 &&
          columns.map(
            ({ key, label }, index) =>
              label && (
                <T
                  key={key}
                  variant="caption"
                  color={index === selected ? colors.foreground : colors.mutedForeground}
                  numberOfLines={1}
                  maxFontSizeMultiplier={1.2}
                  style={[styles.label, { left: labelLeft(index, width, count) }]}
                >
                  {label}
                </T>
              ),
          )}
      </View>
    </View>
  );
}

type BarsProps = Required<Pick<ColumnsPlotProps, "columns" | "series" | "selected">> & { width: number };

function Bars({ columns, series, selected, width }: BarsProps) {
  const peak = peakOf(columns);
  const bar = barWidth(width / columns.length, series);
  // Touches go to the plot: their place is told from the left of the view that they meet.
  return (
    <View style={styles.columns}>
      {columns.map(({ key, values }, index) => (
        <View key={key} style={[styles.column, index === selected && styles.selected]}>
          {values.slice(0, series).map((value, place) => (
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

const styles = StyleSheet.create({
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
});
