import type { TimesheetDay, TimesheetEntry, TimesheetEntryBody, TimesheetProject } from "@/contract/feuilles-de-temps";
import type { Named } from "@/contract/fields";
import { cents } from "@/core/round";
import type { Unread } from "@/erp/framework";

export type WaitingEntry = TimesheetEntry & { waits?: "create" | "update" | "delete"; isLeaving?: true };
type Write = Pick<Unread, "method" | "path" | "body" | "made" | "phase">;
type Names = { projects?: TimesheetProject[]; unknown: string }; // unknown: in place of a project's name

/**
 * A week's entries as they will be once it is read again after all that waits on the phone. What is removed stays, marked,
 * until the space has it. What the space took lately is drawn as if it had been read.
 */
export function withWaiting(entries: TimesheetEntry[], writes: Write[], path: string, names: Names): WaitingEntry[] {
  const rows: WaitingEntry[] = [...entries];
  const blank = { date: "", project: { id: 0, name: names.unknown }, task: null, hours: 0, description: "" };
  for (const { method, path: own, body, made: madeId = -rows.length - 1, phase } of writes) {
    const waits = (kind: NonNullable<WaitingEntry["waits"]>) =>
      phase === "sent" ? {} : { waits: kind, ...(phase === "leaving" && { isLeaving: true as const }) };
    const values = (body ?? {}) as Partial<TimesheetEntryBody>;
    const at = rows.findIndex(({ id }) => own === `${path}/${id}`);
    const row = rows[at];
    const made = (id: number) => applied({ ...blank, id, locked: false }, values, names);
    if (method === "POST" && own === path) rows.push({ ...made(madeId), ...waits("create") });
    else if (method === "PATCH" && row) rows[at] = { ...applied(row, values, names), ...waits("update") };
    else if (method === "DELETE" && row && phase === "sent") rows.splice(at, 1);
    else if (method === "DELETE" && row) rows[at] = { ...row, ...waits("delete") };
    // Of another week, perhaps moved to this one.
    else if (method === "PATCH" && values.date && own.startsWith(`${path}/`))
      rows.push({ ...made(Number(own.slice(path.length + 1))), ...waits("update") });
  }
  return rows;
}

function applied(entry: TimesheetEntry, values: Partial<TimesheetEntryBody>, { projects = [] }: Names): TimesheetEntry {
  const { projectId, taskId, date = entry.date, hours = entry.hours, description = entry.description } = values;
  const named = (rows: Named[], id: number, name: string) => ({
    id,
    name: rows.find((row) => row.id === id)?.name ?? name,
  });
  const project = projectId ? named(projects, projectId, entry.project.name) : entry.project;
  const tasks = projects.flatMap((one) => one.tasks);
  const task = taskId === undefined ? entry.task : taskId ? named(tasks, taskId, "") : null;
  return { ...entry, date, hours, description, project, task };
}

export type ShownDay = TimesheetDay & { waits: boolean };

/** What is removed no longer counts. */
export function daysOf(dates: string[], entries: WaitingEntry[]): ShownDay[] {
  return dates.map((date) => {
    const own = entries.filter((entry) => entry.date === date && entry.waits !== "delete");
    return { date, hours: hoursOf(own), waits: own.some(({ waits, isLeaving }) => waits && !isLeaving) };
  });
}

/** To the hundredth: 0.1 and 0.2 are 0.3. */
export const hoursOf = (rows: { hours: number }[]): number => cents(rows.reduce((sum, { hours }) => sum + hours, 0));
