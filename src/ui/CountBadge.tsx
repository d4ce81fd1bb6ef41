import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { T } from "./T";
import { colors, radius } from "./theme";

/** What fits into a badge. `write`: for what is weighed, whose decimals each language writes its own way. */
export const shortCount = (count: number, write: (count: number) => string = String): string =>
  count > 99 ? "99+" : write(count);

type CountBadgeProps = { count: number; tone?: "attention" | "info" | "soft" };

/** A number beside something that says it itself to a screen reader. */
export const CountBadge = memo(function CountBadge({ count, tone = "attention" }: CountBadgeProps) {
  if (!(count > 0)) return null;
  return (
    <View style={[styles.badge, styles[tone]]} aria-hidden>
      <T
        variant="numSmall"
        color={tone === "soft" ? colors.secondaryForeground : colors.primaryForeground}
        maxFontSizeMultiplier={1.2}
      >
        {shortCount(count)}
      </T>
    </View>
  );
});

const styles = StyleSheet.create({
  badge: {
    minWidth: 22,
    minHeight: 22,
    paddingHorizontal: 6,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.pill,
  },
  attention: { backgroundColor: colors.crimson },
  info: { backgroundColor: colors.primary },
  soft: { minWidth: 26, minHeight: 24, backgroundColor: colors.secondary },
});
