/*
 * Draws one pressable line of the menu, with an optional icon in front and a mark at the end.
 * Whether it is active decides the mark, the text's weight and the colours together; what a press
 * does is up to the caller.
 */
import Check from "lucide-react-native/icons/check";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet } from "react-native";
import type { Icon } from "@/ui/icon";
import { T } from "@/ui/T";
import { colors, HIT, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

type MenuRowProps = { label: string; icon?: Icon; isActive?: boolean; onPress: () => void };

export function MenuRow({ label, icon: Icon, isActive = false, onPress }: MenuRowProps) {
  // The icons are hidden from screen readers, which learn the state from aria-selected instead.
  const Mark = isActive ? Check : ChevronRight;
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-selected={isActive}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed, isActive && styles.active]}
    >
      {Icon && <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />}
      <T
        variant={isActive ? "bodyStrong" : "bodyMedium"}
        color={isActive ? colors.secondaryForeground : undefined}
        numberOfLines={2}
        style={styles.label}
      >
        {label}
      </T>
      <Mark
        size={iconSize.md - 2}
        strokeWidth={ICON_STROKE}
        color={isActive ? colors.secondaryForeground : colors.mutedForeground}
        aria-hidden
      />
    </Pressable>
  );
}

/**
 * In the style list above, active comes after pressed, so an active row keeps its own background
 * while a finger is on it.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: HIT,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.lg,
    borderCurve: "continuous",
  },
  pressed: { backgroundColor: colors.muted },
  active: { backgroundColor: colors.secondary },
  label: { flex: 1 },
});
