// Meetings, and who comes to them.
import { z } from "zod";
import { fromTexts, ids, text } from "./fields";
import { isoDaySchema } from "./todo";

export const AGENDA_ANSWERS = ["accepted", "declined", "tentative", "needsAction"] as const;
export type AgendaAnswer = (typeof AGENDA_ANSWERS)[number]; // "needsAction": none yet
export const AGENDA_RANGE_MAX_DAYS = 62;

const REFUSED = "validation_failed";
const refused = (field: string) => ({ path: [field], message: REFUSED });
const DAY = 86_400_000; // milliseconds

export const agendaRangeQuerySchema = fromTexts(
  z
    .object({ from: isoDaySchema, to: isoDaySchema, filter: z.enum(["mine", "all"]).default("mine") })
    .refine(({ from, to }) => {
      const days = (Date.parse(to) - Date.parse(from)) / DAY;
      return days >= 0 && days <= AGENDA_RANGE_MAX_DAYS;
    }, refused("to")),
);

export const agendaTimeSchema = z.string().regex(/^([01]\d|2[0-3]):[0-5]\d$/, REFUSED);
export const agendaEventCreateSchema = z
  .object({
    name: text(200, 1),
    date: isoDaySchema,
    allDay: z.boolean().default(false),
    startTime: agendaTimeSchema.optional(),
    endTime: agendaTimeSchema.optional(),
    endDate: isoDaySchema.optional(), // of several whole days
    location: text(200).default(""),
    description: text(5000).default(""),
    attendeeIds: ids(50).default([]),
  })
  .refine(({ allDay, date, endDate }) => !allDay || !endDate || endDate >= date, refused("endDate"))
  .refine(({ allDay, startTime }) => allDay || startTime, refused("startTime"))
  .refine(({ allDay, startTime = "", endTime }) => allDay || (endTime && endTime > startTime), refused("endTime"));
export const agendaAnswerSchema = z.object({ answer: z.enum(["accepted", "declined", "tentative"]) });

// Answers

type Span = {
  id: number;
  name: string;
  start: string; // instants
  stop: string;
  startDate: string; // the days that it covers
  stopDate: string;
  allDay: boolean;
  location: string | null;
  myAnswer: AgendaAnswer | "" | null; // empty: none
};
export type AgendaEvent = Span & { attendeeCount: number };
export type AgendaAttendee = { partnerId: number; name: string; organizer: boolean; answer: AgendaAnswer };
export type AgendaEventDetail = Span & {
  organizer: string | null;
  videoUrl: string | null;
  mine: boolean; // the person is among the attendees
  attendees: AgendaAttendee[];
  description: string | null;
};
/** Somebody who can be invited or written to. */
export type Person = { userId: number; partnerId: number; name: string };
