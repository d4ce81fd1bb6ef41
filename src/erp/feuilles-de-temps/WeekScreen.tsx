import { useQuery } from "@tanstack/react-query";
import Clock from "lucide-react-native/icons/clock";
import Plus from "lucide-react-native/icons/plus";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useDates, weekOf } from "@/core/dates";
import { openScreen, QueryState, RowList, useSpace, useUntilRead, useWaiting } from "@/erp/framework";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { EmptyState } from "@/ui/EmptyState";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { GUTTER, spacing } from "@/ui/theme";
import { entriesPath, ownWeek, timesheetProjects } from "./data";
import { EntryRow } from "./EntryRow";
import { useShownWeek, WeekNav } from "./useShownWeek";
import { WeekHours } from "./WeekHours";
import { daysOf, hoursOf, withWaiting } from "./waitingEntries";

/** One's own week: the hours of each day, and where they went. */
export function WeekScreen() {
  const t = useTranslations("erp.feuilles-de-temps");
  const shared = useTranslations("erp.employes.shared");
  const dates = useDates();
  const space = useSpace();
  const week = useShownWeek();
  const { selected } = week;
  const query = useQuery(ownWeek(space, week.monday));
  const projects = useQuery(timesheetProjects(space)).data;
  const path = entriesPath(space);
  const names = { projects, unknown: t("week.project") };
  const waiting = useUntilRead(useWaiting(path), query.dataUpdatedAt);
  const entries = withWaiting(query.data?.entries ?? [], waiting, path, names);
  const days = daysOf(weekOf(week.monday), entries);
  const rows = entries.filter(({ date }) => date === selected);

  const form = `/erp/${space}/feuilles-de-temps/saisir` as const;
  const add = { label: t("week.add"), icon: Plus, onPress: () => openScreen(`${form}?date=${selected}`) };
  // An empty day offers it itself. A week that can't be read must not keep anybody from noting their hours.
  const isCutOff = !query.data && query.fetchStatus === "paused";
  useCreateAction(isCutOff || (query.data?.employee && rows.length) ? add : null);
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: rows, refresh: query.refetch }}
        heading={() => t("week.dayEntries", { day: dates.longDay(selected) })}
        header={
          <>
            <ScreenTitle title={t("title")} eyebrow={week.title} />
            <OfflineBanner />
            <WeekNav week={week} />
            <WeekHours week={week} days={days} total={query.data && hoursOf(days)} />
          </>
        }
        footer={
          rows.length > 0 &&
          !query.data && (
            <View style={styles.unread}>
              <QueryState query={query} rows={2} />
            </View>
          )
        }
        fallback={
          !query.data ? (
            <QueryState query={query} rows={2} />
          ) : query.data.employee ? (
            <EmptyState icon={Clock} title={t("week.emptyTitle")} body={t("week.empty")} action={add} />
          ) : (
            <EmptyState icon={Clock} title={t("week.noEmployeeTitle")} body={shared("noEmployee")} />
          )
        }
      >
        {(entry) => (
          <EntryRow
            entry={entry}
            onPress={
              entry.locked || entry.waits === "create" || entry.waits === "delete"
                ? undefined
                : () => openScreen(`${form}?id=${entry.id}&date=${entry.date}`)
            }
          />
        )}
      </RowList>
    </Screen>
  );
}

const styles = StyleSheet.create({ unread: { paddingTop: spacing.lg, paddingHorizontal: GUTTER } });
