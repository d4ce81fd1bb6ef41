import { createStore, del, delMany, get, keys, set } from "idb-keyval";

const store = createStore("tembra", "kv");
const keysOf = async (prefix: string) => (await keys<string>(store)).filter((key) => key.startsWith(prefix));

export const kv = {
  get: async (key: string): Promise<string | null> => (await get<string>(key, store)) ?? null,
  set: (key: string, value: string) => set(key, value, store),
  remove: (key: string) => del(key, store),
  keys: (prefix = "") => keysOf(prefix),
  removeByPrefix: async (prefix: string) => delMany(await keysOf(prefix), store),
};
