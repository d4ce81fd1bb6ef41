import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { capital } from "@/core/capital";
import { useDates } from "@/core/dates";
import { useTeamFormat } from "@/erp/framework";
import { Card } from "@/ui/Card";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import type { ShownWeek } from "./useShownWeek";
import { WeekStrip } from "./WeekStrip";
import type { ShownDay } from "./waitingEntries";

type WeekHoursProps = { week: ShownWeek; days: ShownDay[]; total?: number }; // none: the week was never read

/** The week's days to choose from, its total, and the chosen day's. */
export function WeekHours({ week, days, total }: WeekHoursProps) {
  const t = useTranslations("erp.feuilles-de-temps.week");
  const dates = useDates();
  const { hours } = useTeamFormat();
  const { selected, select, today } = week;
  return (
    <>
      <WeekStrip days={days} selected={selected} today={today} onSelect={select} />
      {total !== undefined && (
        <Card style={styles.totals}>
          <View>
            <T variant="caption" color={colors.mutedForeground}>
              {t("total")}
            </T>
            <T variant="kpi">{hours(total)}</T>
          </View>
          <View style={styles.day}>
            <T variant="caption" color={colors.mutedForeground} style={styles.right}>
              {capital(dates.longDay(selected))}
            </T>
            <T variant="figure">{hours(days.find(({ date }) => date === selected)?.hours ?? 0)}</T>
          </View>
        </Card>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  totals: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "space-between",
    alignItems: "flex-end",
    gap: spacing.md,
  },
  day: { flexShrink: 1, alignItems: "flex-end", marginLeft: "auto" },
  right: { textAlign: "right" },
});
