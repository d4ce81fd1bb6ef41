import { memo, type ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import type { Icon } from "./icon";
import { StatusPill } from "./StatusPill";
import { say } from "./say";
import { surface } from "./surface";
import { T, useFontScale, useRoom } from "./T";
import { colors, ICON_STROKE, iconSize, spacing } from "./theme";

const NARROWEST = 300; // points at a plain font size

/** Shortcuts, three in a row; two with large texts. */
export const QuickActions = ({ children }: { children?: ReactNode }) => <View style={styles.grid}>{children}</View>;

export type QuickActionProps = {
  icon: Icon;
  label: string;
  onPress?: () => void;
  primary?: boolean;
  disabled?: boolean;
  status?: string; // why it can't be used now, in a word
  accessibilityHint?: string;
};

export const QuickAction = memo(function QuickAction(props: QuickActionProps) {
  const { icon: Icon, label, onPress, primary, disabled, status, accessibilityHint } = props;
  const scale = useFontScale();
  const isLarge = useRoom() < NARROWEST || scale > 1.15;
  const isExplained = disabled && !!status;
  const [iconColor, ink] = primary
    ? [colors.primaryForeground, colors.primaryForeground]
    : isExplained
      ? [colors.mutedForeground, colors.inkSoft]
      : [colors.primary, colors.foreground];
  return (
    <Pressable
      role="button"
      aria-label={say(label, status)}
      accessibilityHint={accessibilityHint}
      aria-disabled={!!disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        isLarge && styles.half,
        primary && styles.primary,
        pressed && (primary ? styles.primaryPressed : styles.pressed),
        disabled && !status && styles.off,
      ]}
    >
      <Icon size={iconSize.lg} strokeWidth={ICON_STROKE} color={iconColor} aria-hidden />
      <T variant="captionStrong" color={ink} numberOfLines={2} style={styles.label}>
        {label}
      </T>
      {status && <StatusPill label={status} size="sm" dot={false} style={styles.status} />}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  tile: {
    ...surface,
    flexGrow: 1,
    flexBasis: "30%",
    minHeight: 80,
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.xs,
  },
  half: { flexBasis: "45%" },
  pressed: { backgroundColor: colors.muted },
  primary: { borderColor: colors.primary, backgroundColor: colors.primary },
  primaryPressed: { borderColor: colors.primaryDark, backgroundColor: colors.primaryDark },
  off: { opacity: 0.5 },
  label: { textAlign: "center" },
  status: { alignSelf: "center" },
});
