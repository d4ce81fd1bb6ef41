/*
 * Shows the periods of a dashboard as a row of chips, with a spinner beside them during loading.
 * It holds no state: the parent passes the chosen period in and learns of a new choice through
 * `onChange`.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AccueilDashboard, DashboardPeriod } from "@/contract/accueil";
import { FilterChips } from "@/ui/FilterChips";
import { colors, spacing } from "@/ui/theme";

type PeriodChipsProps = {
  /**
   * `label` is shown for the key `year` alone; any other key needs a text under `periods`.
   */
  options: NonNullable<AccueilDashboard["period"]>["options"];
  value: DashboardPeriod;
  onChange: (period: DashboardPeriod) => void;
  isLoading: boolean;
};

export function PeriodChips({ options, value, onChange, isLoading }: PeriodChipsProps) {
  const t = useTranslations("erp.accueil.dashboard");
  const common = useTranslations("app.ui.common");
  // A single period leaves nothing to choose. The hooks stay above this return, since React needs
  // them in the same order on each render.
  if (options.length < 2) return null;
  return (
    <View style={styles.row}>
      <View style={styles.chips}>
        <FilterChips
          label={t("period")}
          value={value}
          onChange={onChange}
          options={options.map(({ key, label }) => ({
            value: key,
            label: key === "year" ? label : t(`periods.${key}`),
          }))}
        />
      </View>
      {isLoading && <ActivityIndicator color={colors.primary} aria-label={common("loading")} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: spacing.xl, marginTop: spacing.sm },
  chips: { flex: 1 },
});
