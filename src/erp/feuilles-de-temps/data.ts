import { type UseQueryResult, useQuery } from "@tanstack/react-query";
import { useState } from "react";
import type { TimesheetEntry, TimesheetProject, TimesheetTeamWeek, TimesheetWeek } from "@/contract/feuilles-de-temps";
import { weekStart } from "@/core/dates";
import { type ErpRecord, useIsWriting, useWaiting } from "@/erp/framework";
import { erpRead, putAnswer } from "@/offline/reads";
import { withWaiting } from "./waitingEntries";

const APP = "feuilles-de-temps";
const PROJECTS_FRESH = 600_000; // milliseconds

export const entriesPath = (space: string) => `/erp/${space}/${APP}/entries`;
const canSeeTeamKey = (space: string) => ["erp", space, APP, "can-see-team"];

/** Each week also tells whether the person may see the team's: the menu reads what this keeps. */
const weekRead = (space: string, key: (string | number)[], path: string, start: string, when = true) =>
  erpRead<TimesheetWeek>(space, [APP, ...key, start], `${APP}/${path}`, {
    params: { start },
    when,
    onAnswer: ({ canSeeTeam }) => {
      if (canSeeTeam !== undefined) putAnswer(canSeeTeamKey(space), canSeeTeam);
    },
  });
export const ownWeek = (space: string, monday: string, when?: boolean) =>
  weekRead(space, ["week"], "week", monday, when);
export const memberWeek = (space: string, employee: number, monday: string) =>
  weekRead(space, ["member", employee], `team/${employee}`, monday, employee > 0);
export const teamWeek = (space: string, monday: string) =>
  erpRead<TimesheetTeamWeek>(space, [APP, "team", monday], `${APP}/team`, { params: { start: monday } });
export const timesheetProjects = (space: string) =>
  erpRead<TimesheetProject[]>(space, [APP, "projects"], `${APP}/projects`, { fresh: PROJECTS_FRESH });

/** As the last week that was read told it; nothing before. */
export const useCanSeeTeam = (space: string) =>
  useQuery<boolean>({ queryKey: canSeeTeamKey(space), enabled: false }).data;

/** An entry has no address of its own: it is read as a part of the week that holds its day. Corrections that wait are in it. */
export function useEntry(space: string, id: number, date: string): ErpRecord<TimesheetEntry> {
  const read = ownWeek(space, weekStart(date), id > 0);
  const week = useQuery(read);
  const found = week.data?.entries.find((entry) => entry.id === id);
  const [kept, setKept] = useState(found); // while it is being removed
  if (found && found !== kept) setKept(found);
  const stored = found ?? kept; // neither, where it was moved to this week and that waits
  const path = id ? `${entriesPath(space)}/${id}` : entriesPath(space);
  const unread = useWaiting(entriesPath(space), read.queryKey).filter(
    (write) => write.path === path || write.made === id,
  );
  const waiting = unread.filter(({ method, phase }) => method !== "DELETE" || phase === "waiting"); // its screen is on its way out
  const names = { projects: useQuery(timesheetProjects(space)).data, unknown: "" };
  const entries = withWaiting(stored ? [stored] : [], waiting, entriesPath(space), names);
  const data = id ? entries.find((entry) => entry.id === id) : undefined;
  const key = ["erp", space, APP, "entry", id];
  return {
    space,
    id,
    path,
    key,
    refresh: ["week", "team", "member"].map((part) => ["erp", space, APP, part]),
    list: `/erp/${space}/${APP}`,
    query: { ...week, data } as UseQueryResult<TimesheetEntry>,
    data,
    pending: data?.waits === "delete", // corrections may follow one another
    isSent: false,
    isWriting: useIsWriting(key),
  };
}
