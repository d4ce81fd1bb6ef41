import type { ProjectBoard, TaskSummary } from "@/contract/projets";
import { applyPatches, patch } from "@/erp/framework/writes/cachePatch";
import { queryClient } from "@/offline/queryClient";
import { boardKey, moveCard } from "./data";

const aTask = (id: number, stageId: number | null) => ({ id, stageId, name: `Tâche ${id}` }) as TaskSummary;
const aColumn = (id: number, total: number, ...tasks: number[]) => ({
  ...{ id, name: `Étape ${id}`, folded: false, total },
  tasks: tasks.map((task) => aTask(task, id)),
});
const board = {
  project: { id: 1, name: "Goma" },
  unstaged: [aTask(5, null)],
  columns: [aColumn(1, 40, 1, 2), aColumn(2, 1, 3), aColumn(3, 0)],
} as unknown as ProjectBoard;
const shown = ({ unstaged, columns }: ProjectBoard) => [
  unstaged.map(({ id }) => id),
  ...columns.map(({ tasks, total }) => [total, ...tasks.map(({ id, stageId }) => `${id}:${stageId}`)]),
];

test.each<[string, number, number, unknown[]]>([
  ["to the head of another stage", 2, 2, [[5], [39, "1:1"], [2, "2:2", "3:2"], [0]]],
  ["out of those without a stage", 5, 3, [[], [40, "1:1", "2:1"], [1, "3:2"], [1, "5:3"]]],
  ["where it is already", 3, 2, [[5], [40, "1:1", "2:1"], [1, "3:2"], [0]]],
  ["that the board doesn't hold", 99, 2, [[5], [40, "1:1", "2:1"], [1, "3:2"], [0]]],
])("a card moves %s", (_, task, stage, expected) => {
  expect(shown(moveCard(board, task, stage))).toEqual(expected);
});

test("a refused move takes its own card back, and no other", () => {
  const key = boardKey("kivu", 1);
  queryClient.setQueryData(key, board);
  const move = (task: number, stage: number) =>
    applyPatches([patch<ProjectBoard>(key, (held) => moveCard(held, task, stage))]);
  const takeBack = move(1, 2);
  move(2, 3);
  takeBack();
  expect(shown(queryClient.getQueryData(key)!)).toEqual([[5], [39, "1:1"], [1, "3:2"], [1, "2:3"]]);
  queryClient.clear(); // its timers would keep the run alive
});
