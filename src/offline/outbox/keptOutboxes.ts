import { countedTo, has } from "./changes";
import { type Adopted, cutOffIn, opened } from "./handover";
import type { Ports } from "./keeper";
import {
  type Box,
  hasMoney,
  isDeadEnd,
  isLocked,
  isOpenSale,
  KEPT_MAX_AGE,
  lockedIn,
  type OutboxItem,
  type WriteRequest,
} from "./records";
import { deliveredKey, journalKey, queueKey, type Records, sentKey } from "./storage";

/** Per principal key: when its outbox was kept, and whose it is. `at` 0: its session runs. Older versions noted a bare time. */
export type Kept = Record<string, number | { at: number; identity: string | null }>;

const KEPT = "tembra.outboxKept";
const ownerOf = (kept: Kept[string] | undefined) => (typeof kept === "object" ? kept.identity : null);

const isFailed = ({ failedAt }: OutboxItem) => failedAt !== undefined;

/** The outboxes of sessions that are over. Every operation runs in the turn of its caller. */
export function createKept(
  { read, put, readBox }: Records,
  { clock, clockNow }: Pick<Ports, "clock" | "clockNow">,
  removeFiles: (id: string) => void,
) {
  const keptOutboxes = () => read<Kept>(KEPT, {});

  async function forgetKept(key: string): Promise<void> {
    const { [key]: gone, ...others } = await keptOutboxes();
    if (gone !== undefined) await put(KEPT, others);
  }

  /** Noted at sign-in already: what waits is found again even if the app stops before the session's end is noted. */
  async function noteOwner(key: string, identity: string, isOver: boolean): Promise<boolean> {
    const kept = await keptOutboxes();
    const now = await clockNow();
    const known = identity === key ? (ownerOf(kept[key]) ?? key) : identity; // not known yet: as noted earlier
    const others = Object.entries(kept).map(([other, was]) => {
      const stillRuns = typeof was === "object" && !was.at; // it can't: one session at a time
      return [other, stillRuns ? { ...was, at: now } : was] as const;
    });
    return put(KEPT, { ...Object.fromEntries(others), [key]: { at: isOver ? now : 0, identity: known } });
  }

  /** All that lies in outboxes with one of these identities, but for what is `present` already. */
  async function adoptableItems(key: string, identities: string[], present: Box): Promise<Adopted> {
    const found: Adopted = { pending: [], failed: [], sales: [], sent: {}, from: [], taken: [] };
    const lists = [present.pending, present.failed, present.journal, found.pending, found.failed, found.sales];
    const isNew = ({ id }: { id: string }) =>
      !lists.some((list) => has(list, id)) && !present.sent[id] && !found.sent[id];
    for (const [from, kept] of Object.entries(await keptOutboxes())) {
      if (from === key || !identities.includes(ownerOf(kept) ?? "")) continue;
      const box = await readBox(from);
      Object.assign(found.sent, box.sent);
      const sales = box.journal.filter(isOpenSale);
      const left = [...box.pending, ...box.failed, ...cutOffIn(box), ...sales];
      if (!left.length) continue;
      const { pending, failed } = opened(box);
      found.pending.push(...pending.filter(isNew));
      found.failed.push(...failed.filter(isNew));
      found.sales.push(...sales.filter(isNew));
      found.from.push(from);
      found.taken.push(...left.map(({ id }) => id));
    }
    return found;
  }

  /** The sales and payments that other people made on this phone, and that leave once they are back. */
  async function moneyOfOthers(attached: string | null): Promise<WriteRequest[]> {
    const found: WriteRequest[] = [];
    for (const key of Object.keys(await keptOutboxes())) {
      if (key === attached) continue;
      const box = opened(await readBox(key));
      const sales = box.journal.filter(({ scope, outcome }) => scope && !outcome);
      found.push(...lockedIn(box).filter((item) => !isDeadEnd(item)), ...sales.map(({ request }) => request));
    }
    return found;
  }

  /** Takes what was adopted out of where it lay. False: the phone refused. */
  async function releaseAdopted({ from, taken }: Pick<Adopted, "from" | "taken">): Promise<boolean> {
    const isLeft = ({ id }: { id: string }) => !taken.includes(id);
    let areReleased = true;
    for (const key of from) {
      const { lastSyncAt, ...box } = await readBox(key);
      const left = { pending: box.pending.filter(isLeft), failed: box.failed.filter(isLeft), lastSyncAt };
      const journal = box.journal.filter(isLeft);
      const isQueueEmpty = !left.pending.length && !left.failed.length;
      const isReleased =
        (await put(queueKey(key), isQueueEmpty ? undefined : left)) &&
        (await put(journalKey(key), journal.length ? journal : undefined));
      areReleased &&= isReleased;
      if (!isReleased || !isQueueEmpty || journal.length) continue;
      await put(sentKey(key), undefined);
      await put(deliveredKey(key), undefined);
      await forgetKept(key);
    }
    return areReleased;
  }

  /**
   * What is erased here may still lie where it was adopted from, if the phone refused to take it out there: it would come
   * back, without its files. False: something still holds it.
   */
  async function eraseOrigins(key: string, taken: string[]): Promise<boolean> {
    const from: string[] = [];
    for (const [other, was] of Object.entries(await keptOutboxes())) {
      const { pending, failed, journal } = await readBox(other);
      if (other === key || ![...pending, ...failed, ...journal].some(({ id }) => taken.includes(id))) continue;
      if (typeof was === "object" && !was.at) return false; // the session that runs has adopted it
      from.push(other);
    }
    return releaseAdopted({ from, taken });
  }

  /** Erases all but money. Sales that were made stay too: their cart may still lie on the phone and would be charged again. */
  async function eraseOutbox(key: string, items?: OutboxItem[], identity = key, keepsSent = false): Promise<void> {
    const box = await readBox(key);
    await put(deliveredKey(key), undefined);
    const all = items ?? [...box.pending, ...box.failed];
    const money = all.filter(isLocked);
    const sales = box.journal.filter(({ scope }) => scope);
    const queue = {
      pending: money.filter((item) => !isFailed(item)),
      failed: money.filter(isFailed),
      lastSyncAt: items ? null : box.lastSyncAt,
    };
    const isErased =
      (await put(queueKey(key), money.length ? queue : undefined)) &&
      (await put(journalKey(key), sales.length ? sales : undefined));
    const ordinary = [...all.filter((item) => !isLocked(item)), ...box.journal.filter(({ scope }) => !scope)];
    const gone = ordinary.map(({ id }) => id);
    if (isErased && gone.length && (await eraseOrigins(key, gone))) gone.forEach(removeFiles);
    if (money.length || sales.some(isOpenSale)) return void (await noteOwner(key, identity, true));
    if (!keepsSent) await put(sentKey(key), undefined);
    if (isErased) await forgetKept(key); // else it is found again when it is pruned
  }

  /** Outboxes without money that nobody came back for. */
  async function pruneKeptOutboxes(attached: string | null, time?: number): Promise<void> {
    const until = time ?? countedTo(await clockNow(), clock.now());
    for (const [key, kept] of Object.entries(await keptOutboxes())) {
      const at = typeof kept === "object" ? kept.at : kept;
      if (key === attached || !at || until - at <= KEPT_MAX_AGE) continue;
      const box = await readBox(key);
      if (hasMoney(box)) continue;
      if (await put(journalKey(key), undefined)) for (const { id } of box.journal) removeFiles(id);
      await eraseOutbox(key);
    }
  }

  return {
    keptOutboxes,
    forgetKept,
    noteOwner,
    adoptableItems,
    moneyOfOthers,
    releaseAdopted,
    eraseOutbox,
    pruneKeptOutboxes,
  };
}
