// Projects, their boards and tasks.
import { z } from "zod";
import { amount, erpListQuery, fromTexts, id, ids, type Named, type RecordLink, text, withWriteDate } from "./fields";
import { isoDaySchema } from "./todo";

export const projetsListQuerySchema = erpListQuery(["all", "mine"], ["name"]);
export const PROJETS_TASK_STATES = [
  "in_progress",
  "changes_requested",
  "approved",
  "waiting",
  "done",
  "canceled",
] as const;
export type TaskState = (typeof PROJETS_TASK_STATES)[number];
export const PROJETS_TASK_WRITABLE_STATES = [
  "in_progress",
  "changes_requested",
  "approved",
  "done",
  "canceled",
] as const;
export const PROJETS_COLUMN_LIMIT = 80; // cards that travel of one stage
export const PROJETS_TASK_HOURS_MAX = 10000;
export const PROJETS_MY_TASK_FILTERS = ["open", "late", "done", "all"] as const;
export const projetsMyTasksQuerySchema = erpListQuery(PROJETS_MY_TASK_FILTERS, ["deadline", "updated"]);

const task = z.object({
  name: text(200, 1),
  stageId: id.optional(),
  assigneeIds: ids(20).default([]),
  deadline: isoDaySchema.nullish(),
  description: text(5000).default(""),
  tagIds: ids(20).default([]),
  priority: z.boolean().default(false),
  allocatedHours: amount(PROJETS_TASK_HOURS_MAX).optional(),
});
export const projetsTaskCreateSchema = fromTexts(task);
export const projetsTaskUpdateSchema = withWriteDate(task.extend({ state: z.enum(PROJETS_TASK_WRITABLE_STATES) }));
export const projetsTaskStageSchema = z.object({ stageId: id });

// Answers

export type ProjectSummary = Named & {
  manager: string | null;
  customer: string | null;
  dateStart: string | null;
  dateEnd: string | null;
  openTasks: number;
  lateTasks: number;
  myTasks: number;
};
export type Assignee = { userId: number; name: string };
export type TaskSummary = Named & {
  priority: boolean;
  deadline: string | null;
  late: boolean;
  state: TaskState;
  assignees: Assignee[];
  tags: Named[];
  stageId: number | null;
};
export type StageColumn = Named & { folded: boolean; total: number; tasks: TaskSummary[] };
export type ProjectBoard = {
  project: Pick<ProjectSummary, "name" | "manager" | "openTasks" | "lateTasks">;
  columns: StageColumn[];
  unstaged: TaskSummary[];
};
export type MyTask = Pick<TaskSummary, "id" | "name" | "deadline" | "late" | "priority" | "state"> & {
  project: { name: string };
  closed: boolean;
};
export type TaskRecord = TaskSummary & {
  project: Named;
  stageName: string | null;
  stages: Named[];
  closed: boolean;
  allocatedHours: number | null;
  description: string;
  links: RecordLink[]; // "subtasks"
  canEdit: boolean;
  writeDate: string;
  createdAt?: string;
  updatedAt?: string;
};
