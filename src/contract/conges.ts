// Time off: what employees ask for, what is left of each kind, and who is away.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import { day, erpListQuery, fromTexts, id, type ListPage, type Named, text } from "./fields";

/** Only the form of a day: 30 February passes. */
export const leaveIsoDateSchema = day;

/** Not sent yet; waiting; waiting for the second approval; approved; refused. */
export const LEAVE_STATES = ["draft", "confirm", "validate1", "validate", "refuse"] as const;
export type LeaveState = (typeof LEAVE_STATES)[number];
export const LEAVE_FILTERS = ["upcoming", "past", "all"] as const;
export const leaveListQuerySchema = erpListQuery(LEAVE_FILTERS, ["date_desc"]);

const refused = (path: string, message: string) => ({ path: [path], message });

export const leaveRequestInputSchema = fromTexts(
  z
    .object({
      typeId: id,
      dateFrom: leaveIsoDateSchema,
      dateTo: leaveIsoDateSchema,
      halfDay: z.boolean().default(false),
      period: z.enum(["am", "pm"]).default("am"),
      description: text(200).optional(),
    })
    .refine(({ dateFrom, dateTo }) => dateTo >= dateFrom, refused("dateTo", "leave_dates_order"))
    .refine(
      ({ dateFrom, dateTo, halfDay }) => !halfDay || dateTo === dateFrom,
      refused("dateTo", "leave_half_day_single"),
    ),
);
export const leaveCancelInputSchema = z.object({ reason: text(300).optional() });

export const LEAVE_TEAM_MAX_DAYS = 62; // both ends counted
const DAY = 86_400_000; // milliseconds
export const leaveTeamQuerySchema = z
  .object({ start: leaveIsoDateSchema, end: leaveIsoDateSchema })
  .refine(({ start, end }) => end >= start, refused("end", "leave_dates_order"))
  .refine(
    ({ start, end }) => (Date.parse(end) - Date.parse(start)) / DAY < LEAVE_TEAM_MAX_DAYS,
    refused("end", ERROR_CODES.validationFailed),
  );

export const LEAVE_ALLOCATION_STATES = ["confirm", "validate", "refuse"] as const;
export type AllocationState = (typeof LEAVE_ALLOCATION_STATES)[number];
export const LEAVE_ALLOCATION_FILTERS = ["mine", "approvals"] as const;
export const leaveAllocationListQuerySchema = erpListQuery(LEAVE_ALLOCATION_FILTERS, ["date_desc"]);
export const leaveAllocationRequestSchema = fromTexts(
  z.object({ typeId: id, days: z.number().min(0.5).max(365), description: text(200).optional() }),
);

// Answers

type Unit = "day" | "hour";
/** In its unit. `requested`: asked for, and not decided yet. */
export type LeaveBalance = { unit: Unit; allocated: number; taken: number; requested: number; available: number };
export type LeaveType = Named & {
  requestUnit: Unit;
  allowsHalfDay: boolean;
  balance: LeaveBalance | null; // none: it is taken without an allocation
};
export type LeaveSummary = {
  employee: { name: string } | null; // none: the account is linked to nobody in the space
  isApprover: boolean;
  toApprove: number;
  types: LeaveType[];
  allocationTypes: Named[]; // those of which employees may ask for more
};

export type LeaveRecord = {
  id: number;
  state: LeaveState;
  type: Named;
  employee: { name: string };
  dateFrom: string;
  dateTo: string;
  halfDay: boolean;
  period: "am" | "pm";
  days: number; // working days, as the space counts them
  hours: number;
  durationLabel?: string; // the same in the space's words
  description: string;
  needsSecondApproval: boolean;
  isMine: boolean;
  canApprove: boolean;
  canCancel: boolean;
};
export type LeavePage = ListPage<LeaveRecord>;

export type AllocationRecord = {
  id: number;
  state: AllocationState;
  type: Named;
  employee: { name: string };
  days: number;
  dateFrom: string;
  dateTo: string | null; // none: without an end
  description: string;
  isMine: boolean;
  canApprove: boolean;
};

/** Who is away, and when; never why. */
export type TeamAbsence = {
  employee: Named;
  department: string | null;
  dateFrom: string;
  dateTo: string;
  status: "approved" | "pending";
  halfDay: boolean;
};
export type TeamAbsences = { absences: TeamAbsence[] };
