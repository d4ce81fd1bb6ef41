// The hours that people spend on projects, week by week.
import { z } from "zod";
import { day, fromTexts, id, type Named, text } from "./fields";

export const timesheetsIsoDateSchema = day;
export const timesheetsWeekQuerySchema = fromTexts(z.object({ start: timesheetsIsoDateSchema.optional() }));
export const timesheetsTeamQuerySchema = timesheetsWeekQuerySchema;

const RANGE = "timesheet_hours_range";
export const TIMESHEET_HOURS = { min: 0.25, max: 24 } as const;
const entry = z.object({
  date: timesheetsIsoDateSchema,
  projectId: id,
  taskId: id.nullable().optional(),
  hours: z.number(RANGE).min(TIMESHEET_HOURS.min, RANGE).max(TIMESHEET_HOURS.max, RANGE),
  description: text(300).optional(),
});
export const timesheetsEntryInputSchema = fromTexts(entry);
export const timesheetsEntryPatchSchema = fromTexts(entry.partial());
export type TimesheetEntryBody = z.input<typeof entry>;

// Answers

export type TimesheetEntry = {
  id: number;
  date: string;
  project: Named;
  task: Named | null;
  hours: number; // decimal: 7.5 is seven and a half
  description: string;
  locked: boolean; // it comes from time off or a public holiday
};
export type TimesheetDay = { date: string; hours: number };
export type TimesheetWeek = {
  employee: Named | null; // none: the account is linked to nobody in the space
  entries: TimesheetEntry[];
  days: TimesheetDay[];
  total: number;
  canSeeTeam?: boolean;
};
export type TimesheetMember = { employee: Named; days: TimesheetDay[]; total: number };
export type TimesheetTeamWeek = { members: TimesheetMember[]; total: number };
export type TimesheetProject = Named & { customer: string | null; tasks: Named[] };
