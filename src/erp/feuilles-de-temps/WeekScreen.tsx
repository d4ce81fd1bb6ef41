import { useQuery } from "@tanstack/react-query";
import Clock from "lucide-react-native/icons/clock";
import Plus from "lucide-react-native/icons/plus";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useDates, weekOf } from "@/core/dates";
import { openScreen, QueryState, RowList, useSpace, useWaiting } from "@/erp/framework";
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
  const read = ownWeek(space, week.monday);
  const query = useQuery(read);
  const projects = useQuery(timesheetProjects(space)).data;
  const path = entriesPath(space);
  const names = { projects, unknown: t("week.project") };
  const waiting = useWaiting(path, read.queryKey);
  const entries = withWaiting(query.data?.entries ?? [], waiting, path, names);
  const days = daysOf(weekOf(week.monday), entries);
  const rows = entries.filter(({ date }) => date === selected);

  const form = `/erp/${space}/feuilles-de-temps/saisir` as const;
  const add = { label: t("week.add"), icon: Plus, onPress: () => openScreen(`${form}?date=${selected}`) };
  // An empty day offers it itself. A week that can't be read must not keep anybody from noting their hours.
  const isCutOff = !query.data && query.fetchStatus === "paused";
  useCreateAction(isCutOff || (query.data?.employee && rows.length) ? add : null);
  const isOutsider = !!query.data && !query.data.employee;
  const state = isOutsider ? (
    <EmptyState icon={Clock} title={t("week.noEmployeeTitle")} body={shared("noEmployee")} />
  ) : (
    !query.data && <QueryState query={query} rows={2} />
  );
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: rows, refresh: query.refetch }}
        heading={isOutsider ? undefined : () => t("week.dayEntries", { day: dates.longDay(selected) })}
        header={
          <>
            <ScreenTitle title={t("title")} eyebrow={week.title} />
            <OfflineBanner />
            <WeekNav week={week} />
            <WeekHours week={week} days={days} total={query.data || entries.length ? hoursOf(days) : undefined} />
          </>
        }
        footer={rows.length > 0 && state && <View style={styles.state}>{state}</View>}
        fallback={state || <EmptyState icon={Clock} title={t("week.emptyTitle")} body={t("week.empty")} action={add} />}
      >
        {(entry) => (
          <EntryRow
            entry={entry}
            onPress={
              entry.locked || entry.id < 0 || entry.waits === "delete" // below 0: the phone doesn't know its id yet
                ? undefined
                : () => openScreen(`${form}?id=${entry.id}&date=${entry.date}`)
            }
          />
        )}
      </RowList>
    </Screen>
  );
}

const styles = StyleSheet.create({ state: { paddingTop: spacing.lg, paddingHorizontal: GUTTER } });
