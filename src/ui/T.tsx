import { Platform, StyleSheet, Text, type TextProps, type TextStyle, useWindowDimensions } from "react-native";
import { bound } from "./bound";
import { colors, fonts } from "./theme";

/** The phone's font size enlarges a text up to this factor. */
export const MAX_FONT_SCALE = 1.6;
/** Above 1: shows every text as on a phone set to that font scale. For trials only. */
export const DEV_FONT_SCALE = Number(process.env.EXPO_PUBLIC_FONT_SCALE ?? 1);
/** For the style of text inputs, whose frame shows the focus: a browser draws an outline of its own inside of it. */
export const NO_WEB_OUTLINE: TextStyle = Platform.OS === "web" ? ({ outlineStyle: "none" } as object) : {};

/**
 * An amount on one line, drawn smaller where it is too long. A browser can't do that: there the amount breaks, as cut
 * short it would read as another.
 */
export const FIT_LINE: TextProps = Platform.OS === "web" ? {} : { numberOfLines: 1, adjustsFontSizeToFit: true };

const figures = { fontVariant: ["tabular-nums"] } satisfies TextStyle;
const face = (fontFamily: string, fontSize: number, lineHeight: number, more?: TextStyle): TextStyle => ({
  fontFamily,
  fontSize,
  lineHeight,
  ...more,
});

export const textStyles = {
  display: face(fonts.display, 28, 33, { letterSpacing: -0.8 }),
  title: face(fonts.display, 20, 25, { letterSpacing: -0.4 }),
  heading: face(fonts.bodySemibold, 17, 23),
  body: face(fonts.body, 16, 23),
  bodyStrong: face(fonts.bodySemibold, 16, 22),
  bodyMedium: face(fonts.bodyMedium, 16, 22),
  small: face(fonts.body, 14, 19),
  smallStrong: face(fonts.bodySemibold, 14, 19),
  label: face(fonts.bodyMedium, 14, 19),
  caption: face(fonts.body, 13, 18),
  captionStrong: face(fonts.bodySemibold, 13, 18),
  eyebrow: face(fonts.mono, 12, 16, { letterSpacing: 1, textTransform: "uppercase" }),
  overline: face(fonts.bodySemibold, 12, 16, { letterSpacing: 0.6, textTransform: "uppercase" }),
  mono: face(fonts.mono, 14, 19),
  monoSmall: face(fonts.mono, 12, 16),
  monoLarge: face(fonts.mono, 16, 22),
  num: face(fonts.bodyMedium, 14, 19, figures),
  numSmall: face(fonts.body, 12, 16, figures),
  numLarge: face(fonts.bodyMedium, 16, 22, figures),
  figure: face(fonts.bodySemibold, 18, 24, figures),
  kpi: face(fonts.display, 24, 30, { letterSpacing: -0.6, ...figures }),
  total: face(fonts.display, 30, 36, { letterSpacing: -1, ...figures }),
  hero: face(fonts.display, 30, 36, { letterSpacing: -0.9 }),
  brand: face(fonts.display, 15, 20, { letterSpacing: -0.2 }),
} satisfies Record<string, TextStyle>;
export type TextVariant = keyof typeof textStyles;
export const textVariants = Object.keys(textStyles) as TextVariant[];

/** One style for each value, for the life of the app: long lists draw thousands of texts. */
function kept<Key>(make: (key: Key) => TextStyle) {
  const held = new Map<Key, TextStyle>();
  return (key: Key) => {
    const style = held.get(key) ?? make(key);
    held.set(key, style);
    return style;
  };
}
const styleOf = kept((variant: TextVariant) => StyleSheet.create({ text: textStyles[variant] }).text);
const inColor = kept((color: string) => ({ color }));
const enlarged = kept((name: `${TextVariant} ${number}`) => {
  const [variant, factor] = name.split(" ") as [TextVariant, string];
  const { fontSize, lineHeight } = textStyles[variant] as { fontSize: number; lineHeight: number };
  return { fontSize: fontSize * Number(factor), lineHeight: lineHeight * Number(factor) };
});

export type TProps = TextProps & { variant?: TextVariant; color?: string };

/** Every text of the app, except what is typed. */
export function T({
  variant = "body",
  color = colors.foreground,
  maxFontSizeMultiplier = MAX_FONT_SCALE,
  style,
  children,
  ...rest
}: TProps) {
  const live = rest["aria-live"] ?? (rest.role === "alert" ? "assertive" : undefined);
  const factor = DEV_FONT_SCALE > 1 ? Math.min(DEV_FONT_SCALE, maxFontSizeMultiplier || MAX_FONT_SCALE) : 1;
  return (
    <Text
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      accessibilityLiveRegion={live === "off" ? "none" : live} // a phone's text knows neither aria-live nor alerts
      {...rest}
      style={[styleOf(variant), factor > 1 && enlarged(`${variant} ${factor}`), inColor(color), style]}
    >
      {bound(children)}
    </Text>
  );
}

/** How much larger than designed the texts are drawn: layouts that would break rearrange themselves. */
export function useFontScale(): number {
  const { fontScale } = useWindowDimensions();
  return DEV_FONT_SCALE > 1 ? DEV_FONT_SCALE : Math.min(fontScale || 1, MAX_FONT_SCALE);
}

/** The screen's width as its texts feel it: large ones make it narrower. */
export const useRoom = (): number => useWindowDimensions().width / useFontScale();

/** The font size of a text input, which is no `T`. */
export const scaled = (fontSize: number): number => fontSize * DEV_FONT_SCALE;
