import Check from "lucide-react-native/icons/check";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import type { Icon } from "@/ui/icon";
import { useIsStacked } from "@/ui/ListRow";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { onFirstTap } from "@/ui/secondTap";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing, type Tone } from "@/ui/theme";

export type ChoiceState = {
  checked: boolean;
  locked?: boolean; // on, and not the person's to change
  disabled?: boolean;
  pill?: string;
  pillTone?: Tone;
  detail?: string;
};
type ChoiceRowProps<Value extends string> = ChoiceState & {
  value: Value;
  kind: "radio" | "checkbox";
  icon?: Icon;
  title: string;
  subtitle?: string;
  price?: string;
  priceCaption?: string;
  onToggle: (value: Value) => void;
};

/** One of several things to choose from, with what it costs. */
export const ChoiceRow = memo(function ChoiceRow<Value extends string>(props: ChoiceRowProps<Value>) {
  const { value, kind, icon: Icon, title, subtitle, detail, price, priceCaption, checked, locked, disabled } = props;
  const { pill, pillTone, onToggle } = props;
  const isStacked = useIsStacked();
  const cost = price && (
    <View style={isStacked ? styles.costBelow : styles.cost}>
      <T variant="num" color={disabled ? colors.mutedForeground : undefined}>
        {price}
      </T>
      {priceCaption && (
        <T variant="caption" color={colors.mutedForeground}>
          {priceCaption}
        </T>
      )}
    </View>
  );
  return (
    <Pressable
      role={kind}
      aria-checked={checked}
      aria-disabled={!!(disabled || locked)}
      aria-label={say(title, subtitle, pill, price, priceCaption)}
      accessibilityHint={detail}
      disabled={disabled || locked}
      onPress={onFirstTap(() => onToggle(value))}
      style={({ pressed }) => [styles.row, pressed && styles.pressed, disabled && styles.off]}
    >
      {Icon && (
        <View style={[styles.icon, checked && !locked && styles.iconOn]}>
          <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        </View>
      )}
      <View style={styles.texts}>
        <T variant="smallStrong">{title}</T>
        {subtitle && (
          <T variant="caption" color={colors.mutedForeground}>
            {subtitle}
          </T>
        )}
        {detail && (
          <T variant="caption" color={colors.inkSoft}>
            {detail}
          </T>
        )}
        {pill && <StatusPill label={pill} tone={pillTone} size="sm" dot={false} style={styles.pill} />}
        {isStacked && cost}
      </View>
      {!isStacked && cost}
      <Mark isRound={kind === "radio"} checked={checked} locked={!!locked} />
    </Pressable>
  );
}) as <Value extends string>(props: ChoiceRowProps<Value>) => React.ReactNode;

/** What is forced reads differently from what the person chose. */
function Mark({ isRound, checked, locked }: { isRound: boolean; checked: boolean; locked: boolean }) {
  const look = checked && (locked ? styles.forced : styles.on);
  return (
    <View style={[styles.mark, isRound && styles.round, look]} aria-hidden>
      {checked && isRound && !locked && <View style={styles.dot} />}
      {checked && !(isRound && !locked) && (
        <Check size={16} strokeWidth={3} color={locked ? colors.primary : colors.primaryForeground} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
  pressed: { backgroundColor: colors.muted },
  off: { opacity: 0.55 },
  icon: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  iconOn: { backgroundColor: colors.primaryPale },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  pill: { marginTop: 2 },
  cost: { alignItems: "flex-end" },
  costBelow: { flexDirection: "row", flexWrap: "wrap", alignItems: "baseline", gap: spacing.xs },
  mark: {
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 7,
    borderCurve: "continuous",
    borderWidth: 1.5,
    borderColor: colors.input,
    backgroundColor: colors.card,
  },
  round: { borderRadius: 12 },
  on: { borderColor: colors.primary, backgroundColor: colors.primary },
  forced: { borderColor: colors.primaryPale, backgroundColor: colors.tile },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: colors.primaryForeground },
});
