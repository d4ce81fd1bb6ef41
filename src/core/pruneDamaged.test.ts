import { pruneDamaged } from "./pruneDamaged";

const mockRecords = new Map<string, string>();
const mockFiles = new Set<string>();
jest.mock("./device/kv", () => ({
  kv: {
    get: async (key: string) => mockRecords.get(key) ?? null,
    set: async (key: string, text: string) => void mockRecords.set(key, text),
    remove: async (key: string) => void mockRecords.delete(key),
    keys: async (prefix: string) => [...mockRecords.keys()].filter((key) => key.startsWith(prefix)),
  },
}));
jest.mock("./device/files", () => ({
  files: {
    list: async () => [...mockFiles].map((path) => ({ name: path.replace("SQLite/", "") })),
    remove: async (path: string) => void mockFiles.delete(path),
  },
}));

test("what was set aside as damaged goes after 30 days, and nothing else", async () => {
  const DAY = 86_400_000;
  mockRecords.set("tembra.damaged.a", "{").set("tembra.outbox.ana", "{}");
  mockFiles.add("SQLite/damaged-tembra.db").add("SQLite/tembra.db");
  const held = () => [...mockRecords.keys(), ...mockFiles].filter((name) => name !== "tembra.damagedFound");
  await pruneDamaged(0);
  mockRecords.set("tembra.damaged.b", "{");
  await pruneDamaged(30 * DAY);
  expect(held()).toHaveLength(5);
  await pruneDamaged(31 * DAY);
  expect(held()).toEqual(["tembra.outbox.ana", "tembra.damaged.b", "SQLite/tembra.db"]);
  await pruneDamaged(61 * DAY);
  expect([...mockRecords.keys()]).toEqual(["tembra.outbox.ana"]);
});
