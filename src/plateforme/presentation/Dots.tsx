import { Animated, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { colors } from "@/ui/theme";

const DOT = 8;
const SLOT = 20;

type DotsProps = { count: number; current: number; offset: Animated.Value; width: number };

/** Where the pages stand: the current one is a bar, and follows the finger. */
export function Dots({ count, current, offset, width }: DotsProps) {
  const t = useTranslations("app.onboarding");
  const label = t("pageOf", { current: String(current + 1), total: String(count) });
  return (
    <View accessible role="group" aria-label={label} aria-live="polite" style={styles.row}>
      {Array.from({ length: count }, (_, page) => {
        const around = (beside: number, here: number) =>
          offset.interpolate({
            inputRange: [page - 1, page, page + 1].map((at) => at * width),
            outputRange: [beside, here, beside],
            extrapolate: "clamp",
          });
        return (
          <View key={String(page)} style={styles.slot} aria-hidden>
            <Animated.View style={[styles.ring, { opacity: around(1, 0) }]} />
            <Animated.View
              style={[styles.fill, { opacity: around(0, 1), transform: [{ scaleX: around(1, SLOT / DOT) }] }]}
            />
          </View>
        );
      })}
    </View>
  );
}

const dot = { position: "absolute", width: DOT, height: DOT, borderRadius: DOT / 2 } as const;
const styles = StyleSheet.create({
  row: { minHeight: 24, flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 2 },
  slot: { width: SLOT, height: DOT, alignItems: "center", justifyContent: "center" },
  ring: { ...dot, borderWidth: 1.5, borderColor: colors.slateLight },
  fill: { ...dot, backgroundColor: colors.primary },
});
