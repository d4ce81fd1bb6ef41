import { type ReactNode, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import Svg, { Line, Path } from "react-native-svg";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { paperPath } from "./paperPath";

const SHADOWS = [
  { below: 2.5, color: "rgba(15, 26, 46, 0.035)" },
  { below: 1, color: "rgba(15, 26, 46, 0.07)" },
];
const SHADOW_ROOM = 3;

type SlipProps = { accessibilityLabel?: string; style?: StyleProp<ViewStyle>; children?: ReactNode };

/**
 * A document as a printed slip of paper.
 *
 *     <Slip><SlipHeader … /><SlipDivider /><SlipSection><LeaderRow … /></SlipSection><SlipDivider /><SlipTotal … /></Slip>
 */
export function Slip({ accessibilityLabel, style, children }: SlipProps) {
  const [paper, setPaper] = useState({ width: 0, height: 0 });
  return (
    <View
      accessibilityRole="summary"
      aria-label={accessibilityLabel}
      style={[styles.slip, style]}
      onLayout={({ nativeEvent: { layout } }) => {
        const { width, height } = layout;
        setPaper((kept) => (kept.width === width && kept.height === height ? kept : { width, height }));
      }}
    >
      {paper.width > 0 && <Paper {...paper} />}
      {children}
    </View>
  );
}

function Paper({ width, height }: { width: number; height: number }) {
  const outline = paperPath(width, height);
  return (
    <View style={styles.paper} aria-hidden>
      <Svg width={width} height={height + SHADOW_ROOM}>
        {SHADOWS.map(({ below, color }) => (
          <Path key={below} d={outline} fill={color} transform={`translate(0 ${below})`} />
        ))}
        <Path d={outline} fill={colors.card} />
      </Svg>
    </View>
  );
}

/** A titled group of lines. */
export function SlipSection({ title, children }: { title?: string; children?: ReactNode }) {
  return (
    <View style={styles.section}>
      {title && (
        <T variant="overline" color={colors.mutedForeground} role="heading">
          {title}
        </T>
      )}
      {children}
    </View>
  );
}

/** Dashed, as to tear along; or a plain line. */
export function SlipDivider({ solid }: { solid?: boolean }) {
  if (solid) return <View style={styles.solid} aria-hidden />;
  return (
    <View aria-hidden>
      <Svg width="100%" height={1}>
        <Line x1="0" y1="0.5" x2="100%" y2="0.5" stroke={colors.border} strokeWidth={1} strokeDasharray="4 3" />
      </Svg>
    </View>
  );
}

export const SlipNote = ({ children }: { children: string }) => (
  <T variant="caption" color={colors.mutedForeground}>
    {children}
  </T>
);

const styles = StyleSheet.create({
  slip: { gap: spacing.lg, paddingVertical: 28, paddingHorizontal: 20 },
  paper: { position: "absolute", top: 0, left: 0, pointerEvents: "none" },
  section: { gap: spacing.md },
  solid: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
});
