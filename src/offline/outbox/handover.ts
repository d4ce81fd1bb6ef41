import { afresh, has } from "./changes";
import { type Box, hasMoney, isLocked, isOpenSale, isStoppedSale, type JournalEntry, type OutboxItem } from "./records";

// What passes from one session to the next. Only decisions: no storage, no time.

/** What a sign-in takes over from outboxes that earlier sessions of the same person left on this phone. */
export type Adopted = {
  pending: OutboxItem[];
  failed: OutboxItem[];
  sales: JournalEntry[];
  sent: Box["sent"];
  from: string[]; // the principal keys they lay under
  taken: string[]; // all ids that need not lie there any longer
};

/** Refused only because of the session that sent it: another one may do better. */
export const isHeldBack = (item: OutboxItem): boolean => {
  const { status, code = "" } = item.lastError ?? {};
  return isLocked(item) && (status === 401 || ["space_not_open", "space_not_owner"].includes(code));
};
export const requeued = (item: OutboxItem): OutboxItem => ({ ...afresh(item), maybeSent: true });

const asItem = ({ id, request, label, invalidate, startedAt, firstTriedAt }: JournalEntry): OutboxItem => ({
  ...request,
  id,
  label,
  invalidate,
  createdAt: startedAt,
  firstTriedAt,
  attempts: 0,
  serverFailures: 0,
  nextAttemptAt: 0,
  maybeSent: true,
});

/** The writes that may wait and were being sent when the app or the session ended. */
export const cutOffIn = ({ pending, failed, journal }: Box): JournalEntry[] =>
  journal.filter(({ mode, id }) => mode === "queue" && !has(pending, id) && !has(failed, id));

/**
 * The stored outbox as a sign-in finds it: writes that the app's end cut off go first, money that was held back goes again.
 * A stopped sale stays however old it seems, until its cashier knows: the phone's clock may have been set meanwhile.
 */
export function opened(box: Box): Box {
  return {
    ...box,
    pending: [...cutOffIn(box).map(asItem), ...box.pending, ...box.failed.filter(isHeldBack).map(requeued)],
    failed: box.failed.filter((item) => !isHeldBack(item)),
    journal: box.journal.filter(({ mode }) => mode === "online"),
  };
}

export const withAdopted = (box: Box, { pending, failed, sales, sent }: Adopted): Box => ({
  ...box,
  pending: [...box.pending, ...pending],
  failed: [...box.failed, ...failed],
  journal: [...box.journal, ...sales],
  sent: { ...sent, ...box.sent },
});

/**
 * What becomes of an outbox whose session ended. Without money in it, it goes with a sign-out, which has warned its person,
 * or once nobody came back for it in 30 days. `waiting`: what its owner must be told about; `stopped`: what leaves no more.
 */
export function sessionEnd(box: Box, reason: "user" | "server") {
  const stopped = box.journal.filter(isStoppedSale);
  const onTheirWay = box.journal.filter((entry) => isOpenSale(entry) && !isStoppedSale(entry));
  const waiting = [...box.pending, ...box.failed, ...cutOffIn(box), ...onTheirWay];
  const isKept = hasMoney(box) || (reason === "server" && waiting.length > 0);
  return { isKept, waiting, stopped };
}
