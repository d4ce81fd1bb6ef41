import type { QueryKey } from "@tanstack/react-query";
import { queryClient } from "@/offline/queryClient";
import { applyPatches, patch } from "./cachePatch";

jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => null }, onSignOut: () => undefined }));

const KEY = ["erp", "kivu", "todo", "list", "open"];
const without = (name: string) => patch<string[]>(KEY, (names) => names.filter((one) => one !== name));
const shown = (key: QueryKey = KEY) => queryClient.getQueryData(key);

beforeEach(() => {
  queryClient.clear();
  queryClient.setQueryData(KEY, ["Appeler", "Livrer", "Ranger"], { updatedAt: 1000 });
});
afterAll(() => queryClient.clear()); // its timers would keep the run alive

test("taking one change back leaves those made after it", () => {
  const takeBack = applyPatches([without("Appeler")]);
  const takeNextBack = applyPatches([without("Livrer")]);
  expect(shown()).toEqual(["Ranger"]);
  takeBack();
  expect(shown()).toEqual(["Appeler", "Ranger"]);
  takeNextBack();
  expect(shown()).toEqual(["Appeler", "Livrer", "Ranger"]);
  takeBack();
  expect(shown()).toEqual(["Appeler", "Livrer", "Ranger"]);
});

test("what was read since the change stays as the space told it", () => {
  const takeBack = applyPatches([without("Appeler")]);
  queryClient.setQueryData(KEY, ["Peser"]);
  takeBack();
  expect(shown()).toEqual(["Peser"]);
});

test("the data keeps its age, and a stale read stays stale", async () => {
  await queryClient.invalidateQueries({ queryKey: KEY });
  applyPatches([without("Appeler")]);
  expect(queryClient.getQueryState(KEY)).toMatchObject({ dataUpdatedAt: 1000, isInvalidated: true });
});

test("a record that was never read shows the change too, and its taking back", () => {
  const key = ["erp", "kivu", "todo", "item", 7];
  const done = (absent?: { done: boolean }) =>
    patch(key, (todo: { done: boolean }) => ({ ...todo, done: true }), absent);
  applyPatches([done()]);
  expect(shown(key)).toBeUndefined();
  const takeBack = applyPatches([done({ done: false })]);
  expect(shown(key)).toEqual({ done: true });
  expect(queryClient.getQueryState(key)?.isInvalidated).toBe(true); // it is read at the next chance
  takeBack();
  expect(shown(key)).toEqual({ done: false });
});
