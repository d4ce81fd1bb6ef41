import { afterFailure, failureOf, fate } from "./fate";
import {
  type Box,
  COPY_MAX_AGE,
  canCancel,
  canRetry,
  DELIVERED_MAX,
  type Failure,
  isLocked,
  type JournalEntry,
  type OutboxItem,
  type Outcome,
  REPLAY_MAX_AGE,
} from "./records";

// Every change of an outbox. Each gives the next outbox, or the very same one when nothing changes.

/** saved: the space had applied the write before. */
export type Answer = { status: "sent"; data: unknown } | { status: "saved" } | { status: "failed"; failure: unknown };
type Identified = { id: string };

export const TOO_OLD: Failure = {
  status: 409,
  code: "idempotency_write_unknown",
  message: "Partie il y a plus de 6 jours sans réponse : à vérifier dans l'espace",
};

export const has = (list: Identified[], id: string): boolean => list.some((each) => each.id === id);
export const without = <T extends Identified>(list: T[], id: string): T[] => list.filter((each) => each.id !== id);
const replace = <T extends Identified>(list: T[], by: T): T[] => list.map((each) => (each.id === by.id ? by : each));

// What the space answered

/**
 * What an age is counted to. When the phone's clock is set right, the platform's time runs ahead until the next answer:
 * the phone's own counts meanwhile.
 */
export const countedTo = (platformTime: number, phoneTime: number): number => Math.min(platformTime, phoneTime);

/** The space may have forgotten the key of such a write, so it must not leave again. It remembers those of money for ever. */
export function isItemTooOld(item: OutboxItem, now: number): boolean {
  if (isLocked(item) || canCancel(item)) return false;
  return now - (item.firstTriedAt ?? item.createdAt) > REPLAY_MAX_AGE;
}
export const isEntryTooOld = ({ startedAt, firstTriedAt = startedAt }: JournalEntry, now: number): boolean =>
  now - firstTriedAt > REPLAY_MAX_AGE;

export const stopped = (box: Box, item: OutboxItem, lastError: Failure, failedAt: number): Box => ({
  ...box,
  pending: without(box.pending, item.id),
  failed: [...box.failed, { ...item, lastError, failedAt }],
});

/** Without those that are older than any copy: what was read before them is gone from the phone. */
export function stillLacking(delivered: OutboxItem[], now: number): OutboxItem[] {
  const isOld = ({ createdAt, deliveredAt = createdAt }: OutboxItem) => now - deliveredAt > COPY_MAX_AGE;
  return delivered.slice(delivered.map(isOld).lastIndexOf(true) + 1); // their order counts, not the phone's clock
}

/** The space has it. What was read before lacks it. */
export function arrived(box: Box, item: OutboxItem, data: unknown, now: number): Box {
  if (item.kind === "caisse_sale") return box; // the till has its own lists, and a day's sales would push out all else
  const { id } = (data ?? {}) as { id?: unknown };
  const isNew = item.method === "POST" && typeof id === "number" && !item.path.split("/").includes(String(id));
  const delivered = { ...item, deliveredAt: now, ...(isNew && { made: id }) };
  return { ...box, delivered: [...stillLacking(box.delivered, now), delivered].slice(-DELIVERED_MAX) };
}

const confirmed = (box: Box, item: OutboxItem, data: unknown, now: number): Box => ({
  ...arrived(box, item, data, now),
  pending: without(box.pending, item.id),
  lastSyncAt: now,
  sent: isLocked(item) ? { ...box.sent, [item.id]: now } : box.sent,
});

export function itemAnswered(
  box: Box,
  item: OutboxItem,
  answer: Answer,
  triedAt: number,
  now: number,
  random: number,
): Box {
  if (answer.status !== "failed") return confirmed(box, item, answer.status === "sent" && answer.data, now);
  const { again, ...counts } = afterFailure(item, answer.failure, isLocked(item), now, random);
  const lastError = failureOf(answer.failure);
  const tried = { ...item, ...counts, firstTriedAt: item.firstTriedAt ?? triedAt };
  return again
    ? { ...box, pending: replace(box.pending, { ...tried, lastError }) }
    : stopped(box, tried, lastError, now);
}

export const settled = (box: Box, entry: JournalEntry, outcome: Outcome): Box => ({
  ...box,
  journal: replace(box.journal, { ...entry, outcome }),
});

export function entryAnswered(box: Box, entry: JournalEntry, answer: Answer, now: number, random: number): Box {
  if (answer.status !== "failed") return settled(box, entry, { ...answer, at: now });
  const { again, ...counts } = afterFailure(entry, answer.failure, false, now, random);
  if (again) return { ...box, journal: replace(box.journal, { ...entry, ...counts }) };
  const error = failureOf(answer.failure);
  if (fate(answer.failure) !== "open") return settled(box, entry, { status: "failed", at: now, error });
  // Eight answers and still no word on it: someone must look.
  const unknown = { ...error, code: TOO_OLD.code };
  return settled(box, { ...entry, ...counts }, { status: "failed", at: now, error: unknown });
}

// What the network and the person ask for

/** The network is back: what waited for its next attempt goes now. */
export function resumed(box: Box, now: number): Box {
  const isWaiting = ({ nextAttemptAt = 0 }: { nextAttemptAt?: number }) => nextAttemptAt > now;
  if (![...box.pending, ...box.journal].some(isWaiting)) return box;
  const atOnce = <T extends { nextAttemptAt?: number }>(write: T): T =>
    isWaiting(write) ? { ...write, nextAttemptAt: 0 } : write;
  return { ...box, pending: box.pending.map(atOnce), journal: box.journal.map(atOnce) };
}

export const afresh = ({ lastError, failedAt, ...item }: OutboxItem): OutboxItem => ({
  ...item,
  attempts: 0,
  serverFailures: 0,
  nextAttemptAt: 0,
});

export function retried(box: Box, id: string): Box {
  const item = box.failed.find((each) => each.id === id);
  if (!item || !canRetry(item)) return box;
  const maybeSent = item.maybeSent || item.attempts > 0 || item.serverFailures > 0;
  const again = { ...afresh(item), ...(maybeSent && { maybeSent: true as const }) };
  return { ...box, failed: without(box.failed, id), pending: [...box.pending, again] };
}

export function dismissed(box: Box, id: string): Box {
  const mayGo = box.failed.some((item) => item.id === id && !isLocked(item));
  return mayGo ? { ...box, failed: without(box.failed, id) } : box;
}

export const cleared = (box: Box): Box =>
  box.failed.every(isLocked) ? box : { ...box, failed: box.failed.filter(isLocked) };

export function cancelled(box: Box, id: string): Box {
  const mayGo = box.pending.some((item) => item.id === id && canCancel(item));
  return mayGo ? { ...box, pending: without(box.pending, id) } : box;
}
