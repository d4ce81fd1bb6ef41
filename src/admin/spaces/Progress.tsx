import LoaderCircle from "lucide-react-native/icons/loader-circle";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { Card } from "@/ui/Card";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { useDurationSince } from "../useDurationSince";
import { PreparationSteps } from "./PreparationSteps";

/** How far a space's preparation is, or where it stopped. */
export function Preparation({ space }: { space: AdminSpace }) {
  const t = useTranslations("erp.admin.space");
  const admin = useTranslations("admin");
  const durationSince = useDurationSince();
  const { createdAt, attempts, lastError } = space;
  return (
    <Card>
      <View style={styles.head}>
        <T variant="heading" role="heading" aria-level={2} style={styles.title}>
          {t("preparation")}
        </T>
        <T variant="small" color={colors.mutedForeground}>
          {t("since", { duration: durationSince(createdAt) })}
        </T>
      </View>
      <PreparationSteps space={space} />
      {attempts > 0 && (
        <T variant="caption" color={colors.mutedForeground}>
          {admin("overview.attempts", { count: attempts })}
        </T>
      )}
      {lastError && (
        <View style={styles.error}>
          <T variant="caption" color={colors.mutedForeground}>
            {admin("space.lastError")}
          </T>
          <T variant="monoSmall" selectable aria-label={`${admin("space.lastError")} : ${lastError}`}>
            {lastError}
          </T>
        </View>
      )}
    </Card>
  );
}

/** What is being changed in an open space. */
export function BusyNote({ space: { upgrading, installing, removing } }: { space: AdminSpace }) {
  const t = useTranslations("admin.space.manage");
  if (!upgrading && !installing.length && !removing.length) return null;
  return (
    <View style={styles.busy}>
      <LoaderCircle size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
      <T variant="small" style={styles.title}>
        {t(upgrading ? "upgradingHint" : removing.length ? "removingHint" : "installingHint")}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", flexWrap: "wrap", alignItems: "baseline", gap: spacing.sm },
  title: { flex: 1 },
  error: { gap: spacing.xs, padding: spacing.md, borderRadius: radius.lg, backgroundColor: colors.muted },
  busy: {
    flexDirection: "row",
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: radius.xl,
    backgroundColor: colors.infoSoft,
  },
});
