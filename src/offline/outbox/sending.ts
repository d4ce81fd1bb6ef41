import {
  type Answer,
  entryAnswered,
  isEntryTooOld,
  isItemTooOld,
  itemAnswered,
  settled,
  stopped,
  TOO_OLD,
} from "./changes";
import { fate, isResting } from "./fate";
import type { Attached, Keeper, Ports } from "./keeper";
import type { MoneyKind, OutboxItem, WriteRequest } from "./records";

type ConfirmedHook = (item: OutboxItem, data: unknown) => void; // data: none when the space had the write already

/** The two drains: the queue strictly in its order, the direct writes that nobody waits for any more each on its own. */
export function createSending(
  keeper: Keeper,
  { clock, random, isOnline, session, sendRequest, invalidate }: Omit<Ports, "store" | "files">,
) {
  const confirmedHooks = new Map<MoneyKind, ConfirmedHook>();

  /** Still this person's outbox, and a request would still leave in their name. */
  const holds = (mine: Attached) => keeper.current() === mine && mine.ready && session()?.key === mine.key;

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

  function setFlushing(mine: Attached, flushing: boolean): void {
    mine.flushing = flushing;
    if (keeper.current() === mine) keeper.publish();
  }

  /** Gives the time at which the head is due, when it isn't yet. */
  async function sendHead(mine: Attached, head: OutboxItem): Promise<number | undefined> {
    const triedAt = clock.now();
    if (isItemTooOld(head, triedAt)) {
      void keeper.set(mine, stopped(mine.box, head, TOO_OLD, triedAt));
      return void invalidate(head.invalidate);
    }
    if (isResting(head, triedAt)) return head.nextAttemptAt;
    setFlushing(mine, true);
    const answer = await answerTo(head, head.id);
    if (!holds(mine)) return;
    void keeper.set(mine, itemAnswered(mine.box, head, answer, triedAt, clock.now(), random()));
    if (mine.box.pending[0]?.id === head.id) return;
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
    let dueAt: number | undefined;
    while (dueAt === undefined && holds(mine) && isOnline() && mine.box.pending[0])
      dueAt = await sendHead(mine, mine.box.pending[0]);
    if (dueAt !== undefined) wake(mine, "queue", dueAt, flushOutbox);
    if (mine.flushing) setFlushing(mine, false);
  }

  async function sendEntry(mine: Attached, id: string): Promise<void> {
    const entry = mine.box.journal.find((each) => each.id === id);
    if (!entry || entry.outcome || mine.live.has(id)) return; // a screen took it back meanwhile
    const now = clock.now();
    if (isEntryTooOld(entry, now)) {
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
