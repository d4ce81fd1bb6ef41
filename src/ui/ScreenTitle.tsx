import type { ReactNode } from "react";
import { Platform, StyleSheet, View } from "react-native";
import { T } from "./T";
import { colors, spacing } from "./theme";

/** Large titles grow less than other texts with the phone's font size. */
export const TITLE_FONT_SCALE = 1.15;

export type ScreenTitleProps = {
  title: string;
  eyebrow?: string;
  lead?: string;
  size?: "md" | "lg";
  children?: ReactNode;
};

export function ScreenTitle({ title, eyebrow, lead, size = "lg", children }: ScreenTitleProps) {
  return (
    <View style={styles.block}>
      {eyebrow && (
        <T variant="overline" color={colors.mutedForeground}>
          {eyebrow}
        </T>
      )}
      <T
        variant={size === "lg" ? "hero" : "display"}
        role="heading"
        maxFontSizeMultiplier={TITLE_FONT_SCALE}
        style={Platform.OS === "web" && styles.besideRefresh}
      >
        {title}
      </T>
      {lead && <T color={colors.inkSoft}>{lead}</T>}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.xs, paddingHorizontal: spacing.xs },
  besideRefresh: { paddingRight: 28 }, // the button that a browser has there
});
