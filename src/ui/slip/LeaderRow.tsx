import { memo, useEffect, useState } from "react";
import { Animated, Easing, Platform, StyleSheet, View, type ViewProps } from "react-native";
import Svg, { Line } from "react-native-svg";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, motion } from "@/ui/theme";

type LeaderRowProps = {
  label: string;
  value: string;
  quantity?: number | string;
  detail?: string;
  strike?: boolean; // of the value: offered
  muted?: boolean;
  strong?: boolean;
  valueColor?: string;
  enter?: boolean; // a line just added: it slides in
};

/** Label, dots, value, as on a till receipt. */
export const LeaderRow = memo(function LeaderRow(props: LeaderRowProps) {
  const { label, value, quantity, detail, strike, muted, strong, valueColor, enter = false } = props;
  const [isNew] = useState(enter);
  const Row = isNew ? Entering : View;
  return (
    <Row {...asOne(say(quantity ? `${label} × ${quantity}` : label, detail, value))} style={styles.row}>
      <View style={styles.line}>
        <T
          variant={strong ? "smallStrong" : "small"}
          color={muted ? colors.mutedForeground : undefined}
          style={styles.label}
        >
          {label}
          {!!quantity && (
            <>
              <T variant="small" color={colors.mutedForeground}>
                {" ×\u00a0"}
              </T>
              <T variant="num" color={colors.mutedForeground}>
                {quantity}
              </T>
            </>
          )}
        </T>
        <View style={styles.leader}>
          <Svg width="100%" height={2}>
            <Line
              x1="1"
              y1="1"
              x2="100%"
              y2="1"
              stroke={colors.slateLight}
              strokeWidth={1.25}
              strokeDasharray="0.1 3"
              strokeLinecap="round"
            />
          </Svg>
        </View>
        <T
          variant="num"
          color={strike ? colors.mutedForeground : valueColor}
          style={[styles.value, strike && styles.struck]}
        >
          {value}
        </T>
      </View>
      {detail && (
        <T variant="caption" color={colors.mutedForeground}>
          {detail}
        </T>
      )}
    </Row>
  );
});

function Entering({ style, ...rest }: ViewProps) {
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const animation = Animated.timing(progress, {
      toValue: 1,
      duration: motion.slow,
      easing: Easing.bezier(0.2, 0.8, 0.2, 1),
      useNativeDriver: Platform.OS !== "web",
    });
    animation.start();
    return () => animation.stop();
  }, [progress]);
  const rise = progress.interpolate({ inputRange: [0, 1], outputRange: [-6, 0] });
  return <Animated.View {...rest} style={[style, { opacity: progress, transform: [{ translateY: rise }] }]} />;
}

const styles = StyleSheet.create({
  row: { gap: 1 },
  line: { flexDirection: "row", alignItems: "flex-end", gap: 8 },
  label: { flexShrink: 1 },
  leader: { flex: 1, minWidth: 8, height: 2, marginBottom: 5 },
  value: { flexShrink: 0 }, // a browser would break it
  struck: { textDecorationLine: "line-through" },
});
