/*
 * Draws rows as horizontal bars in one card. RankedBars finds the largest size once, fillOf turns
 * each row into a width against it, and RankedBar draws the result with the colour of its tone.
 */
import { StyleSheet, View } from "react-native";
import type { DashboardSectionOf } from "@/contract/accueil";
import { Card } from "@/ui/Card";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";
import { lookOf } from "./rowTones";

type Row = DashboardSectionOf<"bars">["rows"][number];

/** How much of its track a bar fills, in per cent. The least one can still be seen. */
export function fillOf({ pct, value }: Pick<Row, "pct" | "value">, largest: number): number {
  // A `pct` given with the row wins, even 0. Otherwise sizes are compared without their sign: -100
  // against 100 fills 100.
  const share = pct ?? (largest > 0 ? (Math.abs(value) / largest) * 100 : 0);
  // 0.5 is raised to 2 and 140 cut to 100; zero or less leaves the track empty.
  return share > 0 ? Math.max(2, Math.min(100, share)) : 0;
}

export function RankedBars({ section: { rows } }: { section: DashboardSectionOf<"bars"> }) {
  // The leading 0 keeps an empty list from giving -Infinity.
  const largest = Math.max(0, ...rows.map(({ value }) => Math.abs(value)));
  return (
    <Card>
      {rows.map((row) => (
        <RankedBar key={row.key} row={row} fill={fillOf(row, largest)} />
      ))}
    </Card>
  );
}

function RankedBar({ row: { name, text, sub, tone }, fill }: { row: Row; fill: number }) {
  return (
    <View {...asOne(say(name, text, sub))} style={styles.row}>
      <View style={styles.head}>
        <T variant="small" numberOfLines={2} style={styles.name}>
          {name}
        </T>
        <T variant="figure">{text}</T>
      </View>
      <View style={styles.track}>
        <View style={[styles.fill, { width: `${fill}%`, backgroundColor: lookOf(tone).bar }]} />
      </View>
      {sub && (
        <T variant="caption" color={colors.mutedForeground}>
          {sub}
        </T>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: 6 },
  head: { flexDirection: "row", alignItems: "flex-end", gap: spacing.md },
  name: { flex: 1 },
  track: { height: 8, borderRadius: radius.pill, backgroundColor: colors.muted, overflow: "hidden" },
  fill: { height: 8, borderRadius: radius.pill },
});
