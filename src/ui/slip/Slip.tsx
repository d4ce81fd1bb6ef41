import { type ReactNode, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import Svg, { Line, Path } from "react-native-svg";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { paperPath } from "./paperPath";

/** Two shadows, then the paper. */
const LAYERS = [
  { below: 2.5, color: "rgba(15, 26, 46, 0.035)" },
  { below: 1, color: "rgba(15, 26, 46, 0.07)" },
  { below: 0, color: colors.card },
];
const SHADOW_ROOM = 3;
const EDGE = 14; // points: deeper than the notches

type SlipProps = { accessibilityLabel?: string; style?: StyleProp<ViewStyle>; children?: ReactNode };

/**
 * A document as a printed slip of paper.
 *
 *     <Slip><SlipHeader … /><SlipDivider /><SlipSection><LeaderRow … /></SlipSection><SlipDivider /><SlipTotal … /></Slip>
 */
export function Slip({ accessibilityLabel, style, children }: SlipProps) {
  const [width, setWidth] = useState(0);
  return (
    <View
      accessibilityRole="summary"
      aria-label={accessibilityLabel}
      style={[styles.slip, style]}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      {width > 0 && <Paper width={width} />}
      {children}
    </View>
  );
}

/**
 * Only the two edges are drawings: the halves of a very short slip, with plain paper between them. Android keeps a
 * drawing as a bitmap, which for a slip of a hundred lines takes tens of megabytes, anew for each line.
 */
function Paper({ width }: { width: number }) {
  const outline = paperPath(width, 2 * EDGE);
  return (
    <View style={styles.paper} aria-hidden>
      <Svg width={width} height={EDGE}>
        <Path d={outline} fill={colors.card} />
      </Svg>
      <Svg width={width} height={EDGE + SHADOW_ROOM}>
        {LAYERS.map(({ below, color }) => (
          <Path key={below} d={outline} fill={color} transform={`translate(0 ${below - EDGE})`} />
        ))}
      </Svg>
      <View style={styles.plain} />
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
  paper: { ...StyleSheet.absoluteFill, bottom: -SHADOW_ROOM, justifyContent: "space-between", pointerEvents: "none" },
  // Over both edges by a little, or a seam shows.
  plain: { ...StyleSheet.absoluteFill, top: EDGE - 3, bottom: EDGE + SHADOW_ROOM - 3, backgroundColor: colors.card },
  section: { gap: spacing.md },
  solid: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
});
