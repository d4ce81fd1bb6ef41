import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import Clock from "lucide-react-native/icons/clock";
import Eye from "lucide-react-native/icons/eye";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { realDay } from "@/contract/fields";
import { useDates } from "@/core/dates";
import { NotFound, QueryState, RowList, useRouteId, useSpace } from "@/erp/framework";
import { EmptyState } from "@/ui/EmptyState";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { memberWeek } from "./data";
import { EntryRow } from "./EntryRow";
import { useShownWeek, WeekNav } from "./useShownWeek";
import { WeekHours } from "./WeekHours";

/** A colleague's week, to read. */
export function MemberWeekScreen() {
  const t = useTranslations("erp.feuilles-de-temps");
  const dates = useDates();
  const space = useSpace();
  const employee = useRouteId("employee");
  const { start = "" } = useLocalSearchParams<{ start?: string }>();
  const week = useShownWeek(realDay.safeParse(start).success ? start : undefined);
  const query = useQuery(memberWeek(space, employee, week.monday));
  const { selected } = week;
  const rows = query.data?.entries.filter(({ date }) => date === selected) ?? [];
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: rows, refresh: query.refetch }}
        heading={() => t("week.dayEntries", { day: dates.longDay(selected) })}
        header={
          <>
            <ScreenTitle title={query.data?.employee?.name ?? t("member.label")} eyebrow={week.title} />
            <OfflineBanner readOnly />
            <View style={styles.note}>
              <Eye size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
              <T variant="caption" color={colors.mutedForeground} style={styles.text}>
                {t("member.readOnly")}
              </T>
            </View>
            <WeekNav week={week} />
            {query.data && (
              <WeekHours
                week={week}
                days={query.data.days.map((day) => ({ ...day, waits: false }))}
                total={query.data.total}
              />
            )}
          </>
        }
        fallback={
          employee > 0 ? (
            query.data ? (
              <EmptyState icon={Clock} title={t("member.emptyDay")} />
            ) : (
              <QueryState query={query} rows={2} />
            )
          ) : (
            <NotFound />
          )
        }
      >
        {(entry) => <EntryRow entry={{ ...entry, locked: false }} />}
      </RowList>
    </Screen>
  );
}

const styles = StyleSheet.create({
  note: { flexDirection: "row", alignItems: "center", gap: spacing.sm, paddingHorizontal: spacing.xs },
  text: { flex: 1 },
});
