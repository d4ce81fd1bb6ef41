import CloudCheck from "lucide-react-native/icons/cloud-check";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { T } from "@/ui/T";
import { colors, HIT, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

/** On a record with a change that isn't in what was read of it. `isSent`: the space has it, whatever `label` says. */
export function PendingWriteNote({ label, isSent }: { label?: string; isSent?: boolean }) {
  const t = useTranslations("app.form.record");
  const text = isSent ? t("sentWrite") : (label ?? t("pendingWrite"));
  const Icon = isSent ? CloudCheck : CloudUpload;
  return (
    <View style={styles.note} accessible aria-label={text} aria-live="polite">
      <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.inkSoft} aria-hidden />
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
