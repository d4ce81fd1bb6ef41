import type { QueryKey } from "@tanstack/react-query";
import type { WriteFile } from "@/core/api";

export type WriteRequest = {
  method: string;
  path: string;
  body?: unknown;
  files?: WriteFile[];
  timeoutMs?: number;
  isMoney?: true; // a sale or a payment: sent only once the space has said something
  after?: number; // not sent. The space's time of the newest record that was known then: only a later one may be what it made
};

/** Writes that stand for money already taken: never dropped, whoever asks. */
export type MoneyKind = "caisse_sale" | "invoice_payment";

export type Failure = { status: number; code: string; message: string };
export type Tries = { attempts: number; serverFailures: number; nextAttemptAt: number };

// People read `createdAt`, `failedAt` and `lastSyncAt` by the phone's clock, and timers run by it. Only `firstTriedAt` is the
// platform's time: from then on the space may know the key, however the phone's clock is set meanwhile.

/** A write in the queue. Its id is the idempotency key of every send. */
export type OutboxItem = WriteRequest &
  Tries & {
    id: string;
    label: string;
    createdAt: number;
    invalidate: QueryKey[]; // stale once the write is confirmed, stopped or cancelled
    maybeSent?: true; // the space may have it already
    kind?: MoneyKind;
    lastError?: Failure;
    failedAt?: number;
    firstTriedAt?: number;
    deliveredAt?: number;
    made?: number; // the id of the new record
  };

/** As the queue and the lists have a write that wasn't tried yet. */
export const newItem = (
  write: WriteRequest & Pick<OutboxItem, "id" | "label" | "invalidate" | "createdAt">,
): OutboxItem => ({ ...write, attempts: 0, serverFailures: 0, nextAttemptAt: 0 });

export type Outcome =
  | { status: "sent"; data: unknown; at: number }
  | { status: "saved"; at: number }
  | { status: "failed"; error: Failure; at: number };

/** A write noted before a screen sends it. Left without an answer, "online" is sent again and "queue" joins the queue. */
export type JournalEntry = Partial<Tries> & {
  id: string;
  mode: "online" | "queue";
  request: WriteRequest;
  label: string;
  invalidate: QueryKey[];
  scope?: string; // what on the screen it belongs to; only sales have one
  once?: boolean; // never sent again: by then it would undo what others have changed
  startedAt: number;
  firstTriedAt?: number; // absent in entries of older versions
  outcome?: Outcome;
  live?: true; // its caller still waits; only in the snapshot, never stored
};

export type OutboxSnapshot = {
  pending: OutboxItem[];
  failed: OutboxItem[];
  flushing: boolean;
  leaving?: string; // the item being sent
  lastSyncAt: number | null;
  ready: boolean;
  inflight: JournalEntry[];
  outgoing: OutboxItem[]; // what screens are sending right now, past the queue
  delivered: OutboxItem[];
};

/** All that the phone keeps of one person's writes. Never changed in place. */
export type Box = {
  pending: OutboxItem[];
  failed: OutboxItem[];
  lastSyncAt: number | null;
  journal: JournalEntry[];
  sent: Record<string, number>; // money writes that the space confirmed, and when
  delivered: OutboxItem[]; // what the space confirmed last, in that order: a copy that was read before lacks it
};

const DAY = 86_400_000;
/** The space forgets the keys of ordinary writes some time later. */
export const REPLAY_MAX_AGE = 6 * DAY;
export const SENT_MAX_AGE = 7 * DAY;
export const COPY_MAX_AGE = 7 * DAY; // of what was read
export const KEPT_MAX_AGE = 30 * DAY;
export const DELIVERED_MAX = 100; // writes

export const emptyBox: Box = { pending: [], failed: [], lastSyncAt: null, journal: [], sent: {}, delivered: [] };

const DEAD_ENDS = [
  "space_not_open",
  "space_not_owner",
  "caisse_offline_key_mismatch",
  "invoice_offline_key_mismatch",
  "space_not_found",
  "validation_failed",
];

export const isLocked = ({ kind }: Pick<OutboxItem, "kind">): boolean =>
  kind === "caisse_sale" || kind === "invoice_payment";

export const canRetry = ({ lastError }: Pick<OutboxItem, "lastError">): boolean =>
  lastError?.code !== "idempotency_write_unknown";

export const canCancel = ({ attempts, maybeSent }: Pick<OutboxItem, "attempts" | "maybeSent">): boolean =>
  attempts === 0 && !maybeSent;

/** Money that sending again can't mend: someone must look into it, and it no longer holds back a sign-out. */
export function isDeadEnd(item: OutboxItem): boolean {
  const { lastError, failedAt } = item;
  if (!isLocked(item) || !failedAt || !lastError) return false;
  return lastError.status === 401 || DEAD_ENDS.includes(lastError.code) || !canRetry(item);
}

export const lockedIn = ({ pending, failed }: Pick<Box, "pending" | "failed">): OutboxItem[] =>
  [...pending, ...failed].filter(isLocked);

/** The space that a write is for; "" for one of the platform's own pages. */
export const spaceOf = ({ path }: Pick<WriteRequest, "path">): string => /^\/erp\/([^/]+)/.exec(path)?.[1] ?? "";

/** The next write of each space: one that must wait holds up its own space only. */
export const headsOf = (pending: OutboxItem[]): OutboxItem[] =>
  pending.filter((item, index) => pending.findIndex((other) => spaceOf(other) === spaceOf(item)) === index);

/** A sale charged online that isn't known to be made: money like a locked item, until the cashier saw what became of it. */
export const isOpenSale = ({ scope, outcome }: JournalEntry): boolean =>
  !!scope && (!outcome || outcome.status === "failed");

type StoppedSale = JournalEntry & { outcome: Extract<Outcome, { status: "failed" }> };
/** Refused, or of unknown fate: it leaves no more. Its cart waits at the till, where the cashier decides. */
export const isStoppedSale = (entry: JournalEntry): entry is StoppedSale =>
  !!entry.scope && entry.outcome?.status === "failed";

export const hasMoney = (box: Box): boolean => lockedIn(box).length > 0 || box.journal.some(isOpenSale);

const salesOnTheirWay = ({ inflight }: OutboxSnapshot): number =>
  inflight.filter((entry) => isOpenSale(entry) && !isStoppedSale(entry)).length;

/** Money that stays on this phone when its owner signs out, and leaves once they are back. */
export const moneyOnPhone = (outbox: OutboxSnapshot): number => lockedIn(outbox).length + salesOnTheirWay(outbox);

/** Money that still leaves by itself: it holds back a sign-out from the settings. */
export const moneyOnItsWay = (outbox: OutboxSnapshot): number =>
  lockedIn(outbox).filter((item) => !isDeadEnd(item)).length + salesOnTheirWay(outbox);
