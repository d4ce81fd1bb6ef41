import { useState } from "react";
import { useTranslations } from "use-intl";
import { addDays, useDates, weekStart } from "@/core/dates";
import { useTeamFormat } from "@/erp/framework";
import { PeriodNav } from "@/ui/PeriodNav";
import { useToday } from "@/ui/useToday";

/** The week that a screen shows, and the day chosen in it. `first`: any day of the week to begin with. */
export function useShownWeek(first?: string) {
  const t = useTranslations("erp.feuilles-de-temps.week");
  const dates = useDates();
  const today = useToday();
  const current = weekStart(today);
  const dayIn = (monday: string) => (monday === current ? undefined : monday);
  const [chosen, select] = useState(() => dayIn(weekStart(first ?? today))); // none: today, whichever day that is by now
  const selected = chosen ?? today;
  const monday = weekStart(selected);
  const isCurrent = monday === current;
  return {
    today,
    monday,
    isCurrent,
    selected,
    select,
    title: isCurrent ? t("current") : t("of", { date: dates.medium(monday) }),
    showCurrent: () => select(undefined),
    step: (weeks: number) => select(dayIn(addDays(monday, 7 * weeks))),
  };
}
export type ShownWeek = ReturnType<typeof useShownWeek>;

export function WeekNav({ week }: { week: ShownWeek }) {
  const t = useTranslations("erp.feuilles-de-temps.week");
  const { range } = useTeamFormat();
  const { monday, isCurrent, step, showCurrent } = week;
  return (
    <PeriodNav
      period={range(monday, addDays(monday, 6))}
      previous={t("previous")}
      next={t("next")}
      onStep={step}
      back={isCurrent ? undefined : { label: t("back"), onPress: showCurrent }}
    />
  );
}
