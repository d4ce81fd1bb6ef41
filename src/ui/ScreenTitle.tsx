import type { ReactNode } from "react";
import { Platform, StyleSheet, type TextStyle, useWindowDimensions, View } from "react-native";
import { DEV_FONT_SCALE, T, textStyles, useFontScale } from "./T";
import { colors, spacing } from "./theme";

/** Large titles grow less than other texts with the phone's font size. */
export const TITLE_FONT_SCALE = 1.15;

export type ScreenTitleProps = {
  title: string;
  eyebrow?: string;
  lead?: string;
  size?: keyof typeof VARIANTS; // lg
  children?: ReactNode;
};

const VARIANTS = { sm: "title", md: "display", lg: "hero" } as const;
const LETTER = 0.76; // the width of a letter, in font sizes; an m or a w is wider by WIDER
const WIDER = 0.45;
const SIDES = 40; // what a screen leaves free beside its title
const REFRESH = Platform.OS === "web" ? 28 : 0; // the button that a browser has there

const widthOf = (word: string) => word.length * LETTER + (word.match(/[mw]/gi)?.length ?? 0) * WIDER;

/** Down to what the longest word needs: it would break in the middle otherwise. */
function useWholeWords(title: string, { fontSize = 0, lineHeight = 0 }: TextStyle): TextStyle | undefined {
  const scale = Math.min(useFontScale(), TITLE_FONT_SCALE);
  const room = useWindowDimensions().width - SIDES - REFRESH;
  const widest = Math.max(...title.split(/[\s-]+/).map(widthOf));
  const share = room / (widest * fontSize * scale);
  const drawn = DEV_FONT_SCALE > 1 ? scale : 1; // a phone enlarges it by itself
  return share < 1 ? { fontSize: fontSize * share * drawn, lineHeight: lineHeight * share * drawn } : undefined;
}

export function ScreenTitle({ title, eyebrow, lead, size = "lg", children }: ScreenTitleProps) {
  const variant = VARIANTS[size];
  const fitted = useWholeWords(title, textStyles[variant]);
  return (
    <View style={styles.block}>
      {eyebrow && (
        <T variant="overline" color={colors.mutedForeground} style={styles.besideRefresh}>
          {eyebrow}
        </T>
      )}
      <T
        variant={variant}
        role="heading"
        maxFontSizeMultiplier={TITLE_FONT_SCALE}
        style={[fitted, styles.besideRefresh]}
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
  besideRefresh: { paddingRight: REFRESH },
});
