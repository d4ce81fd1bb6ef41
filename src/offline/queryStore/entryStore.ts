import { files } from "@/core/device/files";
import { kv } from "@/core/device/kv";
import { utf8Length } from "./entryId";

/** `at` orders entries from the newest to the oldest; its unit doesn't matter. */
export type StoredEntry = { id: string; size: number; at: number };

/** Where the entries of a query store lie. Each call may fail; a reader meets a whole text or none. */
export type EntryStore = {
  list(): Promise<StoredEntry[]>;
  read(id: string): Promise<string | null>;
  write(id: string, text: string): Promise<void>;
  remove(id: string): Promise<void>;
  clear(): Promise<void>;
};

const FOLDER = "tembra-cache";
const pathOf = (id: string) => `${FOLDER}/${id}.json`;

/** One file per entry. Sizes and times come from the folder, so that listing reads no contents. */
export const fileEntryStore = (): EntryStore => ({
  async list() {
    const found = await files.list(FOLDER);
    // A write that the end of the app cut short.
    for (const { name } of found) if (name.endsWith(".tmp")) await files.remove(`${FOLDER}/${name}`);
    return found
      .filter(({ name }) => name.endsWith(".json"))
      .map(({ name, size, modifiedAt }) => ({ id: name.slice(0, -".json".length), size, at: modifiedAt }));
  },
  read: (id) => files.read(pathOf(id)),
  write: (id, text) => files.write(pathOf(id), text),
  remove: (id) => files.remove(pathOf(id)),
  clear: () => files.remove(FOLDER),
});

export const defaultEntryStore = fileEntryStore;

/** One key per entry, for a phone without files. Listing has to read the texts, so it keeps them for the reads that follow. */
export function keyValueEntryStore(prefix = "tembra.qc."): EntryStore {
  const readAhead = new Map<string, string>();
  return {
    async list() {
      readAhead.clear();
      const found: StoredEntry[] = [];
      for (const key of await kv.keys(prefix)) {
        const id = key.slice(prefix.length);
        const text = (await kv.get(key)) ?? "";
        readAhead.set(id, text);
        found.push({ id, size: utf8Length(text), at: Number(/"dataUpdatedAt":(\d+)/.exec(text)?.[1] ?? 0) });
      }
      return found;
    },
    async read(id) {
      const held = readAhead.get(id);
      readAhead.delete(id);
      return held ?? kv.get(prefix + id);
    },
    write: (id, text) => kv.set(prefix + id, text),
    async remove(id) {
      readAhead.delete(id);
      await kv.remove(prefix + id);
    },
    async clear() {
      readAhead.clear();
      await kv.removeByPrefix(prefix);
    },
  };
}
