import type { SignOutNotice } from "@/core/auth/session";
import { has } from "./changes";
import { sessionEnd } from "./handover";
import { outboxIdentity } from "./identity";
import type { Keeper, Ports } from "./keeper";
import { deliveredKey } from "./storage";

const LABELS_TOLD = 5;

/** What happens to the outbox when a session ends, and when its person has read what became of it. */
export function createSessionEnd(
  keeper: Keeper,
  { clock, session, notices, loadPrincipal }: Pick<Ports, "clock" | "session" | "notices" | "loadPrincipal">,
) {
  const { inTurn, kept, records } = keeper;
  const isSignedIn = (key: string) => session()?.key === key;

  /** The "after" hook of a session's end. Its owner may be back before its turn comes: then nothing ended. */
  async function endSession({ principalKey: key, principal, reason, sessionKind }: SignOutNotice): Promise<void> {
    if (!key || isSignedIn(key)) return;
    const attached = keeper.current();
    const mine = attached?.key === key ? attached : undefined;
    if (mine) keeper.attach(undefined);
    await inTurn(async () => {
      if (isSignedIn(key)) return;
      if (mine?.ready) await keeper.save(mine); // what the phone refused until now
      const box = mine?.ready ? mine.box : await records.readBox(key);
      const isLeft = (id: string) => [box.pending, box.failed, box.journal].some((list) => has(list, id));
      records.leaveOut(mine?.dropped.filter((id) => !isLeft(id)) ?? []); // what it still won't forget
      const person = principal ?? (await loadPrincipal(key));
      const isKnown = mine && mine.identity !== key;
      const identity = isKnown ? mine.identity : outboxIdentity(person, key);
      const { isKept, waiting, stopped } = sessionEnd(box, reason);
      if (!isKept) return kept.eraseOutbox(key, [...box.pending, ...box.failed], identity, reason === "server");
      await records.put(deliveredKey(key), undefined); // the copies that lack it went with the session
      const at = clock.now();
      const labels = waiting.slice(0, LABELS_TOLD).map(({ label }) => label);
      const name = person?.name ?? null;
      const refused = stopped.map(({ label, outcome: { error } }) => ({ label, error }));
      await notices.set({
        ...{ key, name, sessionKind, count: waiting.length, labels, at },
        ...(refused.length && { refused }),
      });
      await kept.noteOwner(key, identity, true);
    });
  }

  return {
    endSession,
    /** Whoever reads it may be somebody else who wants to sign in: it erases nothing. */
    acknowledgeSessionEnd: (): Promise<void> => notices.set(null),
  };
}
