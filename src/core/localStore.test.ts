import { kv } from "./device/kv";
import { localStore } from "./localStore";

beforeEach(() => void jest.spyOn(console, "warn").mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

test("a store that fails is told from an empty one only where it matters", async () => {
  const full = new Error("disk full");
  jest.spyOn(kv, "get").mockRejectedValue(full);
  jest.spyOn(kv, "set").mockRejectedValue(full);
  expect(await localStore.getJSON("a")).toBeNull();
  await expect(localStore.readJSON("a")).rejects.toBe(full);
  await localStore.setJSON("a", 1);
  expect(console.warn).toHaveBeenCalledWith("[stockage] a : disk full");
  await expect(localStore.putJSON("a", 1)).rejects.toBe(full);
});

test("a damaged text is set aside, and what it held begins empty", async () => {
  const stored = new Map([["a", '{"pending":[{"id"']]);
  jest.spyOn(kv, "get").mockImplementation(async (key) => stored.get(key) ?? null);
  jest.spyOn(kv, "set").mockImplementation(async (key, text) => void stored.set(key, text));
  jest.spyOn(kv, "remove").mockImplementation(async (key) => void stored.delete(key));
  expect(await localStore.readJSON("a")).toBeNull();
  expect([...stored]).toEqual([["tembra.damaged.a", '{"pending":[{"id"']]);
});
