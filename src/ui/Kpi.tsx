import ArrowDownRight from "lucide-react-native/icons/arrow-down-right";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import ArrowUpRight from "lucide-react-native/icons/arrow-up-right";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import type { Money } from "@/contract/fields";
import { useTileStyle } from "./KpiGrid";
import { StatusPill } from "./StatusPill";
import { asOne, say } from "./say";
import { FIT_LINE, T } from "./T";
import { colors, ICON_STROKE, type Tone } from "./theme";
import { useMoneyFormat } from "./useMoneyFormat";

const arrows = { up: ArrowUpRight, down: ArrowDownRight, flat: ArrowRight } as const;

export type KpiProps = {
  label: string;
  value?: string;
  money?: Money; // in place of the value
  unit?: string;
  caption?: string;
  trend?: keyof typeof arrows;
  trendLabel?: string;
  good?: boolean; // is the trend welcome? Absent: neither
  pill?: string;
  pillTone?: Tone;
  onPress?: () => void;
};

/** One figure, in a KpiGrid. */
export const Kpi = memo(function Kpi(props: KpiProps) {
  const { label, value, money, unit, caption, trend, trendLabel, good, pill, pillTone = "attention", onPress } = props;
  const { format, cdf } = useMoneyFormat();
  const tile = useTileStyle();
  const figure = money ? format(money.amount, money.currency) : (value ?? "—");
  const francs = cdf(money);
  const spoken = say(label, unit ? `${figure} ${unit}` : figure, francs, caption, trend && trendLabel, pill);
  const Arrow = trend && trendLabel ? arrows[trend] : undefined;
  const trendColor =
    good === undefined || trend === "flat" ? colors.inkSoft : good ? colors.success : colors.crimsonInk;
  const muted = { color: colors.mutedForeground, numberOfLines: 2 };
  const content = (
    <>
      <T variant="caption" {...muted}>
        {label}
      </T>
      <T variant="figure" {...FIT_LINE} minimumFontScale={0.7} style={styles.figure}>
        {figure}
      </T>
      {unit && <T variant="small">{unit}</T>}
      {francs && (
        <T variant="numSmall" {...muted}>
          {francs}
        </T>
      )}
      {caption && (
        <T variant="caption" {...muted}>
          {caption}
        </T>
      )}
      {Arrow && (
        <View style={styles.trend}>
          <Arrow size={14} strokeWidth={ICON_STROKE + 0.25} color={trendColor} aria-hidden />
          <T variant="captionStrong" color={trendColor} numberOfLines={1} style={styles.trendLabel}>
            {trendLabel}
          </T>
        </View>
      )}
      {pill && <StatusPill label={pill} tone={pillTone} size="sm" dot={false} style={styles.pill} />}
    </>
  );
  if (!onPress)
    return (
      <View {...asOne(spoken)} style={[tile, styles.content]}>
        {content}
      </View>
    );
  return (
    <Pressable
      role="button"
      aria-label={spoken}
      onPress={onPress}
      style={({ pressed }) => [tile, styles.content, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  content: { gap: 2 },
  pressed: { backgroundColor: colors.muted },
  figure: { marginTop: 4 },
  trend: { flexDirection: "row", alignItems: "center", gap: 4, marginTop: 2 },
  trendLabel: { flexShrink: 1 },
  pill: { marginTop: 4, paddingHorizontal: 5 }, // "À réapprovisionner" just fits on the narrowest phones
});
