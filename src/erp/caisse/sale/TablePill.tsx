import Armchair from "lucide-react-native/icons/armchair";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { Pressable, StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import { say } from "@/ui/say";
import { T, useRoom } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, TOUCH } from "@/ui/theme";
import { leaveTable } from "./leaveTable";
import type { Till } from "./useTill";

const NARROW = 360; // points at a plain font size: below, the icon would cost the table's number

/** The table that is served, and the way back to the others. */
export function TablePill({ till }: { till: Till }) {
  const t = useTranslations("erp.caisse.sale");
  return (
    <Pressable
      role="button"
      aria-label={say(till.place, t("changeTable"))}
      onPress={() => leaveTable(till)}
      style={({ pressed }) => [styles.table, pressed && styles.pressed]}
    >
      {useRoom() >= NARROW && (
        <Armchair size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
      )}
      <T variant="smallStrong" numberOfLines={1} style={styles.tableName}>
        {till.place}
      </T>
      <ChevronDown size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  table: {
    maxWidth: "100%",
    minHeight: TOUCH,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.pill,
    backgroundColor: colors.card,
  },
  tableName: { flexShrink: 1 },
  pressed: { backgroundColor: colors.muted },
});
