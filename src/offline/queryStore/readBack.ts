import { isPinned, type QueryStoreEntry } from "./entry";
import { entryId, isPinnedId } from "./entryId";
import type { EntryStore, StoredEntry } from "./entryStore";

type Budgets = { budget: number; pinnedBudget: number };

/** Whose entries, and how old their data may be. */
type Wanted = { buster: string; oldest: number };

export type ReadBack = { kept: { stored: StoredEntry; record: QueryStoreEntry }[]; unreadable: number };

/** Pinned entries first, then the newest. One that doesn't fit leaves its room to a smaller one. */
export function admit(found: StoredEntry[], { budget, pinnedBudget }: Budgets) {
  const admitted: StoredEntry[] = [];
  const setAside: StoredEntry[] = [];
  let total = 0;
  const newestFirst = [...found].sort((one, other) => other.at - one.at);
  for (const pinned of [true, false]) {
    const limit = pinned ? pinnedBudget : budget;
    for (const entry of newestFirst) {
      if (isPinnedId(entry.id) !== pinned) continue;
      const fits = total + entry.size <= limit;
      if (fits) total += entry.size;
      (fits ? admitted : setAside).push(entry);
    }
  }
  return { admitted, setAside };
}

/** A phone answers several reads nearly as fast as one, and screens wait for the last. */
const AT_ONCE = 50;
/** Bytes. Texts that arrive together are parsed one right after the other, and no tap gets in between. */
const BYTES_AT_ONCE = 1024 * 1024;

function batchesOf(entries: StoredEntry[]): StoredEntry[][] {
  const batches: StoredEntry[][] = [];
  let bytes = 0;
  for (const entry of entries) {
    const last = batches.at(-1);
    bytes += entry.size;
    if (last && last.length < AT_ONCE && bytes <= BYTES_AT_ONCE) {
      last.push(entry);
    } else {
      batches.push([entry]);
      bytes = entry.size;
    }
  }
  return batches;
}

/** Reads entries, and removes those that are broken, too old or somebody else's. Null once `isStale` says so. */
export async function readBack(
  store: EntryStore,
  entries: StoredEntry[],
  wanted: Wanted,
  isStale: () => boolean,
): Promise<ReadBack | null> {
  const kept: ReadBack["kept"] = [];
  let unreadable = 0;
  for (const some of batchesOf(entries)) {
    const records = await Promise.all(some.map(async ({ id }) => parsed(await store.read(id).catch(() => null))));
    if (isStale()) return null;
    for (const [index, stored] of some.entries()) {
      const record = records[index];
      if (isWanted(record, stored.id, wanted)) {
        kept.push({ stored, record });
      } else {
        if (record === undefined) unreadable += 1;
        await store.remove(stored.id).catch(() => undefined);
      }
    }
  }
  return isStale() ? null : { kept, unreadable };
}

function parsed(text: string | null): unknown {
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined; // counted as unreadable
  }
}

function isWanted(record: unknown, id: string, { buster, oldest }: Wanted): record is QueryStoreEntry {
  if (typeof record !== "object" || record === null) return false;
  const entry = record as QueryStoreEntry;
  const at = entry.state?.dataUpdatedAt;
  return (
    entry.buster === buster &&
    typeof entry.queryHash === "string" &&
    entryId(entry.queryHash, isPinned(entry)) === id &&
    at > 0 &&
    at >= oldest
  );
}
