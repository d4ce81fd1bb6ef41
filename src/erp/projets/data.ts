import {
  type MyTask,
  PROJETS_MY_TASK_FILTERS,
  type ProjectBoard,
  type ProjectSummary,
  type TaskRecord,
  type TaskState,
  type TaskSummary,
} from "@/contract/projets";
import { type ListSource, ONE_READ, useRecord } from "@/erp/framework";
import { erpRead } from "@/offline/reads";
import type { Tone } from "@/ui/theme";

export const useTask = () => useRecord<TaskRecord>("task");

export const projectList = (space: string): ListSource<ProjectSummary> => ({
  ...ONE_READ,
  key: ["erp", space, "projets", "projects"],
  path: `/erp/${space}/projets/projects`,
  filters: ["all", "mine"],
});
export const boardKey = (space: string, project: number) => ["erp", space, "projets", "board", project];
export const projectBoard = (space: string, project: number) =>
  erpRead<ProjectBoard>(space, ["projets", "board", project], `projets/projects/${project}/board`, {
    when: project > 0,
  });
export const myTaskList = (space: string): ListSource<MyTask> => ({
  key: ["erp", space, "projets", "tasks"],
  path: `/erp/${space}/projets/tasks`,
  filters: PROJETS_MY_TASK_FILTERS,
  sort: (filter) => (filter === "done" ? "updated" : "deadline"),
});

/** A task under way says nothing of its state. */
export const STATE_TONES: Partial<Record<TaskState, Tone>> = {
  done: "success",
  approved: "success",
  changes_requested: "attention",
  waiting: "neutral",
  canceled: "neutral",
};

/** The board with a card first in another stage. Stages that it doesn't touch stay the same objects. */
export function moveCard(board: ProjectBoard, taskId: number, stageId: number): ProjectBoard {
  const holds = (tasks: TaskSummary[]) => tasks.some(({ id }) => id === taskId);
  const task = [...board.unstaged, ...board.columns.flatMap(({ tasks }) => tasks)].find(({ id }) => id === taskId);
  if (!task) return board;
  const without = (tasks: TaskSummary[]) => tasks.filter(({ id }) => id !== taskId);
  return {
    ...board,
    unstaged: without(board.unstaged),
    columns: board.columns.map((column) => {
      const { id, tasks, total } = column;
      const isHere = holds(tasks);
      if (id === stageId)
        return isHere ? column : { ...column, tasks: [{ ...task, stageId }, ...tasks], total: total + 1 };
      return isHere ? { ...column, tasks: without(tasks), total: Math.max(0, total - 1) } : column;
    }),
  };
}
