import type { TeamAbsence } from "@/contract/conges";
import { addDays, weekStart } from "@/core/dates";
import { monthFrom } from "@/ui/Calendar";

export type CalendarView = "week" | "month";

/** The first and the last day of the week or month that holds a day. */
export function periodOf(view: CalendarView, day: string): { start: string; end: string } {
  if (view === "week") return { start: weekStart(day), end: addDays(weekStart(day), 6) };
  const month = day.slice(0, 7);
  return { start: `${month}-01`, end: addDays(`${monthFrom(month, 1)}-01`, -1) };
}

/** The first day of the period before or after the one that holds a day. */
export const neighbourOf = (view: CalendarView, day: string, step: -1 | 1): string =>
  view === "week" ? addDays(weekStart(day), 7 * step) : `${monthFrom(day.slice(0, 7), step)}-01`;

/** People, not absences: somebody may have two half days. */
export const awayOn = (absences: TeamAbsence[], day: string): number =>
  new Set(
    absences.filter(({ dateFrom, dateTo }) => dateFrom <= day && day <= dateTo).map(({ employee }) => employee.id),
  ).size;
