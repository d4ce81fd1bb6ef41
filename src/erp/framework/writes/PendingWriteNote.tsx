import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { T } from "@/ui/T";
import { colors, HIT, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

/** On a record with a change that the server doesn't have yet. */
export function PendingWriteNote({ label }: { label?: string }) {
  const t = useTranslations("app.form.record");
  const text = label ?? t("pendingWrite");
  return (
    <View style={styles.note} accessible aria-label={text} aria-live="polite">
      <CloudUpload size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.inkSoft} aria-hidden />
      <T variant="small" color={colors.inkSoft} style={styles.text}>
        {text}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  note: {
    minHeight: HIT,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.xl,
    backgroundColor: colors.muted,
  },
  text: { flex: 1 },
});
