// The hours that people spend on projects.
import { z } from "zod";
import {
  type TimesheetDay,
  type TimesheetEntry,
  type TimesheetProject,
  type TimesheetTeamWeek,
  type TimesheetWeek,
  timesheetsEntryInputSchema,
  timesheetsEntryPatchSchema,
  timesheetsTeamQuerySchema,
  timesheetsWeekQuerySchema,
} from "../../src/contract/feuilles-de-temps";
import { day } from "../clock";
import type { Domain } from "../domain";
import { sum } from "../money";
import type { Space } from "../people";
import { denied, invalid, refuse } from "../refusals";
import { del, get, patch, post, type SpaceCall } from "../routes";
import { type Row, table } from "../store";
import { contacts } from "./contacts";
import { type Worker, workerOf, workers } from "./employes";
import { projects, tasks } from "./projets";

type Entry = Row & {
  workerId: number;
  date: string;
  projectId: number;
  taskId: number | null;
  hours: number;
  description: string;
  isLocked: boolean;
};
export const entries = table<Entry>("timesheet-entry");

const mondayOf = (date: string) => day(-((new Date(date).getUTCDay() + 6) % 7), new Date(`${date}T12:00Z`));
const daysFrom = (monday: string) => Array.from({ length: 7 }, (_, index) => day(index, new Date(`${monday}T12:00Z`)));
const hoursOf = (rows: Entry[]) => sum(rows, ({ hours }) => hours);
const named = ({ id, name }: { id: number; name: string }) => ({ id, name });

function weekOf(space: Space, worker: Worker, start: string) {
  const dates = daysFrom(start);
  const rows = entries(space).where(({ workerId, date }) => workerId === worker.id && dates.includes(date));
  const days: TimesheetDay[] = dates.map((date) => ({ date, hours: hoursOf(rows.filter((row) => row.date === date)) }));
  return { employee: named(worker), rows, days, total: hoursOf(rows) };
}

const entryRecord = (space: Space, row: Entry): TimesheetEntry => {
  const task = tasks(space).find(row.taskId);
  const { id, date, hours, description, isLocked: locked } = row;
  return {
    id,
    date,
    project: named(projects(space).get(row.projectId)),
    task: task ? named(task) : null,
    hours,
    description,
    locked,
  };
};

function weekAnswer({ space, user }: SpaceCall, worker: Worker | undefined, start = day()): TimesheetWeek {
  const canSeeTeam = !!user.isManager;
  const monday = mondayOf(start);
  if (!worker) {
    const days = daysFrom(monday).map((date) => ({ date, hours: 0 }));
    return { employee: null, entries: [], days, total: 0, canSeeTeam };
  }
  const { rows, ...week } = weekOf(space, worker, monday);
  return { ...week, entries: rows.map((row) => entryRecord(space, row)), canSeeTeam };
}

type Booked = Partial<Pick<Entry, "projectId" | "taskId">>;
function mustBeBookable(space: Space, { projectId, taskId }: Booked) {
  const wrong = (path: string) => invalid({ path, message: "validation_failed" });
  if (!projects(space).find(projectId)) wrong("projectId");
  if (taskId && tasks(space).find(taskId)?.projectId !== projectId) wrong("taskId");
}

function ownEntry({ space, user, params }: SpaceCall): Entry {
  const entry = entries(space).get(Number(params.id));
  if (entry.workerId !== workerOf(space, user.login)?.id) denied();
  if (entry.isLocked) refuse("timesheet_locked");
  return entry;
}

export const timesheetsDomain: Domain = {
  slug: "feuilles-de-temps",
  routes: [
    get("feuilles-de-temps/week", timesheetsWeekQuerySchema, ({ start }, call) =>
      weekAnswer(call, workerOf(call.space, call.user.login), start),
    ),
    get(
      "feuilles-de-temps/team",
      timesheetsTeamQuerySchema,
      ({ start = day() }, { space, user }): TimesheetTeamWeek => {
        const members = workers(space)
          .where(({ leftOn, login }) => !leftOn && (user.isManager || login === user.login))
          .map((worker) => weekOf(space, worker, mondayOf(start)))
          .filter(({ total }) => total > 0)
          .map(({ employee, days, total }) => ({ employee, days, total }));
        return { members, total: sum(members, ({ total }) => total) };
      },
    ),
    get("feuilles-de-temps/team/:id", timesheetsTeamQuerySchema, ({ start }, call) => {
      const worker = workers(call.space).get(Number(call.params.id));
      if (!call.user.isManager && worker.login !== call.user.login) denied();
      return weekAnswer(call, worker, start);
    }),
    get("feuilles-de-temps/projects", null, (_, { space }): TimesheetProject[] =>
      projects(space)
        .all()
        .map(({ id, name, customerId }) => ({
          id,
          name,
          customer: contacts(space).find(customerId)?.name ?? null,
          tasks: tasks(space)
            .where(({ projectId, state }) => projectId === id && state !== "done" && state !== "canceled")
            .map(named),
        })),
    ),
    // Whoever has an employee record logs time: no right of the space is needed.
    post("feuilles-de-temps/entries", timesheetsEntryInputSchema, (body, { space, user }) => {
      const { id: workerId } = workerOf(space, user.login) ?? refuse("employee_missing");
      mustBeBookable(space, body);
      const { taskId = null, description = "" } = body;
      return entryRecord(space, entries(space).add({ ...body, taskId, description, workerId, isLocked: false }));
    }),
    patch("feuilles-de-temps/entries/:id", timesheetsEntryPatchSchema, (body, call) => {
      const entry = ownEntry(call);
      mustBeBookable(call.space, { projectId: entry.projectId, taskId: entry.taskId, ...body });
      return entryRecord(call.space, entries(call.space).change(entry, body));
    }),
    del("feuilles-de-temps/entries/:id", z.object({}), (_, call) => entries(call.space).remove(ownEntry(call))),
  ],
  sample(space, { times, int, pick, chance }) {
    const known = projects(space).all();
    if (!known.length) return;
    const people = workers(space).all().slice(0, 9);
    for (const { id: workerId } of people)
      times(24, (index) => {
        const date = day(-index);
        if (new Date(date).getUTCDay() === 0) return;
        const isLocked = chance(0.06);
        times(isLocked ? 1 : int(0, 2), () => {
          const { id: projectId } = pick(known);
          const open = tasks(space).where((task) => task.projectId === projectId && task.state === "in_progress");
          entries(space).add({
            workerId,
            date,
            projectId,
            taskId: !isLocked && open.length && chance(0.7) ? pick(open).id : null,
            hours: isLocked ? 8 : int(2, 18) / 4,
            description: isLocked ? "" : pick(["", "Mise en rayon", "Réunion avec le menuisier", "Étiquettes"]),
            isLocked,
          });
        });
      });
  },
};
