import Check from "lucide-react-native/icons/check";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AppSlug, SolutionSlug } from "@/contract/catalogue";
import { T } from "@/ui/T";
import { colors, iconSize, spacing } from "@/ui/theme";

type Key = Parameters<ReturnType<typeof useTranslations<"catalog">>["has"]>[0];

/** What an app or a solution does, in up to three lines. */
export function Features({ base }: { base: `apps.${AppSlug}` | `solutions.${SolutionSlug}` }) {
  const t = useTranslations("catalog");
  const keys = ["a", "b", "c"].map((letter) => `${base}.features.${letter}` as Key).filter((key) => t.has(key));
  return (
    <View style={styles.list}>
      {keys.map((key) => (
        <View key={key} style={styles.row}>
          <Check size={iconSize.sm} strokeWidth={3} color={colors.success} style={styles.mark} aria-hidden />
          <T variant="small" style={styles.text}>
            {t(key)}
          </T>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  row: { flexDirection: "row", gap: spacing.sm },
  mark: { marginTop: 2 },
  text: { flex: 1 },
});
