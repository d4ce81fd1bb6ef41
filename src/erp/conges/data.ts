import { useQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import type {
  AllocationRecord,
  AllocationState,
  LEAVE_ALLOCATION_FILTERS,
  LeavePage,
  LeaveRecord,
  LeaveState,
  LeaveSummary,
  TeamAbsences,
} from "@/contract/conges";
import { useDates } from "@/core/dates";
import { type ListSource, useRecord, useStatus, useTeamFormat } from "@/erp/framework";
import { erpRead } from "@/offline/reads";
import type { Tone } from "@/ui/theme";

const PAGE = 20;

export const useLeave = () => useRecord<LeaveRecord>("leave");
export const useAllocation = () => useRecord<AllocationRecord>("allocation");

/** The menu reads what this keeps: it shows its entry to those who approve. */
export const useLeaveSummary = (space: string) =>
  useQuery(erpRead<LeaveSummary>(space, ["conges", "summary"], "conges/summary"));
export const upcomingLeaves = (space: string) =>
  erpRead<LeavePage>(space, ["conges", "leaves", "upcoming"], "conges/leaves", {
    params: { filter: "upcoming", limit: 100 },
  });
export const pastLeaves = (space: string): ListSource<LeaveRecord> => ({
  key: ["erp", space, "conges", "leaves", "past"],
  path: `/erp/${space}/conges/leaves`,
  params: { filter: "past" },
  limit: PAGE,
});
export const leaveApprovals = (space: string, when: boolean) =>
  erpRead<LeavePage>(space, ["conges", "approvals"], "conges/approvals", { params: { limit: 100 }, when });
export const teamAbsences = (space: string, start: string, end: string) =>
  erpRead<TeamAbsences>(space, ["conges", "team", start, end], "conges/team", { params: { start, end } });

export type AllocationFilter = (typeof LEAVE_ALLOCATION_FILTERS)[number];
export const allocationList = (space: string, filter: AllocationFilter): ListSource<AllocationRecord> => ({
  key: ["erp", space, "conges", "allocations"],
  path: `/erp/${space}/conges/allocations`,
  params: { filter },
  limit: PAGE,
});

const LEAVE_TONES = {
  draft: "neutral",
  confirm: "info",
  validate1: "info",
  validate: "success",
  refuse: "attention",
} satisfies Record<LeaveState, Tone>;
const ALLOCATION_TONES = {
  confirm: "info",
  validate: "success",
  refuse: "attention",
} satisfies Record<AllocationState, Tone>;
export const useLeaveStatus = () => useStatus("erp.conges.states", LEAVE_TONES);

/** A state that this app doesn't know shows as it came. */
export function useAllocationStatus() {
  const status = useStatus("erp.conges.allocations.states", ALLOCATION_TONES);
  return (state: string) => {
    const { label, tone } = status(state);
    return { label: label || state, tone };
  };
}

/** When a leave is, and how long: the space counts, in the unit of its type. */
export function useLeaveTimes(space: string) {
  const t = useTranslations("erp.conges");
  const { weekday } = useDates();
  const { range, days, hoursLong } = useTeamFormat();
  const types = useLeaveSummary(space).data?.types;
  return (leave: LeaveRecord) => {
    const { halfDay, period, dateFrom, dateTo, type } = leave;
    const isInHours = types?.find(({ id }) => id === type.id)?.requestUnit === "hour";
    return {
      period: halfDay
        ? t("halfDayOf", { day: weekday(dateFrom), period: t(period === "pm" ? "pm" : "am") })
        : range(dateFrom, dateTo),
      duration: isInHours ? hoursLong(leave.hours) : days(leave.days),
    };
  };
}

/** Since when allocated days can be taken, or from when to when. */
export function useValidity() {
  const t = useTranslations("erp.conges.allocations");
  const { medium } = useDates();
  return ({ dateFrom, dateTo }: AllocationRecord) =>
    dateTo
      ? t("validityRange", { from: medium(dateFrom), to: medium(dateTo) })
      : t("validity", { from: medium(dateFrom) });
}
