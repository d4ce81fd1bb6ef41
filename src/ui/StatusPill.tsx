import { memo } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import type { Icon } from "./icon";
import { T } from "./T";
import { ICON_STROKE, radius, type Tone, tones } from "./theme";

export type StatusPillProps = {
  label: string;
  tone?: Tone;
  icon?: Icon;
  dot?: boolean;
  size?: "md" | "sm";
  style?: StyleProp<ViewStyle>;
};

/** The state of a thing, in a word. Nothing without one: a newer platform may have states that this build doesn't know. */
export const StatusPill = memo(function StatusPill(props: StatusPillProps) {
  const { label, tone = "neutral", icon: Icon, dot = true, size = "md", style } = props;
  const { fg } = tones[tone];
  if (!label) return null;
  return (
    <View style={[styles.pill, styles[size], fills[tone], style]}>
      {Icon ? (
        <Icon size={14} strokeWidth={ICON_STROKE + 0.25} color={fg} aria-hidden />
      ) : (
        dot && <View style={[styles.dot, dots[tone]]} />
      )}
      <T
        variant={size === "md" ? "smallStrong" : "captionStrong"}
        color={fg}
        numberOfLines={2} // "En retard de 10…" would be wrong, not short
        maxFontSizeMultiplier={1.4}
        style={styles.label}
      >
        {label}
      </T>
    </View>
  );
});

/** One style for each tone, made once. */
const inTones = (part: "bg" | "dot") =>
  StyleSheet.create(
    Object.fromEntries(Object.entries(tones).map(([tone, look]) => [tone, { backgroundColor: look[part] }])) as Record<
      Tone,
      ViewStyle
    >,
  );
const fills = inTones("bg");
const dots = inTones("dot");

const styles = StyleSheet.create({
  pill: {
    flexDirection: "row",
    alignItems: "center",
    alignSelf: "flex-start",
    maxWidth: "100%",
    borderRadius: radius.pill,
  },
  md: { minHeight: 26, paddingHorizontal: 10, gap: 6 },
  sm: { minHeight: 22, paddingHorizontal: 8, gap: 5 },
  dot: { width: 7, height: 7, borderRadius: radius.pill },
  label: { flexShrink: 1 },
});
