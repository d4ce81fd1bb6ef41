import type { ReactNode } from "react";
import {
  ActivityIndicator,
  type GestureResponderEvent,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from "react-native";
import type { Icon } from "./icon";
import { onFirstTap, placeChanged } from "./secondTap";
import { T } from "./T";
import { colors, HIT, ICON_STROKE, iconSize, radius, spacing } from "./theme";
import { useLeaving } from "./useLeaving";

type Look = { rest: string; pressed: string; ink: string; border: string; icon?: string };

export const buttonLooks = {
  primary: { rest: colors.primary, pressed: colors.primaryDark, ink: colors.primaryForeground, border: colors.primary },
  secondary: {
    rest: colors.secondary,
    pressed: colors.primaryPale,
    ink: colors.secondaryForeground,
    border: colors.secondary,
  },
  outline: { rest: colors.card, pressed: colors.secondary, ink: colors.primary, border: colors.primary },
  neutral: {
    rest: colors.card,
    pressed: colors.muted,
    ink: colors.foreground,
    border: colors.border,
    icon: colors.primary,
  },
  danger: { rest: colors.danger, pressed: colors.crimsonInk, ink: colors.primaryForeground, border: colors.danger },
  light: { rest: colors.card, pressed: colors.primaryPale, ink: colors.primary, border: colors.card },
  onDark: {
    rest: "transparent",
    pressed: colors.pressedOnDark,
    ink: colors.primaryForeground,
    border: colors.primaryPale,
  },
  ghost: { rest: "transparent", pressed: colors.secondary, ink: colors.primary, border: "transparent" },
  ghostDanger: { rest: "transparent", pressed: colors.dangerSoft, ink: colors.danger, border: "transparent" },
  ghostOnDark: { rest: "transparent", pressed: colors.pressedOnDark, ink: colors.primaryLight, border: "transparent" },
} satisfies Record<string, Look>;
export type ButtonVariant = keyof typeof buttonLooks;

/** At rest and pressed. A border of the resting colour follows the pressed one; any other stays. */
export const surfacesOf = <Variant extends string>(looks: Record<Variant, Look>) =>
  Object.fromEntries(
    Object.entries<Look>(looks).map(([variant, { rest, pressed, border }]) => [
      variant,
      {
        rest: { backgroundColor: rest, borderColor: border },
        pressed: { backgroundColor: pressed, borderColor: border === rest ? pressed : border },
      },
    ]),
  ) as Record<Variant, { rest: ViewStyle; pressed: ViewStyle }>;
const surfaces = surfacesOf(buttonLooks);

export type ButtonProps = Omit<PressableProps, "style" | "children"> & {
  label: string;
  variant?: ButtonVariant;
  size?: "xl" | "lg" | "md";
  icon?: Icon;
  loading?: boolean;
  style?: StyleProp<ViewStyle>;
};

export function Button({
  label,
  variant = "primary",
  size = "lg",
  icon: Icon,
  loading = false,
  disabled,
  accessibilityLabel = label,
  onPress,
  style,
  ...rest
}: ButtonProps) {
  const notePress = useLeaving(label, placeChanged); // another button may take its place
  const press = onFirstTap((event: GestureResponderEvent) => {
    notePress();
    onPress?.(event);
  });
  const look: Look = buttonLooks[variant];
  const isOff = disabled || loading;
  const leading: ReactNode = loading ? (
    <ActivityIndicator size="small" color={look.ink} aria-hidden />
  ) : (
    Icon && (
      <Icon
        size={iconSize.md}
        strokeWidth={ICON_STROKE}
        color={look.icon ?? look.ink}
        style={styles.icon}
        aria-hidden
      />
    )
  );
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      aria-disabled={!!isOff}
      aria-busy={loading}
      disabled={isOff}
      onPress={press}
      {...rest}
      style={({ pressed }) => [
        styles.frame,
        styles[size] ?? styles.md,
        pressed ? surfaces[variant].pressed : surfaces[variant].rest,
        isOff && styles.off,
        style,
      ]}
    >
      {leading}
      <T variant="bodyStrong" color={look.ink} numberOfLines={2} style={styles.label}>
        {label}
      </T>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  frame: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: spacing.sm,
    paddingHorizontal: 18,
    paddingVertical: 10,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    borderWidth: 1,
  },
  xl: { minHeight: 56 },
  lg: { minHeight: 52 },
  md: { minHeight: HIT },
  off: { opacity: 0.5 },
  icon: { flexShrink: 0 },
  label: { textAlign: "center", flexShrink: 1 },
});
