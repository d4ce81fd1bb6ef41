import { useQuery } from "@tanstack/react-query";
import CalendarPlus from "lucide-react-native/icons/calendar-plus";
import CalendarX2 from "lucide-react-native/icons/calendar-x-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AgendaEvent } from "@/contract/agenda";
import { capital } from "@/core/capital";
import { addDays, useDates, weekOf, weekStart } from "@/core/dates";
import { ListFallback, openScreen, RowList, UnreadRows, useRubricParam, useSpace } from "@/erp/framework";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { Chip } from "@/ui/Chip";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useToday } from "@/ui/useToday";

import { eventsOn, weekEvents } from "./data";
import { EventRow } from "./EventRow";
import { WeekStrip } from "./WeekStrip";

type Row = { id: string; day: string; event: AgendaEvent };

/** One's own meetings, or the whole team's, by day or by week. */
export function AgendaScreen() {
  const t = useTranslations("erp.agenda");
  const space = useSpace();
  const dates = useDates();
  const today = useToday();
  const [team, setTeam] = useRubricParam("equipe", ["0", "1"], "0");
  const [chosen, select] = useState<string>(); // none: today, whichever day that is by now
  const selected = chosen ?? today;
  const [mode, setMode] = useState<"day" | "week">("day");
  const isTeam = team === "1";
  const monday = weekStart(selected);
  const week = weekOf(monday);
  const read = weekEvents(space, monday, isTeam ? "all" : "mine");
  const query = useQuery(read);
  const events = query.data ?? [];
  const rows = (mode === "day" ? [selected] : week).flatMap((day) =>
    eventsOn(events, day).map((event): Row => ({ id: `${day}-${event.id}`, day, event })),
  );
  const isPast = selected < today;
  const create = () => openScreen(`/erp/${space}/agenda/nouveau?date=${isPast ? today : selected}`);
  useCreateAction({ label: t("new"), network: "required", onPress: create });
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: rows, refresh: query.refetch }}
        heading={mode === "week" ? ({ day }) => day : undefined}
        caption={(day) => <DayHead day={day} isToday={day === today} />}
        header={
          <>
            <ScreenTitle title={t("title")} eyebrow={capital(dates.longDay(today))} />
            <OfflineBanner />
            <WeekStrip
              week={week}
              selected={selected}
              today={today}
              busy={week.filter((day) => eventsOn(events, day).length > 0)}
              onSelect={select}
              onWeek={(step) => select(addDays(selected, 7 * step))}
            />
            <View style={styles.controls}>
              <View role="radiogroup" aria-label={t("modes.label")} style={styles.modes}>
                {(["day", "week"] as const).map((one) => (
                  <Chip key={one} label={t(`modes.${one}`)} selected={one === mode} onPress={() => setMode(one)} />
                ))}
              </View>
              <Chip role="checkbox" label={t("team")} selected={isTeam} onPress={() => setTeam(isTeam ? "0" : "1")} />
            </View>
            <UnreadRows
              path={`/erp/${space}/agenda/events`}
              read={read.queryKey}
              holds={({ body }) => week.includes((body as { date: string }).date)}
            />
            {mode === "day" && (
              <T variant="heading" role="heading">
                {capital(dates.longDay(selected))}
              </T>
            )}
          </>
        }
        fallback={
          <ListFallback
            query={query}
            rows={3}
            avatar={false}
            empty={{
              icon: CalendarX2,
              title: t(`empty.${mode}`),
              body: t(isTeam ? "empty.teamBody" : "empty.body"),
              action: { label: t("new"), icon: CalendarPlus, onPress: create },
            }}
          />
        }
      >
        {({ event }) => <EventRow space={space} event={event} />}
      </RowList>
    </Screen>
  );
}

function DayHead({ day, isToday }: { day: string; isToday: boolean }) {
  const t = useTranslations("erp.agenda");
  const dates = useDates();
  return (
    <View role="heading" aria-level={2} style={styles.day}>
      <T variant="smallStrong" color={isToday ? colors.primary : colors.mutedForeground}>
        {capital(dates.longDay(day))}
      </T>
      {isToday && <StatusPill size="sm" tone="info" label={t("today")} />}
    </View>
  );
}

const styles = StyleSheet.create({
  controls: { flexDirection: "row", flexWrap: "wrap", justifyContent: "space-between", gap: spacing.sm },
  modes: { flexDirection: "row", gap: spacing.sm },
  day: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
});
