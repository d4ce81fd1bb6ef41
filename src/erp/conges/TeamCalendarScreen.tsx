import { useQuery } from "@tanstack/react-query";
import CalendarCheck from "lucide-react-native/icons/calendar-check";
import EyeOff from "lucide-react-native/icons/eye-off";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { TeamAbsence } from "@/contract/conges";
import { capital } from "@/core/capital";
import { useDates } from "@/core/dates";
import { ListFallback, RowList, useRubricParam, useSpace, useTeamFormat } from "@/erp/framework";
import { Card } from "@/ui/Card";
import { FilterChips } from "@/ui/FilterChips";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { PeriodNav } from "@/ui/PeriodNav";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing, type Tone } from "@/ui/theme";
import { useToday } from "@/ui/useToday";
import { awayOn, neighbourOf, periodOf } from "./calendarPeriods";
import { teamAbsences } from "./data";

/** Who of the team is away in a week or a month. */
export function TeamCalendarScreen() {
  const t = useTranslations("erp.conges.team");
  const space = useSpace();
  const dates = useDates();
  const { range } = useTeamFormat();
  const today = useToday();
  const [view, setView] = useRubricParam("periode", ["week", "month"], "week");
  const [chosen, choose] = useState<string>(); // none: today, whichever day that is by now
  const anchor = chosen ?? today;
  const { start, end } = periodOf(view, anchor);
  const query = useQuery(teamAbsences(space, start, end));
  const absences = query.data?.absences ?? [];
  const isNow = start <= today && today <= end;
  const isWeek = view === "week";
  return (
    <Screen back scroll={false}>
      <RowList
        list={{
          items: absences.map((absence, index) => ({
            id: `${absence.employee.id}-${absence.dateFrom}-${index}`,
            absence,
          })),
          refresh: query.refetch,
        }}
        fallback={
          <ListFallback
            query={query}
            rows={3}
            empty={{ icon: CalendarCheck, title: t("emptyTitle"), body: t("empty") }}
          />
        }
        header={
          <>
            <ScreenTitle title={t("title")} />
            <OfflineBanner readOnly />
            <FilterChips
              label={t("view")}
              value={view}
              onChange={setView}
              options={[
                { value: "week", label: t("week") },
                { value: "month", label: t("month") },
              ]}
            />
            <PeriodNav
              period={isWeek ? range(start, end) : capital(dates.month(start))}
              previous={t(isWeek ? "previousWeek" : "previousMonth")}
              next={t(isWeek ? "nextWeek" : "nextMonth")}
              onStep={(step) => choose(neighbourOf(view, anchor, step))}
              back={isNow ? undefined : { label: t("backToday"), onPress: () => choose(undefined) }}
            />
            {isNow && query.data && (
              <Card>
                <T variant="caption" color={colors.mutedForeground}>
                  {t("today")}
                </T>
                <T variant="kpi">{t("todayCount", { count: awayOn(absences, today) })}</T>
              </Card>
            )}
            <View style={styles.privacy}>
              <EyeOff size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
              <T variant="caption" color={colors.mutedForeground} style={styles.note}>
                {t("privacy")}
              </T>
            </View>
          </>
        }
      >
        {({ absence }) => <AbsenceRow {...absence} />}
      </RowList>
    </Screen>
  );
}

/** A status that isn't here has no pill. */
const ABSENCE_TONES: Partial<Record<string, Tone>> = { approved: "success", pending: "info" };

function AbsenceRow({ employee, department, dateFrom, dateTo, status, halfDay }: TeamAbsence) {
  const t = useTranslations("erp.conges.team");
  const { range } = useTeamFormat();
  const tone = ABSENCE_TONES[status];
  return (
    <ListRow
      avatar={employee.name}
      title={employee.name}
      titleLines={2}
      subtitle={[range(dateFrom, dateTo), dots(department, halfDay && t("halfDay"))].filter(Boolean).join("\n")}
      subtitleLines={0}
      pill={tone && t(status)}
      pillTone={tone}
    />
  );
}

const styles = StyleSheet.create({
  privacy: { flexDirection: "row", gap: spacing.sm, paddingHorizontal: spacing.xs },
  note: { flex: 1 },
});
