import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { PROVISIONING_STEPS, type Space } from "@/contract/spaces";
import { useAppName } from "@/plateforme/useAppName";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useNow } from "@/ui/useNow";
import { ProgressBar } from "./ProgressBar";
import { formatElapsed, overallProgress, stepIndex } from "./progress";
import { StepTrack } from "./StepTrack";

/** A space that is being prepared, as it goes on. */
export function SpaceProgress({ space, compact = false }: { space: Space; compact?: boolean }) {
  const t = useTranslations("account.progress");
  const progressTexts = useTranslations("erp.plateforme.progress");
  const steps = useTranslations("admin.steps");
  const item = useItemName();
  const { status, step, progress, createdAt } = space;
  const share = overallProgress(space);
  const index = stepIndex(step);
  return (
    <View style={styles.block}>
      {!compact && <StepTrack status={status} step={step} />}
      <View style={styles.line}>
        <T variant="small" style={styles.text}>
          {progressTexts("stepOf", {
            current: String(index + 1),
            total: String(PROVISIONING_STEPS.length),
            step: steps(PROVISIONING_STEPS[index]!),
          })}
        </T>
        <T variant="num">{progressTexts("percent", { value: share })}</T>
      </View>
      <ProgressBar value={share} label={t("bar")} />
      <View style={styles.line}>
        <T variant="caption" color={colors.mutedForeground} numberOfLines={2} style={styles.text}>
          {progress
            ? t("installing", {
                item: item(progress.current),
                done: String(Math.min(progress.done + 1, progress.total)),
                total: String(progress.total),
              })
            : t("working")}
        </T>
        <Clock since={createdAt} />
      </View>
      {!compact && progress && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("template")}
        </T>
      )}
    </View>
  );
}

function useItemName(): (item: string) => string {
  const t = useTranslations("account.progress.items");
  const appName = useAppName();
  return (item) => (item === "core" || item === "tools" ? t(item) : appName(item));
}

/** The only part that is drawn anew each second. */
function Clock({ since }: { since: string }) {
  const t = useTranslations("account.progress");
  const time = formatElapsed(Math.max(0, Math.floor((useNow(1000) - Date.parse(since)) / 1000)));
  return (
    <T variant="numSmall" color={colors.mutedForeground} aria-label={t("elapsed", { time })}>
      {time}
    </T>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  line: { flexDirection: "row", alignItems: "baseline", gap: spacing.md },
  text: { flex: 1 },
});
