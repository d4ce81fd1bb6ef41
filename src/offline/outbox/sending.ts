import {
  type Answer,
  countedTo,
  entryAnswered,
  has,
  isEntryTooOld,
  isItemTooOld,
  itemAnswered,
  settled,
  stopped,
  TOO_OLD,
} from "./changes";
import { fate, isResting } from "./fate";
import type { Attached, Keeper, Ports } from "./keeper";
import { headsOf, type MoneyKind, type OutboxItem, type WriteRequest } from "./records";

type ConfirmedHook = (item: OutboxItem, data: unknown) => void; // data: none when the space had the write already

/** The two drains: each space's part of the queue strictly in its order, the direct writes that nobody waits for any more each on its own. */
export function createSending(
  keeper: Keeper,
  { clock, clockNow, random, isOnline, session, sendRequest, invalidate }: Omit<Ports, "store" | "files">,
) {
  const confirmedHooks = new Map<MoneyKind, ConfirmedHook>();

  /** Still this person's outbox, and a request would still leave in their name. */
  const holds = (mine: Attached) => keeper.current() === mine && mine.ready && session() === mine.session;

  async function answerTo(write: WriteRequest & { kind?: MoneyKind }, id: string): Promise<Answer> {
    try {
      return { status: "sent", data: await sendRequest(write, id) };
    } catch (failure) {
      return fate(failure) === "done" ? { status: "saved" } : { status: "failed", failure };
    }
  }

  function wake(mine: Attached, timer: "queue" | "journal", at: number, run: () => unknown): void {
    mine.timers[timer]?.();
    mine.timers[timer] = clock.after(at - clock.now(), run);
  }

  function setLeaving(mine: Attached, id?: string): void {
    mine.leaving = id;
    if (keeper.current() === mine) keeper.publish();
  }

  async function sendHead(mine: Attached, head: OutboxItem): Promise<void> {
    setLeaving(mine, head.id);
    const triedAt = await clockNow();
    if (!holds(mine)) return;
    if (isItemTooOld(head, countedTo(triedAt, clock.now()))) {
      void keeper.set(mine, stopped(mine.box, head, TOO_OLD, clock.now()));
      return invalidate(head.invalidate);
    }
    const answer = await answerTo(head, head.id);
    if (!holds(mine)) return;
    void keeper.set(mine, itemAnswered(mine.box, head, answer, triedAt, clock.now(), random()));
    if (has(mine.box.pending, head.id)) return;
    // First what its domain makes of it: no screen shows the old amount until the read again is there.
    if (answer.status !== "failed") tellDomain(head, answer.status === "sent" ? answer.data : undefined);
    invalidate(head.invalidate);
  }

  /** Its failure stops no queue: what the domain didn't mend is read again in a moment. */
  function tellDomain(item: OutboxItem, data: unknown): void {
    try {
      if (item.kind) confirmedHooks.get(item.kind)?.(item, data);
    } catch (failure) {
      console.warn("[file d'envoi] réponse non reprise", failure);
    }
  }

  async function passQueue(mine: Attached): Promise<void> {
    const heads = () => (holds(mine) && isOnline() ? headsOf(mine.box.pending) : []);
    const next = () => heads().find((head) => !isResting(head, clock.now()));
    for (let head = next(); head; head = next()) await sendHead(mine, head);
    const dueAt = Math.min(...heads().map(({ nextAttemptAt }) => nextAttemptAt));
    if (dueAt < Infinity) wake(mine, "queue", dueAt, flushOutbox);
    if (mine.leaving) setLeaving(mine);
  }

  async function sendEntry(mine: Attached, id: string): Promise<void> {
    const triedAt = await clockNow();
    const entry = mine.box.journal.find((each) => each.id === id);
    if (!holds(mine) || !entry || entry.outcome || mine.live.has(id)) return; // a screen took it back meanwhile
    const now = clock.now();
    if (isEntryTooOld(entry, countedTo(triedAt, now))) {
      void keeper.set(mine, settled(mine.box, entry, { status: "failed", error: TOO_OLD, at: now }));
      return;
    }
    if (!isOnline() || isResting(entry, now)) return;
    const answer = await answerTo(entry.request, id);
    if (!holds(mine)) return;
    void keeper.set(mine, entryAnswered(mine.box, entry, answer, clock.now(), random()));
    if (mine.box.journal.find((each) => each.id === id)?.outcome) invalidate(entry.invalidate);
  }

  async function passJournal(mine: Attached): Promise<void> {
    const left = () =>
      mine.box.journal.filter(({ mode, outcome, id }) => mode === "online" && !outcome && !mine.live.has(id));
    for (const { id } of left()) if (holds(mine)) await sendEntry(mine, id);
    const dueAt = Math.min(...left().map(({ nextAttemptAt = 0 }) => nextAttemptAt));
    if (holds(mine) && isOnline() && dueAt < Infinity) wake(mine, "journal", dueAt, mine.flushJournal);
  }

  const flushDirect = async (): Promise<void> => keeper.current()?.flushJournal();
  async function flushOutbox(): Promise<void> {
    void flushDirect();
    await keeper.current()?.flushQueue();
  }

  return {
    passQueue,
    passJournal,
    flushDirect,
    flushOutbox,
    /** What a domain does with the space's answer to its money writes, before their queries are read again. */
    onConfirmed(kind: MoneyKind, hook: ConfirmedHook): () => void {
      confirmedHooks.set(kind, hook);
      return () => void confirmedHooks.delete(kind);
    },
  };
}
