// Projects with their stages and tasks.
import type { Named } from "../../src/contract/fields";
import {
  type MyTask,
  PROJETS_COLUMN_LIMIT,
  type ProjectBoard,
  type ProjectSummary,
  projetsListQuerySchema,
  projetsMyTasksQuerySchema,
  projetsTaskCreateSchema,
  projetsTaskStageSchema,
  projetsTaskUpdateSchema,
  type TaskRecord,
  type TaskState,
  type TaskSummary,
} from "../../src/contract/projets";
import { usersOf } from "../chatter";
import { day, now } from "../clock";
import type { Domain } from "../domain";
import { by, latest, pageOf } from "../lists";
import type { Space } from "../people";
import { records } from "../records";
import { get, patch, post, type SpaceCall } from "../routes";
import { type Row, table } from "../store";
import { contacts } from "./contacts";

type Project = Row & {
  name: string;
  managerId: number;
  customerId: number;
  dateStart: string | null;
  dateEnd: string | null;
};
type Task = Row & {
  name: string;
  projectId: number;
  stageId: number | null;
  state: TaskState;
  assigneeIds: number[];
  deadline: string | null;
  description: string;
  tagIds: number[];
  priority: boolean;
  allocatedHours: number | null;
  parentId: number | null;
  createdAt: string;
  updatedAt: string;
};
export const projects = table<Project>("project");
export const tasks = table<Task>("task");
const stages = table<Row & { name: string; projectId: number; folded: boolean }>("task-stage");
const tags = table<Row & { name: string }>("project-tag");

const isClosed = ({ state }: Pick<Task, "state">) => state === "done" || state === "canceled";
const isLate = (task: Task) => !isClosed(task) && !!task.deadline && task.deadline < day();
const ownId = ({ space, user }: SpaceCall) => usersOf(space).find(({ login }) => login === user.login)?.id ?? 0;
const plain = ({ id, name }: Named) => ({ id, name });
const stagesOf = (space: Space, project: number) => stages(space).where(({ projectId }) => projectId === project);

function card(space: Space, task: Task): TaskSummary {
  const { id, name, priority, deadline, state, assigneeIds, tagIds, stageId } = task;
  return {
    id,
    name,
    priority,
    deadline,
    late: isLate(task),
    state,
    assignees: usersOf(space)
      .filter((user) => assigneeIds.includes(user.id))
      .map((user) => ({ userId: user.id, name: user.name })),
    tags: tags(space)
      .where((tag) => tagIds.includes(tag.id))
      .map(plain),
    stageId,
  };
}

function summary(call: SpaceCall, { id, name, managerId, customerId, dateStart, dateEnd }: Project): ProjectSummary {
  const { space } = call;
  const open = tasks(space).where((task) => task.projectId === id && !isClosed(task));
  const me = ownId(call);
  return {
    id,
    name,
    manager: usersOf(space).find((user) => user.id === managerId)?.name ?? null,
    customer: contacts(space).find(customerId)?.name ?? null,
    dateStart,
    dateEnd,
    openTasks: open.length,
    lateTasks: open.filter(isLate).length,
    myTasks: open.filter(({ assigneeIds }) => assigneeIds.includes(me)).length,
  };
}

function board(call: SpaceCall, project: Project): ProjectBoard {
  const { space } = call;
  const own = tasks(space).where(({ projectId }) => projectId === project.id);
  const at = (stage: number | null) => own.filter(({ stageId }) => stageId === stage).map((task) => card(space, task));
  return {
    project: summary(call, project),
    columns: stagesOf(space, project.id).map(({ id, name, folded }) => {
      const cards = at(id);
      return { id, name, folded, total: cards.length, tasks: cards.slice(0, PROJETS_COLUMN_LIMIT) };
    }),
    unstaged: at(null),
  };
}

const fresh = () => now().toISOString();

const task = records({
  path: "projets/tasks",
  table: tasks,
  query: projetsMyTasksQuerySchema,
  label: ({ name }) => name,
  state: ({ state }) => state,
  chatter: "task",
  list: {
    rows: (_, call) =>
      tasks(call.space)
        .where(({ assigneeIds }) => assigneeIds.includes(ownId(call)))
        .map((row) => ({ ...row, project: projects(call.space).get(row.projectId).name })),
    search: ({ name, project }) => [name, project],
    filters: { open: (row) => !isClosed(row), late: isLate, done: isClosed },
    sorts: { deadline: by(({ deadline }) => deadline ?? "9999"), updated: latest(({ updatedAt }) => updatedAt) },
    item: (row, { space }): MyTask => ({
      ...card(space, row),
      project: { name: row.project },
      closed: isClosed(row),
    }),
  },
  detail(row, { space, may }): Omit<TaskRecord, "id" | "writeDate" | "links"> {
    const { projectId, stageId, allocatedHours, description, createdAt, updatedAt } = row;
    return {
      ...card(space, row),
      project: plain(projects(space).get(projectId)),
      stageName: stages(space).find(stageId)?.name ?? null,
      stages: stagesOf(space, projectId).map(plain),
      closed: isClosed(row),
      allocatedHours,
      description,
      canEdit: may("write"),
      createdAt,
      updatedAt,
    };
  },
  update: {
    schema: projetsTaskUpdateSchema,
    run: (row, { stageId, ...body }, { space }) => tasks(space).change(row, { ...body, updatedAt: fresh() }),
  },
});

const NAMES = [
  "Rayonnage du fond",
  "Affiches de janvier",
  "Étiquettes de prix",
  "Tri des périmés",
  "Devis du menuisier",
];
const STAGES = ["À faire", "En cours", "À vérifier", "Terminé"];

export const projetsDomain: Domain = {
  slug: "projets",
  app: "projets",
  records: [task],
  links: [
    {
      from: task.path,
      key: "subtasks",
      to: task,
      rows: (id, space) => tasks(space).where(({ parentId }) => parentId === id),
    },
  ],
  routes: [
    get("projets/projects", projetsListQuerySchema, (query, call) => {
      const rules = {
        search: ({ name }: ProjectSummary) => [name],
        filters: { mine: ({ myTasks }: ProjectSummary) => myTasks > 0 },
        sorts: { name: by(({ name }: ProjectSummary) => name) },
      };
      const all = projects(call.space)
        .all()
        .map((project) => summary(call, project));
      return pageOf(all, query, rules, (project) => project);
    }),
    get("projets/projects/:id/board", null, (_, call) => board(call, projects(call.space).get(Number(call.params.id)))),
    post(
      "projets/projects/:id/tasks",
      projetsTaskCreateSchema,
      ({ stageId, allocatedHours = null, deadline = null, ...body }, call) => {
        const { space, params } = call;
        const { id: projectId } = projects(space).get(Number(params.id));
        const made = tasks(space).add({
          ...body,
          projectId,
          deadline,
          allocatedHours,
          stageId: stageId ?? stagesOf(space, projectId).find(({ folded }) => !folded)?.id ?? null,
          state: "in_progress",
          parentId: null,
          createdAt: fresh(),
          updatedAt: fresh(),
        });
        return task.answer(made, call);
      },
      { right: "create" },
    ),
    patch(
      "projets/tasks/:id/stage",
      projetsTaskStageSchema,
      ({ stageId }, call) => {
        const { space, params } = call;
        const moved = tasks(space).get(Number(params.id));
        tasks(space).change(moved, { stageId: stages(space).get(stageId).id, updatedAt: fresh() });
        return task.answer(moved, call);
      },
      { right: "write" },
    ),
  ],
  lookups: {
    "task-stage": {
      rows: (space) => stages(space).all(),
      option: ({ name }: Named) => ({ label: name }),
      isBelow: ({ projectId }: { projectId: number }, project) => projectId === project,
    },
    "project-tag": {
      rows: (space) => tags(space).all(),
      option: ({ name }: Named) => ({ label: name }),
      create: (name, space) => tags(space).add({ name }),
    },
  },
  sample(space, { times, int, pick, chance, day: between }) {
    for (const name of ["Travaux", "Marketing", "Urgent", "Achats"]) tags(space).add({ name });
    const people = usersOf(space).map(({ id }) => id);
    for (const name of ["Nouvelle boutique de Goma", "Campagne de janvier", "Inventaire annuel", "Site web"]) {
      const { id: projectId } = projects(space).add({
        name,
        managerId: pick(people),
        customerId: 0,
        dateStart: between(-40, -10),
        dateEnd: chance(0.7) ? between(10, 90) : null,
      });
      const own = STAGES.map((stage, index) =>
        stages(space).add({ name: stage, projectId, folded: index === STAGES.length - 1 }),
      );
      const first = tasks(space).all().length + 1;
      times(int(8, 24), (index) => {
        const stage = int(0, STAGES.length - 1);
        const state = stage === STAGES.length - 1 ? "done" : pick(["in_progress", "in_progress", "waiting"] as const);
        tasks(space).add({
          name: `${pick(NAMES)} ${index + 1}`,
          projectId,
          stageId: own[stage]!.id,
          state,
          assigneeIds: people.filter(() => chance(0.4)),
          deadline: chance(0.6) ? between(-10, 40) : null,
          description: chance(0.3) ? "Voir les photos du chantier." : "",
          tagIds: chance(0.4) ? [int(1, 4)] : [],
          priority: chance(0.2),
          allocatedHours: chance(0.4) ? int(1, 12) : null,
          parentId: index % 5 === 4 ? first + index - 2 : null,
          createdAt: `${between(-40, -20)}T08:00:00Z`,
          updatedAt: `${between(-15, -1)}T08:00:00Z`,
        });
      });
    }
  },
};
