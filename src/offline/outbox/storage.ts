import { has, stillLacking } from "./changes";
import { type Box, emptyBox, type JournalEntry, type OutboxItem, SENT_MAX_AGE } from "./records";

/** The phone's key-value store. All three fail when the phone does: unreadable is not empty. */
export type Store = {
  readJSON(key: string, leftOf?: (damaged: string) => unknown): Promise<unknown>; // null: nothing there
  putJSON(key: string, value: unknown): Promise<void>;
  takeOut(key: string): Promise<void>;
};
export type Records = ReturnType<typeof createRecords>;

export const queueKey = (key: string) => `tembra.outbox.${key}`;
export const journalKey = (key: string) => `tembra.outboxDirect.${key}`;
export const sentKey = (key: string) => `tembra.outboxSent.${key}`;
export const deliveredKey = (key: string) => `tembra.outboxDelivered.${key}`;

/** The same members, down to the items of the queue's lists: nothing below them is ever changed in place. */
export function isSame(one: unknown, other: unknown, depth = 2): boolean {
  if (Object.is(one, other)) return true;
  if (!depth || !one || !other || typeof one !== "object" || typeof other !== "object") return false;
  const names = Object.keys(one);
  return (
    names.length === Object.keys(other).length &&
    names.every((name) => isSame(one[name as never], other[name as never], depth - 1))
  );
}

/** What a damaged record held can't leave any more. Under its names, its owner can look for it in the space. */
function namedIn(damaged: string, failedAt: number): OutboxItem[] {
  const lastError = { status: 0, code: "idempotency_write_unknown", message: "File d'envoi endommagée" };
  return [...damaged.matchAll(/"id":"([^"]+)","label":"([^"\\]+)/g)].map(([, id = "", label = ""]) => {
    const tries = { attempts: 0, serverFailures: 0, nextAttemptAt: 0 };
    return { id, label, method: "", path: "", invalidate: [], createdAt: failedAt, ...tries, lastError, failedAt };
  });
}

/** The outbox's records. Writes only what differs from what the phone holds. Callers take their turn in the outbox's chain. */
export function createRecords(store: Store, now: () => number) {
  const held = new Map<string, unknown>();
  const over = new Set<string>(); // writes that the phone wouldn't forget when their session ended
  const isLeft = ({ id }: { id: string }) => !over.has(id);

  async function read<T>(key: string, absent: T, leftOf?: (damaged: string) => T): Promise<T> {
    const value = ((await store.readJSON(key, leftOf)) as T | null) ?? absent;
    held.set(key, value);
    return value;
  }

  /** Undefined removes the record. False: the phone refused. */
  async function put(key: string, value: unknown): Promise<boolean> {
    if (held.has(key) && isSame(held.get(key), value)) return true;
    held.delete(key);
    try {
      await (value === undefined ? store.takeOut(key) : store.putJSON(key, value));
    } catch {
      console.warn("[file d'envoi] écriture refusée par le téléphone");
      return false;
    }
    held.set(key, value);
    return true;
  }

  async function readBox(key: string): Promise<Box> {
    const { pending, failed, lastSyncAt, sent, delivered } = emptyBox;
    const queue = await read(queueKey(key), { pending, failed, lastSyncAt }, (damaged) => ({
      pending,
      failed: namedIn(damaged, now()),
      lastSyncAt,
    }));
    let cutOff: OutboxItem[] = []; // were on their way, and nothing else tells
    const journal = await read<JournalEntry[]>(journalKey(key), emptyBox.journal, (damaged) => {
      cutOff = namedIn(damaged, now()).filter(({ id }) => !has([...queue.pending, ...queue.failed], id));
      return emptyBox.journal;
    });
    const marks = Object.entries(await read(sentKey(key), sent));
    return {
      ...emptyBox,
      ...queue,
      pending: queue.pending.filter(isLeft),
      failed: [...queue.failed, ...cutOff].filter(isLeft),
      journal: journal.filter((entry) => !entry.once && isLeft(entry)),
      sent: Object.fromEntries(marks.filter(([, at]) => now() - at <= SENT_MAX_AGE)),
      // One that the queue still has was noted just before the app ended: it is sent again.
      delivered: stillLacking(await read(deliveredKey(key), delivered), now()).filter(
        ({ id }) => !has(queue.pending, id),
      ),
    };
  }

  return {
    read,
    put,
    readBox,
    /** Their person knows what became of them: no later session in this run may find them again, and send them. */
    leaveOut(ids: string[]): void {
      for (const id of ids) over.add(id);
    },
  };
}
