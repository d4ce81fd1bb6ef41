import { StyleSheet, View } from "react-native";
import { asOne } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, spacing } from "@/ui/theme";
import { useSpaceActivity } from "./solutions";

/** What a space was made for. `masquee`: the text is said elsewhere already. */
export function SpaceActivityLine({ solution, masquee = false }: { solution?: string | null; masquee?: boolean }) {
  const activity = useSpaceActivity(solution);
  if (!activity) return null;
  const { label, icon: Icon } = activity;
  return (
    <View {...(masquee ? { "aria-hidden": true } : asOne(label))} style={styles.line}>
      <Icon size={12} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
      <T variant="caption" color={colors.mutedForeground} numberOfLines={1} style={styles.label}>
        {label}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: spacing.xs },
  label: { flexShrink: 1 },
});
