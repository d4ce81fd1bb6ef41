import { kv } from "./device/kv";

const told = (failure: unknown) => (failure instanceof Error ? failure.message : String(failure));

/** JSON values in the phone's key-value store. Only the calls that say so fail. */
export const localStore = {
  /** Null when there is nothing, when it can't be read and when it is no JSON. */
  getJSON: async <T>(key: string): Promise<T | null> => localStore.readJSON<T>(key).catch(() => null),

  /** Null only when there is nothing. Fails when the store does: unreadable is not empty. */
  async readJSON<T>(key: string): Promise<T | null> {
    const text = await kv.get(key);
    return text ? (JSON.parse(text) as T) : null;
  },
  async setJSON(key: string, value: unknown): Promise<void> {
    await localStore.putJSON(key, value).catch((failure) => console.warn(`[stockage] ${key} : ${told(failure)}`));
  },
  /** Fails when the phone refuses the write. */
  putJSON: (key: string, value: unknown): Promise<void> => kv.set(key, JSON.stringify(value)),
  async remove(key: string): Promise<void> {
    await kv.remove(key).catch(() => undefined);
  },
  /** Fails when the phone refuses. */
  takeOut: (key: string): Promise<void> => kv.remove(key),
  async removeByPrefix(prefix: string): Promise<void> {
    await kv.removeByPrefix(prefix).catch(() => undefined);
  },
};
