import { StyleSheet, View } from "react-native";
import { colors } from "@/ui/theme";

const FULL = 8; // hours that fill it
const LEAST = 4; // points: any time at all shows

const looks = {
  plain: { track: colors.muted, bar: colors.primary },
  light: { track: colors.muted, bar: colors.primaryLight },
  onDark: { track: colors.trackOnDark, bar: colors.primaryForeground },
} as const;

type HoursBarProps = { hours: number; height: number; look?: keyof typeof looks };

/** A day's hours; their number stands beside it. */
export function HoursBar({ hours, height, look = "plain" }: HoursBarProps) {
  const { track, bar } = looks[look];
  const filled = hours > 0 ? Math.max(LEAST, Math.min(1, hours / FULL) * height) : 0;
  return (
    <View style={[styles.track, { height, backgroundColor: track }]} aria-hidden>
      <View style={[styles.bar, { height: filled, backgroundColor: bar }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { width: 8, justifyContent: "flex-end", borderRadius: 4, overflow: "hidden" },
  bar: { borderRadius: 4 },
});
