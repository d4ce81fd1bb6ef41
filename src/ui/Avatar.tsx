import type { ImageSource } from "expo-image";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { initials } from "./initials";
import { Picture } from "./Picture";
import { T } from "./T";
import { colors, fonts } from "./theme";

const PALETTE = [
  { bg: colors.secondary, ink: colors.secondaryForeground },
  { bg: colors.primaryPale, ink: colors.primaryDark },
  { bg: colors.primary, ink: colors.primaryForeground },
  { bg: colors.primaryDark, ink: colors.primaryForeground },
  { bg: colors.muted, ink: colors.inkSoft },
] as const;

/** The same colour for the same name, on every phone. */
export function paletteIndex(name: string): number {
  let hash = 0;
  for (let at = 0; at < name.length; at++) hash = (Math.imul(hash, 31) + name.charCodeAt(at)) | 0;
  return Math.abs(hash) % PALETTE.length;
}

/** Sizes in points. */
export const avatarShape = (size: number, square: boolean) => ({
  borderRadius: square ? Math.round(size * 0.28) : size / 2,
  fontFamily: square && size >= 36 ? fonts.display : fonts.bodySemibold,
  fontSize: Math.max(12, Math.round(size * (square ? 0.34 : 0.4))),
  lineHeight: Math.max(16, Math.round(size * 0.5)),
});

type AvatarProps = {
  name: string;
  uri?: string | ImageSource | null;
  size?: number;
  square?: boolean;
  /** Always the first colours. */
  plain?: boolean;
};

/** A picture or two initials. The text beside it names the person, so a screen reader passes it over. */
export const Avatar = memo(function Avatar({ name, uri, size = 40, square = false, plain = false }: AvatarProps) {
  const { bg, ink } = PALETTE[plain ? 0 : paletteIndex(name)]!;
  const { borderRadius, ...text } = avatarShape(size, square);
  return (
    <View style={[styles.shape, { width: size, height: size, borderRadius, backgroundColor: bg }]} aria-hidden>
      <Picture source={uri}>
        <T color={ink} maxFontSizeMultiplier={1.2} style={text}>
          {initials(name)}
        </T>
      </Picture>
    </View>
  );
});

const styles = StyleSheet.create({
  shape: { alignItems: "center", justifyContent: "center", overflow: "hidden", borderCurve: "continuous" },
});
