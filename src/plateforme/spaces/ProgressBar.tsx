import { useEffect, useState } from "react";
import { Animated, Easing, Platform, StyleSheet, View } from "react-native";
import { colors, motion, radius } from "@/ui/theme";

/** A share of 0 to 1 that grows smoothly. */
export function ProgressBar({ value, label }: { value: number; label: string }) {
  const [shown] = useState(() => new Animated.Value(value));
  useEffect(() => {
    const growth = Animated.timing(shown, {
      toValue: value,
      duration: 3 * motion.slow,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: Platform.OS !== "web",
    });
    growth.start();
    return () => growth.stop();
  }, [shown, value]);
  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(value * 100)}
      style={styles.track}
    >
      <Animated.View style={[styles.fill, { transform: [{ scaleX: shown }] }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 8, overflow: "hidden", borderRadius: radius.pill, backgroundColor: colors.muted },
  fill: { flex: 1, transformOrigin: "left", borderRadius: radius.pill, backgroundColor: colors.primary },
});
