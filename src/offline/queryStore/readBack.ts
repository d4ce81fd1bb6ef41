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

/** Reads entries, and removes those that are broken, too old or somebody else's. Null once `isStale` says so. */
export async function readBack(
  store: EntryStore,
  entries: StoredEntry[],
  wanted: Wanted,
  isStale: () => boolean,
): Promise<ReadBack | null> {
  const kept: ReadBack["kept"] = [];
  let unreadable = 0;
  for (let from = 0; from < entries.length; from += AT_ONCE) {
    const some = entries.slice(from, from + AT_ONCE);
    // Each text is parsed as it comes, so that the screen can move in between.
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
