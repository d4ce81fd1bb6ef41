import type { TodoItem, TodoListAnswer } from "@/contract/todo";
import { applyPatches } from "@/erp/framework/writes/cachePatch";
import { queryClient } from "@/offline/queryClient";
import { ticked } from "./data";

const listKey = (filter: string, q = "") => ["erp", "kivu", "todo", "list", { filter, q }];
const aTodo = (id: number, more: Partial<TodoItem> = {}): TodoItem => ({
  ...{ id, name: `To-do ${id}`, deadline: null, late: false, done: false, priority: false, description: "" },
  ...more,
});
const hold = (key: unknown[], items: TodoItem[], counts = { open: 2, done: 1 }) =>
  queryClient.setQueryData(key, { pages: [{ items, total: items.length, counts }], pageParams: [0] });
const shown = (...list: Parameters<typeof listKey>) => {
  const { items, total, counts } = queryClient.getQueryData<{ pages: TodoListAnswer[] }>(listKey(...list))!.pages[0]!;
  return [items.map(({ id, done, late }) => `${id}${done ? " done" : ""}${late ? " late" : ""}`), total, counts];
};
const lists = () => [shown("open"), shown("open", "gants"), shown("done"), shown("done", "caisse")];

const late = aTodo(7, { late: true });
beforeEach(() => {
  queryClient.clear();
  hold(listKey("open"), [late, aTodo(8)]);
  hold(listKey("open", "gants"), [late]);
  hold(listKey("done"), [aTodo(9, { done: true })]);
  hold(listKey("done", "caisse"), [], { open: 0, done: 0 });
});
afterAll(() => queryClient.clear()); // its timers would keep the run alive

test("a tick moves the to-do in every list that the phone holds; refused, it moves back", () => {
  const before = lists();
  const takeBack = applyPatches(ticked("kivu", late));
  expect(lists()).toEqual([
    [["8"], 1, { open: 1, done: 2 }],
    [[], 0, { open: 1, done: 2 }],
    [["7 done", "9 done"], 2, { open: 1, done: 2 }],
    [["7 done"], 1, { open: 0, done: 1 }],
  ]);
  expect(queryClient.getQueryData(["erp", "kivu", "todo", "item", 7])).toMatchObject({ done: true, late: false });
  takeBack();
  expect(lists()).toEqual(before);
  expect(queryClient.getQueryData(["erp", "kivu", "todo", "item", 7])).toMatchObject({ done: false, late: true });
});

test("a tick taken back goes home again, and leaves a later one where it is", () => {
  const done = aTodo(9, { done: true });
  const takeBack = applyPatches(ticked("kivu", late));
  applyPatches(ticked("kivu", done));
  expect(shown("open")).toEqual([["9", "8"], 2, { open: 2, done: 1 }]);
  takeBack();
  expect(shown("open")).toEqual([["9", "7 late", "8"], 3, { open: 3, done: 0 }]);
  expect(shown("done")).toEqual([[], 0, { open: 3, done: 0 }]);
});
