import { memo } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import type { Icon } from "@/ui/icon";
import { StatusPill } from "@/ui/StatusPill";
import { asOne, say } from "@/ui/say";
import { FIT_LINE, T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius } from "@/ui/theme";

type AppTileProps = {
  icon: Icon;
  label: string;
  status?: string;
  hint?: string;
  disabled?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
};

export const AppTile = memo(function AppTile(props: AppTileProps) {
  const { icon: Icon, label, status, hint, disabled, onPress, style } = props;
  const isQuiet = disabled || !onPress;
  const content = (
    <>
      <View style={[styles.square, isQuiet && styles.quiet]} aria-hidden>
        <Icon size={iconSize.lg} strokeWidth={ICON_STROKE} color={isQuiet ? colors.mutedForeground : colors.primary} />
      </View>
      <View style={styles.label}>
        <T
          variant="numSmall"
          color={isQuiet ? colors.inkSoft : colors.foreground}
          numberOfLines={2}
          {...(!label.includes(" ") && FIT_LINE)}
          style={styles.name}
        >
          {label}
        </T>
      </View>
      {status && <StatusPill label={status} size="sm" dot={false} style={styles.status} />}
    </>
  );
  if (!onPress)
    return (
      <View {...asOne(say(label, status, hint))} style={[styles.tile, style]}>
        {content}
      </View>
    );
  return (
    <Pressable
      role="button"
      aria-label={say(label, status)}
      accessibilityHint={hint}
      aria-disabled={!!disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.tile, pressed && styles.pressed, style]}
    >
      {content}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  tile: { minHeight: 96, alignItems: "center", gap: 6, paddingVertical: 8, borderRadius: radius.xl },
  pressed: { backgroundColor: colors.muted },
  square: {
    width: 48,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.xl,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.border,
  },
  quiet: { backgroundColor: colors.muted },
  label: { alignSelf: "stretch", marginHorizontal: -7 }, // over the gaps: "Manufacturing" stays whole on a narrow phone
  name: { textAlign: "center", letterSpacing: -0.2 },
  status: { alignSelf: "center" },
});
