import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import type { Icon } from "./icon";
import { TITLE_FONT_SCALE } from "./ScreenTitle";
import { surface } from "./surface";
import { T } from "./T";
import { colors, ICON_STROKE, radius, spacing } from "./theme";

const discs = {
  brand: { ink: colors.primary, bg: colors.secondary },
  quiet: { ink: colors.inkSoft, bg: colors.muted },
  danger: { ink: colors.danger, bg: colors.dangerSoft },
} as const;

type StateBoxProps = {
  icon?: Icon;
  look?: keyof typeof discs;
  title: string;
  body?: string;
  isAlert?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** The box that says why there is nothing to see. */
export function StateBox({ icon: Icon, look = "brand", title, body, isAlert, style, children }: StateBoxProps) {
  const { ink, bg } = discs[look];
  return (
    <View style={[styles.box, !isAlert && styles.dashed, style]} role={isAlert ? "alert" : undefined}>
      {Icon && (
        <View style={[styles.disc, { backgroundColor: bg }]} aria-hidden>
          <Icon size={26} strokeWidth={ICON_STROKE} color={ink} />
        </View>
      )}
      <View style={styles.texts}>
        <T variant="title" role="heading" aria-level={2} maxFontSizeMultiplier={TITLE_FONT_SCALE} style={styles.text}>
          {title}
        </T>
        {body && (
          <T color={colors.inkSoft} style={styles.text}>
            {body}
          </T>
        )}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    ...surface,
    borderRadius: radius.xxl,
    alignItems: "center",
    gap: spacing.lg,
    paddingHorizontal: spacing.xl,
    paddingVertical: spacing.xxl,
  },
  dashed: { borderStyle: "dashed", borderColor: colors.input },
  disc: { width: 56, height: 56, borderRadius: 28, alignItems: "center", justifyContent: "center" },
  texts: { gap: 6, alignSelf: "stretch" },
  text: { textAlign: "center" },
});
