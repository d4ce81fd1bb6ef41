/*
 * Defines what the opportunity screens read: one record, the board and the list of planned
 * activities. It also words a due date, so that screens need not choose the text by state
 * themselves.
 */
import {
  CRM_ACTIVITY_FILTERS,
  type CrmActivity,
  type CrmActivityScope,
  type CrmLead,
  type CrmPipeline,
  type PlannedState,
} from "@/contract/crm";
import { useDates } from "@/core/dates";
import { type ListSource, useGroupTexts, useRecord } from "@/erp/framework";
import { erpRead } from "@/offline/reads";

export const useLead = (id?: number) => useRecord<CrmLead>("lead", id);

/**
 * The key holds q and mine, so each search and scope is cached apart. A false mine stays in the
 * key but is not sent. fresh is not part of the key, so callers with different values share one
 * entry.
 */
export const pipeline = (space: string, q: string, mine: boolean, fresh?: number) =>
  erpRead<CrmPipeline>(space, ["crm", "pipeline", { q, mine }], "crm/pipeline", {
    params: { q, mine: mine || undefined },
    keep: true,
    ...(fresh && { fresh }),
  });

export const plannedList = (space: string, scope: CrmActivityScope): ListSource<CrmActivity> => ({
  key: ["erp", space, "crm", "activities", "list"],
  path: `/erp/${space}/crm/activities`,
  params: { scope },
  filters: CRM_ACTIVITY_FILTERS,
  filterIn: false,
  sort: () => "deadline",
});

/** When the next activity is due. */
export function usePlannedText() {
  const text = useGroupTexts("erp.crm.activity");
  const dates = useDates();
  // Falls back to an empty string when a state has no text, which callers can test as falsy.
  return ({ state, date }: { state: PlannedState; date: string }) => text(state, { date: dates.dayMonth(date) }) ?? "";
}
