import { memo } from "react";
import { Pressable, type PressableProps, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { surfacesOf } from "./Button";
import { shortCount } from "./CountBadge";
import type { Icon } from "./icon";
import { say } from "./say";
import { T } from "./T";
import { colors, HIT, ICON_STROKE, iconSize, radius } from "./theme";

const looks = {
  outline: { rest: colors.card, pressed: colors.muted, ink: colors.foreground, border: colors.border },
  ghost: { rest: "transparent", pressed: colors.muted, ink: colors.foreground, border: "transparent" },
  filled: { rest: colors.primary, pressed: colors.primaryDark, ink: colors.primaryForeground, border: colors.primary },
  tinted: { rest: colors.secondary, pressed: colors.primaryPale, ink: colors.primary, border: colors.secondary },
  onDark: {
    rest: "transparent",
    pressed: colors.pressedOnDark,
    ink: colors.primaryForeground,
    border: colors.primaryPale,
  },
} as const;
const surfaces = surfacesOf(looks);

export type IconButtonProps = Omit<PressableProps, "style" | "children"> & {
  icon: Icon;
  label: string; // said, not shown
  variant?: keyof typeof looks;
  badge?: number | true; // true: a dot
  selected?: boolean;
  color?: string;
  style?: StyleProp<ViewStyle>;
};

export const IconButton = memo(function IconButton(props: IconButtonProps) {
  const { icon: Icon, label, variant = "outline", badge, selected, color, style, ...rest } = props;
  const count = typeof badge === "number" ? Math.max(badge, 0) : 0;
  return (
    <Pressable
      role="button"
      aria-label={say(label, count > 0 && count)}
      aria-disabled={!!rest.disabled}
      aria-selected={selected}
      {...rest}
      style={({ pressed }) => [
        styles.frame,
        pressed ? surfaces[variant].pressed : surfaces[variant].rest,
        rest.disabled && styles.off,
        style,
      ]}
    >
      <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={color ?? looks[variant].ink} aria-hidden />
      {badge === true && <View style={styles.dot} aria-hidden />}
      {count > 0 && <Count count={count} />}
    </Pressable>
  );
});

function Count({ count }: { count: number }) {
  return (
    <View style={styles.count} aria-hidden>
      <T variant="numSmall" color={colors.primaryForeground} maxFontSizeMultiplier={1.2} style={styles.digits}>
        {shortCount(count)}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    width: HIT,
    height: HIT,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.xl,
    borderCurve: "continuous",
    borderWidth: 1,
  },
  off: { opacity: 0.5 },
  dot: {
    position: "absolute",
    top: 6,
    right: 6,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: colors.card,
    backgroundColor: colors.crimson,
  },
  count: {
    position: "absolute",
    top: 2,
    right: 0,
    minWidth: 20,
    height: 20,
    paddingHorizontal: 5,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    borderWidth: 2,
    borderColor: colors.card,
    backgroundColor: colors.crimson,
  },
  digits: { fontSize: 12, lineHeight: 14 },
});
