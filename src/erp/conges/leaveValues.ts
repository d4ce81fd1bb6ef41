import type { LeaveType } from "@/contract/conges";

export type LeaveValues = {
  typeId: number | null;
  dateFrom: string | null;
  dateTo: string | null;
  halfDay: boolean;
  period: "am" | "pm";
  description: string;
};

/** A half day that was chosen for another type doesn't count for one that has none. */
export function leaveBody(values: LeaveValues, types: LeaveType[]) {
  const { typeId, dateFrom, dateTo, period, description } = values;
  const halfDay = values.halfDay && !!types.find(({ id }) => id === typeId)?.allowsHalfDay;
  return {
    typeId,
    dateFrom,
    dateTo: halfDay ? dateFrom : (dateTo ?? dateFrom),
    halfDay,
    period,
    description: description.trim() || undefined,
  };
}
