import type { QueryKey } from "@tanstack/react-query";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { applyPatches, type CachePatch, patch } from "./cachePatch";

let mockSession = "gerant";
jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => mockSession }, onSignOut: () => undefined }));

const KEY = ["erp", "kivu", "todo", "list", "open"];
const without = (name: string) => patch<string[]>(KEY, (names) => names.filter((one) => one !== name));
const shown = (key: QueryKey = KEY) => queryClient.getQueryData(key);
const read = (names: string[] | Promise<string[]>) =>
  queryClient.fetchQuery({ queryKey: KEY, queryFn: async () => names, staleTime: 0 });

let endings: (() => void)[] = [];
function show(...patches: CachePatch[]) {
  const end = applyPatches(patches);
  endings.push(end);
  return end;
}

beforeEach(() => {
  queryClient.clear();
  queryClient.setQueryData(KEY, ["Appeler", "Livrer", "Ranger"], { updatedAt: 1000 });
});
afterEach(() => {
  for (const takeBack of endings) takeBack();
  endings = [];
});
afterAll(() => queryClient.clear()); // its timers would keep the run alive

test("taking one change back leaves those made after it", () => {
  const takeBack = show(without("Appeler"));
  const takeNextBack = show(without("Livrer"));
  expect(shown()).toEqual(["Ranger"]);
  takeBack();
  expect(shown()).toEqual(["Appeler", "Ranger"]);
  takeNextBack();
  expect(shown()).toEqual(["Appeler", "Livrer", "Ranger"]);
  takeBack();
  expect(shown()).toEqual(["Appeler", "Livrer", "Ranger"]);
});

test("a change lies over all that is read until its write is applied, and over what was being read then", async () => {
  const end = show(without("Livrer"));
  await read(["Livrer", "Peser"]);
  expect(shown()).toEqual(["Peser"]);
  let answer = (_: string[]) => {};
  const early = read(
    new Promise((done) => {
      answer = done;
    }),
  );
  end(true);
  answer(["Livrer", "Ranger"]);
  await early;
  expect(shown()).toEqual(["Ranger"]);
  await read(["Livrer"]); // somebody undid it since
  expect(shown()).toEqual(["Livrer"]);
});

test("a refused change gives back what was read last, even where that looked the same", async () => {
  const takeBack = show(without("Appeler"));
  await read(["Appeler", "Peser"]);
  takeBack();
  expect(shown()).toEqual(["Appeler", "Peser"]);
  const takeNextBack = show(without("Appeler"));
  await read(["Peser"]);
  takeNextBack();
  expect(shown()).toEqual(["Peser"]);
});

test("an applied change stays when another is taken back", async () => {
  const end = show(without("Appeler"));
  const takeBack = show(without("Livrer"));
  end(true);
  takeBack();
  expect(shown()).toEqual(["Livrer", "Ranger"]);
});

test("what the next person reads is theirs", async () => {
  show(without("Livrer"));
  mockSession = "caissier";
  await read(["Livrer"]);
  expect(shown()).toEqual(["Livrer"]);
});

test("the data keeps its age, and a stale read stays stale", async () => {
  await queryClient.invalidateQueries({ queryKey: KEY });
  show(without("Appeler"));
  expect(queryClient.getQueryState(KEY)).toMatchObject({ dataUpdatedAt: 1000, isInvalidated: true });
});

test("a record that was never read shows the change too, and its taking back", () => {
  const key = ["erp", "kivu", "todo", "item", 7];
  const done = (absent?: { done: boolean }) =>
    patch(key, (todo: { done: boolean }) => ({ ...todo, done: true }), absent);
  show(done())();
  expect(shown(key)).toBeUndefined();
  const takeBack = show(done({ done: false }));
  expect(shown(key)).toEqual({ done: true });
  expect(queryClient.getQueryState(key)?.isInvalidated).toBe(true); // it is read at the next chance
  takeBack();
  expect(shown(key)).toEqual({ done: false });
});

test("the answer to the write itself shows as it came, even while an earlier read is on its way", async () => {
  const end = show(without("Livrer"));
  const early = read(new Promise(() => {})).catch(() => undefined);
  end(true);
  putAnswer(KEY, ["Livrer", "Peser"]); // the space knew better
  expect(shown()).toEqual(["Livrer", "Peser"]);
  await early;
});
