import type { ReactNode } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from "react-native";
import { surface } from "./surface";
import { colors, spacing } from "./theme";

type CardProps = Omit<ViewProps, "style"> & {
  onPress?: () => void;
  padding?: "md" | "lg" | "none";
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

export function Card({ onPress, padding = "md", style, ...rest }: CardProps) {
  if (!onPress) return <View {...rest} style={[styles.card, styles[padding], style]} />;
  return (
    <Pressable
      role="button"
      {...rest}
      onPress={onPress}
      style={({ pressed }) => [styles.card, styles[padding], pressed && styles.pressed, style]}
    />
  );
}

const styles = StyleSheet.create({
  card: surface,
  md: { padding: spacing.lg, gap: spacing.md },
  lg: { padding: spacing.xl, gap: spacing.lg },
  none: {},
  pressed: { backgroundColor: colors.muted },
});
