import type { ReactNode, Ref } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { TITLE_FONT_SCALE } from "./ScreenTitle";
import { say } from "./say";
import { onFirstTap } from "./secondTap";
import { T } from "./T";
import { colors, radius } from "./theme";

export type TabItemProps = {
  label: string;
  focused: boolean;
  badge?: string;
  accessibilityLabel?: string;
  icon: ReactNode;
  role?: "tab" | "button";
  onPress: () => void;
  onLongPress?: () => void;
  ref?: Ref<View>;
};

export function TabItem({
  label,
  focused,
  badge,
  accessibilityLabel,
  icon,
  role = "tab",
  onPress,
  onLongPress,
  ref,
}: TabItemProps) {
  return (
    <Pressable
      ref={ref}
      role={role}
      aria-label={accessibilityLabel ?? say(label, badge)}
      {...(role === "tab" ? { "aria-selected": focused } : { "aria-expanded": focused })}
      onPress={onFirstTap(onPress)}
      onLongPress={onLongPress}
      style={styles.item}
    >
      {({ pressed }) => (
        <>
          <View style={[styles.pill, pressed && styles.pressed, focused && styles.focused]}>
            {icon}
            {badge !== undefined && (
              <View style={styles.badge} aria-hidden>
                <T variant="numSmall" color={colors.primaryForeground} maxFontSizeMultiplier={1.2} style={styles.count}>
                  {badge}
                </T>
              </View>
            )}
          </View>
          <T
            variant={focused ? "captionStrong" : "caption"}
            color={focused ? colors.primary : colors.mutedForeground}
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.85}
            maxFontSizeMultiplier={TITLE_FONT_SCALE}
            style={styles.label}
          >
            {label}
          </T>
        </>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  item: { flex: 1, minWidth: 0, minHeight: 56, alignItems: "center", justifyContent: "center", gap: 4 },
  pill: { width: 56, height: 32, alignItems: "center", justifyContent: "center", borderRadius: radius.pill },
  pressed: { backgroundColor: colors.muted },
  focused: { backgroundColor: colors.secondary },
  badge: {
    position: "absolute",
    top: -4,
    left: 32,
    minWidth: 20,
    minHeight: 20,
    paddingHorizontal: 3,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.pill,
    borderWidth: 2,
    borderColor: colors.card,
    backgroundColor: colors.crimson,
  },
  count: { fontSize: 12, lineHeight: 14 },
  label: { fontSize: 12, lineHeight: 16, textAlign: "center" },
});
