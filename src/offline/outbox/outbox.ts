import { createAttachment } from "./attachment";
import { cancelled, cleared, dismissed, has, resumed, retried, without } from "./changes";
import { cutOffIn } from "./handover";
import { createKeeper, type Ports } from "./keeper";
import { createNewWrites } from "./newWrites";
import { createOutgoing } from "./outgoing";
import { canCancel, emptyBox, type JournalEntry } from "./records";
import { createSending } from "./sending";
import { createSessionEnd } from "./sessionEnd";

export type Outbox = ReturnType<typeof createOutbox>;

/** The writes that the space hasn't confirmed yet, for one person at a time. */
export function createOutbox(ports: Ports) {
  const { clock, invalidate } = ports;
  const keeper = createKeeper(ports);
  const { snapshot, apply } = keeper;
  const sending = createSending(keeper, ports);
  const { flushOutbox, flushDirect, onConfirmed } = sending;
  const gone = new Set<string>(); // cancelled in this run

  return {
    snapshot,
    outboxKey: (): string | null => keeper.current()?.key ?? null,
    wasSentLocked: (id: string): boolean => !!keeper.current()?.box.sent[id],
    directOf: (scope: string): JournalEntry | undefined =>
      snapshot.get().inflight.find((entry) => entry.scope === scope),

    ...createAttachment(keeper, sending, ports),
    ...createSessionEnd(keeper, ports),
    /** Unreadable now: at the next start. */
    pruneKeptOutboxes: (now?: number): Promise<void> =>
      keeper.inTurn(() => keeper.kept.pruneKeptOutboxes(keeper.current()?.key ?? null, now)).catch(() => undefined),

    moneyOfOthers: () => keeper.inTurn(() => keeper.kept.moneyOfOthers(keeper.current()?.key ?? null)),

    ...createNewWrites(keeper, flushOutbox, ports),
    ...createOutgoing(keeper, ports),
    flushOutbox,
    flushDirect,
    onConfirmed,
    resumeOutbox(): void {
      apply((box) => resumed(box, clock.now()));
      void flushOutbox();
    },

    retryFailed(id: string): void {
      apply((box) => retried(box, id));
      void flushOutbox();
    },
    dismissFailed: (id: string): boolean => apply((box) => dismissed(box, id)),
    clearFailed: (): void => void apply(cleared),
    cancelPending(id: string): boolean {
      const { pending, leaving } = snapshot.get();
      const item = pending.find((each) => each.id === id);
      if (!item || id === leaving || !canCancel(item)) return false;
      gone.add(id);
      apply((box) => cancelled(box, id));
      invalidate(item.invalidate);
      return true;
    },
    /** Tells once that a write waits no longer. `isApplied`: the space has it; else it was refused or cancelled. */
    whenOver(id: string, tell: (isApplied: boolean) => void): void {
      const look = () => {
        const { pending, failed, ready } = snapshot.get();
        if (!ready || has(pending, id)) return;
        stop();
        tell(!gone.has(id) && !has(failed, id));
      };
      const stop = snapshot.subscribe(look);
      look();
    },
    wasCancelled: (id: string): boolean => gone.has(id),
    /** Writes that may wait, and that a screen is sending now: a sign-out loses them too. */
    countDirect: (): number => cutOffIn(keeper.current()?.box ?? emptyBox).length,

    /** Its caller no longer waits: the outbox finishes it. */
    async leaveDirect(id: string): Promise<void> {
      const mine = keeper.current();
      if (mine?.live.delete(id)) await keeper.set(mine, mine.box);
    },
    async endDirect(id: string, { keepFiles = false } = {}): Promise<void> {
      const mine = keeper.current();
      if (!mine) return;
      mine.live.delete(id);
      if (!has(mine.box.journal, id)) return;
      if (!keepFiles) mine.dropped.push(id);
      await keeper.set(mine, { ...mine.box, journal: without(mine.box.journal, id) });
    },
    /** Hands out an entry that has an outcome, once. */
    claimDirectOutcome(id: string): JournalEntry | null {
      const mine = keeper.current();
      const entry = mine?.box.journal.find((each) => each.id === id && each.outcome);
      if (!mine || !entry || mine.claimed.has(id)) return null;
      mine.claimed.add(id);
      return entry;
    },
  };
}
