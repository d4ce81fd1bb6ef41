import { kv } from "./device/kv";
import { localStore } from "./localStore";

test("a store that fails is told from an empty one only where it matters", async () => {
  const full = new Error("disk full");
  jest.spyOn(kv, "get").mockRejectedValue(full);
  jest.spyOn(kv, "set").mockRejectedValue(full);
  const warn = jest.spyOn(console, "warn").mockImplementation(() => {});
  expect(await localStore.getJSON("a")).toBeNull();
  await expect(localStore.readJSON("a")).rejects.toBe(full);
  await localStore.setJSON("a", 1);
  expect(warn).toHaveBeenCalledWith("[stockage] a : disk full");
  await expect(localStore.putJSON("a", 1)).rejects.toBe(full);
});
