import type { SignOutNotice } from "@/core/auth/session";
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
      const person = principal ?? (await loadPrincipal(key));
      const isKnown = mine && mine.identity !== key;
      const identity = isKnown ? mine.identity : outboxIdentity(person, key);
      const { end, waiting, stopped } = sessionEnd(box, reason, sessionKind);
      if (end === "erased")
        return kept.eraseOutbox(key, [...box.pending, ...box.failed], identity, reason === "server");
      await records.put(deliveredKey(key), undefined); // the copies that lack it went with the session
      const at = clock.now();
      const labels = waiting.slice(0, LABELS_TOLD).map(({ label }) => label);
      const name = person?.name ?? null;
      const refused = stopped.map(({ label, outcome: { error } }) => ({ label, error }));
      await notices.set({
        ...{ key, name, sessionKind, count: waiting.length, labels, at, kind: end },
        ...(refused.length && { refused }),
      });
      await kept.noteOwner(key, identity, true);
    });
  }

  /** Fails when the phone does: the notice stays then, and can be acknowledged again. */
  async function acknowledgeSessionEnd(): Promise<void> {
    const notice = notices.get();
    if (notice?.kind === "lost")
      await inTurn(async () => {
        if (keeper.current()?.key === notice.key || isSignedIn(notice.key)) return;
        await kept.eraseOutbox(notice.key);
      });
    if (notices.get() === notice) await notices.set(null);
  }

  return { endSession, acknowledgeSessionEnd };
}
