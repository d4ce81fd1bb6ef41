import type { Principal } from "@/contract/mobile";
import { drain } from "@/core/async";
import { type Adopted, opened, withAdopted } from "./handover";
import { outboxAliases, outboxIdentity } from "./identity";
import { AGAIN, type Attached, type Keeper, type Ports } from "./keeper";
import { emptyBox } from "./records";
import type { createSending } from "./sending";

/** Brings in the outbox of whoever signs in, with the money that earlier sessions of the same person left on this phone. */
export function createAttachment(
  keeper: Keeper,
  { passQueue, passJournal, flushOutbox }: ReturnType<typeof createSending>,
  { clock, session, notices }: Pick<Ports, "clock" | "session" | "notices">,
) {
  const { kept, records } = keeper;

  /** Reads what is stored, once, and takes over what was kept; in one turn of the chain. */
  async function bringIn(mine: Attached): Promise<void> {
    const present = mine.ready ? mine.box : await records.readBox(mine.key);
    const found = await kept
      .adoptableItems(mine.key, [mine.identity, ...mine.aliases], present)
      .catch(() => console.warn("[file d'envoi] reprise d'une file gardée impossible"));
    if (keeper.current() !== mine) return;
    const box = mine.ready ? mine.box : opened(present);
    mine.box = found ? withAdopted(box, found) : box;
    mine.ready = true;
    keeper.publish();
    if (found?.from.length) await release(mine, found);
    else await keeper.save(mine);
  }

  /** Takes what was adopted out of where it lay, once it is stored here. Left there, it would come back after it was cancelled. */
  async function release(mine: Attached, found: Adopted): Promise<void> {
    mine.isReleasing = true;
    if ((await keeper.save(mine)) && (await kept.releaseAdopted(found).catch(() => false))) {
      mine.isReleasing = false;
      await keeper.save(mine);
      if (found.from.includes(notices.get()?.key ?? "")) await notices.set(null); // set just before they were back
      return;
    }
    console.warn("[file d'envoi] file gardée d'origine non nettoyée");
    if (keeper.current() === mine)
      mine.timers.release = clock.after(AGAIN, () => void keeper.inTurn(() => release(mine, found)));
  }

  async function load(mine: Attached): Promise<void> {
    try {
      await keeper.inTurn(() => bringIn(mine));
    } catch {
      // Unreadable is not empty: nothing is written over it, and it is read again.
      if (keeper.current() === mine) mine.timers.read = clock.after(AGAIN, () => load(mine));
      return;
    }
    if (keeper.current() === mine) void flushOutbox();
  }

  /** Somebody has passed the notice and signed in: it has nothing left to tell. */
  async function clearNotice(mine: Attached): Promise<void> {
    await notices.load();
    if (notices.get() && keeper.current() === mine) await notices.set(null);
  }

  const detachOutbox = (): void => keeper.attach(undefined);

  async function attachOutbox(key: string, identity?: string, aliases: string[] = []): Promise<void> {
    const attached = keeper.current();
    if (attached?.key === key) {
      attached.session = session();
      if (!identity || identity === attached.identity) return flushOutbox();
      Object.assign(attached, { identity, aliases });
      return load(attached);
    }
    const mine: Attached = {
      key,
      session: session(),
      identity: identity ?? key,
      aliases,
      box: emptyBox,
      ready: false,
      outgoing: [],
      live: new Set(),
      claimed: new Set(),
      dropped: [],
      timers: {},
      flushQueue: drain(() => passQueue(mine)),
      flushJournal: drain(() => passJournal(mine)),
    };
    keeper.attach(mine);
    void clearNotice(mine);
    await load(mine);
  }

  let followed: unknown[] = [];
  return {
    attachOutbox,
    detachOutbox,
    /** A phone that couldn't be read is asked again now, not in its turn. */
    reloadOutbox(): void {
      const mine = keeper.current();
      if (!mine || mine.ready) return;
      mine.timers.read?.();
      void load(mine);
    },
    /** Follows whom the screens show. A new session of the same person counts as a change: the end of the former one detached. */
    followSession(shownKey: string | null, principal: Principal | null): void {
      const signedIn = session();
      const shown = signedIn?.key === shownKey ? signedIn : null; // the screens lag behind the session
      const identity = outboxIdentity(principal, shown?.key ?? "");
      const aliases = outboxAliases(principal);
      const now = [shown, identity, ...aliases];
      if (now.length === followed.length && now.every((each, index) => each === followed[index])) return;
      followed = now;
      if (shown) void attachOutbox(shown.key, identity, aliases);
      else detachOutbox();
    },
  };
}
