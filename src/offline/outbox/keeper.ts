import type { QueryKey } from "@tanstack/react-query";
import type { Principal } from "@/contract/mobile";
import { type Clock, serial } from "@/core/async";
import { observable } from "@/core/observable";
import type { SessionEndNotice } from "@/offline/sessionEndNotice";
import { createKept } from "./keptOutboxes";
import { type Box, emptyBox, type MoneyKind, type OutboxItem, type OutboxSnapshot, type WriteRequest } from "./records";
import { createRecords, deliveredKey, isSame, journalKey, queueKey, type Store, sentKey } from "./storage";

export type SignedIn = { readonly key: string } | null;

/** What the outbox needs of the app and the phone. */
export type Ports = {
  store: Store;
  clock: Clock;
  clockNow(): Promise<number>; // the platform's time
  random(): number;
  newId(): string;
  isOnline(): boolean;
  session(): SignedIn; // the one that a request would leave under now
  sendRequest(write: WriteRequest & { kind?: MoneyKind }, key: string): Promise<unknown>;
  files: {
    uriOf(path: string): string;
    copy(uri: string, path: string): Promise<void>;
    remove(path: string): Promise<void>;
  };
  invalidate(keys: QueryKey[]): void;
  notices: {
    load(): Promise<void>;
    get(): SessionEndNotice | null;
    set(notice: SessionEndNotice | null): Promise<void>;
  };
  loadPrincipal(key: string): Promise<Principal | null>;
};

/** The outbox while it is attached to one principal. What returns after a detach finds another one, or none, and stops. */
export type Attached = {
  key: string;
  session: SignedIn; // the one that it sends under: another one of the same person attaches it anew
  identity: string;
  aliases: string[];
  noted?: string; // the identity that the phone holds
  box: Box;
  ready: boolean; // its records are read
  leaving?: string; // the item of the queue that is being sent
  outgoing: OutboxItem[]; // in memory alone: the journal has those that outlive the app
  live: Set<string>; // direct writes whose caller still waits
  claimed: Set<string>; // those whose outcome was handed out
  dropped: string[]; // ids whose attachment copies can go
  isReleasing?: boolean; // what was adopted still lies where it came from too, and would come back without them
  timers: Partial<Record<"queue" | "journal" | "read" | "save" | "release", () => void>>;
  flushQueue(): Promise<void>;
  flushJournal(): Promise<void>;
};
export type Keeper = ReturnType<typeof createKeeper>;

/** When the phone is asked again, after it couldn't read or refused to store. */
export const AGAIN = 5000;
export const folderOf = (id: string) => `outbox/${id}`;

function snapshotOf(mine: Attached | undefined): OutboxSnapshot {
  const { pending, failed, lastSyncAt, journal, delivered } = mine?.box ?? emptyBox;
  const inflight = journal
    .filter(({ mode }) => mode === "online")
    .map((entry) => (mine?.live.has(entry.id) ? { ...entry, live: true as const } : entry));
  const leaving = mine?.leaving;
  const { outgoing = [], ready = false } = mine ?? {};
  return { pending, failed, lastSyncAt, inflight, outgoing, delivered, ready, flushing: !!leaving, leaving };
}

/** Holds the attached outbox, in memory and on the phone. */
export function createKeeper(ports: Pick<Ports, "store" | "clock" | "clockNow" | "files">) {
  const { store, clock, files } = ports;
  const inTurn = serial(); // all storage of the outbox, reads included
  const records = createRecords(store, clock.now);
  const removeFiles = (id: string) => void files.remove(folderOf(id)).catch(() => undefined);
  const kept = createKept(records, ports, removeFiles);
  const snapshot = observable(snapshotOf(undefined));
  let current: Attached | undefined;

  function publish(): void {
    const next = snapshotOf(current);
    const { inflight } = snapshot.get();
    snapshot.set(isSame(next.inflight, inflight) ? { ...next, inflight } : next); // else each call would draw every screen anew
  }

  function attach(mine: Attached | undefined): void {
    for (const stop of Object.values(current?.timers ?? {})) stop();
    current = mine;
    publish();
  }

  // The order in which records are written is what each of them relies on, so a refusal stops the rest.

  /** All but the journal. False: the phone refused, or nothing is read yet and would be written over. */
  async function saveQueue(mine: Attached, box: Box): Promise<boolean> {
    const { pending, failed, lastSyncAt, sent, delivered } = box;
    const { key, identity } = mine;
    if (!mine.ready) return false;
    if (mine.noted !== identity && !(await kept.noteOwner(key, identity, false).catch(() => false))) return false;
    mine.noted = identity;
    return (
      (await records.put(sentKey(key), sent)) &&
      (await records.put(deliveredKey(key), delivered)) &&
      records.put(queueKey(key), { pending, failed, lastSyncAt })
    );
  }

  async function save(mine: Attached, box = mine.box): Promise<boolean> {
    const dropped = mine.dropped.splice(0);
    const isSaved = (await saveQueue(mine, box)) && (await records.put(journalKey(mine.key), box.journal));
    if (isSaved && !mine.isReleasing) dropped.forEach(removeFiles);
    else mine.dropped.push(...dropped);
    mine.timers.save?.();
    if (!isSaved && mine === current) mine.timers.save = clock.after(AGAIN, () => inTurn(() => save(mine)));
    return isSaved;
  }

  /** Shown at once, stored in its turn. */
  function set(mine: Attached, box: Box): Promise<boolean> {
    const left = new Set([...box.pending, ...box.failed].map(({ id }) => id));
    const gone = [...mine.box.pending, ...mine.box.failed].filter(({ id }) => !left.has(id));
    mine.dropped.push(...gone.map(({ id }) => id));
    mine.box = box;
    publish();
    return inTurn(() => save(mine));
  }

  return {
    current: () => current,
    inTurn,
    records,
    kept,
    removeFiles,
    snapshot,
    publish,
    attach,
    saveQueue,
    save,
    set,
    /** A person's action: whether it changes anything is known at once. */
    apply(change: (box: Box) => Box): boolean {
      if (!current?.ready) return false;
      const box = change(current.box);
      if (box === current.box) return false;
      void set(current, box);
      return true;
    },
  };
}
