import { reasonOf } from "./apiError";

type KeyValueStore = {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  removeByPrefix(prefix: string): Promise<void>;
};

const parsed = <T>(text: string | null): T | null => (text ? (JSON.parse(text) as T) : null);

/** JSON values in the phone's key-value store. Only the calls that say so fail. */
export function createLocalStore(kv: KeyValueStore) {
  /** Fails when the phone refuses the write. */
  const putJSON = (key: string, value: unknown): Promise<void> => kv.set(key, JSON.stringify(value));

  return {
    putJSON,
    /** Null when there is nothing, when it can't be read and when it is no JSON. */
    getJSON: <T>(key: string): Promise<T | null> =>
      kv
        .get(key)
        .then(parsed<T>)
        .catch(() => null),

    /**
     * Null when there is nothing. Fails when the store does: unreadable is not empty. A damaged text never gets better: it
     * is set aside, and what is left of it takes its place.
     */
    async readJSON<T>(key: string, leftOf: (damaged: string) => T | null = () => null): Promise<T | null> {
      const text = await kv.get(key);
      try {
        return parsed<T>(text);
      } catch (failure) {
        console.warn(`[stockage] ${key} mis de côté : ${reasonOf(failure)}`);
      }
      await kv.set(`tembra.damaged.${key}`, text!);
      const left = leftOf(text!);
      await (left === null ? kv.remove(key) : putJSON(key, left));
      return left;
    },
    async setJSON(key: string, value: unknown): Promise<void> {
      await putJSON(key, value).catch((failure) => console.warn(`[stockage] ${key} : ${reasonOf(failure)}`));
    },
    async remove(key: string): Promise<void> {
      await kv.remove(key).catch(() => undefined);
    },
    /** Fails when the phone refuses. */
    takeOut: (key: string): Promise<void> => kv.remove(key),
    async removeByPrefix(prefix: string): Promise<void> {
      await kv.removeByPrefix(prefix).catch(() => undefined);
    },
  };
}
