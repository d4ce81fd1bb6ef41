import type { SessionEndNotice } from "./sessionEndNotice";

jest.mock("@/core/localStore", () => ({
  localStore: {
    getJSON: async (key: string) => mockPhone.get(key) ?? null,
    setJSON: async (key: string, value: unknown) => void mockPhone.set(key, value),
    remove: async (key: string) => void mockPhone.delete(key),
  },
}));
const mockPhone = new Map<string, unknown>();

const KEY = "tembra.outboxNotice";
const notice: SessionEndNotice = { key: "ana", name: "Ana", count: 1, labels: ["Note"], at: 1 };
const aStart = () => jest.requireActual<typeof import("./sessionEndNotice")>("./sessionEndNotice");

beforeEach(() => void jest.resetModules());

test("a notice outlives a restart until it is acknowledged", async () => {
  await aStart().setSessionEndNotice(notice);
  jest.resetModules();
  const { loadSessionEndNotice, getSessionEndNotice, setSessionEndNotice } = aStart();
  await loadSessionEndNotice();
  expect(getSessionEndNotice()).toEqual(notice);
  await setSessionEndNotice(null);
  expect([...mockPhone]).toEqual([]);
});

test.each([
  ["a newer notice goes before the stored one", notice, { ...notice, key: "bob" }],
  ["what is stored and no notice is ignored", { key: "ana", labels: "Note" }, null],
])("%s", async (_, stored, current) => {
  mockPhone.set(KEY, stored);
  const { loadSessionEndNotice, getSessionEndNotice, setSessionEndNotice } = aStart();
  const loading = loadSessionEndNotice();
  if (current) void setSessionEndNotice(current);
  await loading;
  expect(getSessionEndNotice()).toEqual(current);
});
