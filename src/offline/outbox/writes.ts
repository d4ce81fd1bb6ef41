import type { QueryKey } from "@tanstack/react-query";
import { ApiError } from "@/core/apiError";
import { steadyNow } from "@/core/steadyNow";
import { fate } from "./fate";
import type { IntentKeyHolder, WriteKeys } from "./intentKeys";
import type { SignedIn } from "./keeper";
import type { NewItem } from "./newWrites";
import type { Outbox } from "./outbox";
import type { JournalEntry, OutboxItem, WriteRequest } from "./records";
import type { SendRequest } from "./send";

/** sent: applied now. saved: applied before, its answer is lost. queued: it waits in the outbox. */
export type WriteResult<Answer = unknown> =
  | { status: "sent"; id: string; data: Answer }
  | { status: "saved"; id: string }
  | { status: "queued"; id: string; item: OutboxItem };

/** Without a label ("") no list shows it on its way. */
type About = { label: string; invalidate?: QueryKey[] };
/** A write that may wait, on the phone since its person pressed. Its request names the outbox's copies of its attachments. */
export type NotedWrite = { id: string; request: WriteRequest; owner: SignedIn };
export type OfflineWriteOptions = About & { requiresOnline?: boolean; keys?: WriteKeys; noted?: NotedWrite };
export type OnlineWriteOptions = {
  about?: About;
  journal?: About & Pick<JournalEntry, "scope" | "once">;
  headers?: Record<string, string>;
};

type Ports = {
  outbox: Outbox;
  sendRequest: SendRequest;
  session(): SignedIn;
  isOnline(): boolean;
  newKeys(): IntentKeyHolder;
  now?(): number;
};

const SECOND_TAP = 1000; // milliseconds

/** Each write keeps the session that it started under, its `owner`, to the end. */
export function createWrites({ outbox, sendRequest, session, isOnline, newKeys, now = steadyNow }: Ports) {
  type Sent = { request: WriteRequest; id: string; keys: WriteKeys; owner: SignedIn };
  const leaving = new Map<string, { since: number; result: Promise<WriteResult> }>();

  async function send({ request, id, keys, owner }: Sent, headers?: Record<string, string>): Promise<WriteResult> {
    try {
      const data = await sendRequest(request, id, headers, owner);
      keys.settle(id);
      return { status: "sent", id, data };
    } catch (failure) {
      keys.settle(id, failure);
      if (fate(failure) === "done") return { status: "saved", id };
      throw failure;
    }
  }

  /** Lists show it from now on: until they hold it, or somebody is told that it failed. */
  async function shown(write: Omit<Sent, "keys">, about: About | undefined, work: () => Promise<WriteResult>) {
    const { request, id, owner } = write;
    if (!about?.label) return work();
    outbox.showOutgoing({ invalidate: [], ...about, id, request }, owner);
    let answer: { data?: unknown } | undefined;
    try {
      const result = await work();
      if (result.status !== "queued") answer = { data: result.status === "sent" ? result.data : undefined };
      return result;
    } finally {
      outbox.endOutgoing(id, answer);
    }
  }

  async function queue(item: NewItem & { id: string }, keys: WriteKeys, owner: SignedIn): Promise<WriteResult> {
    const { id } = item;
    try {
      const queued = await outbox.enqueue(item, owner);
      keys.release(id);
      void outbox.endDirect(id, { keepFiles: true });
      return { status: "queued", id, item: queued };
    } catch (failure) {
      if (!item.maybeSent) {
        if (session() === owner) await outbox.endDirect(id); // told as not kept
        throw failure;
      }
      await outbox.leaveDirect(id);
      throw new ApiError(409, "idempotency_write_unknown"); // perhaps applied: its text says to check first
    }
  }

  /** For a write whose turn comes later: if the app ends before, the next start sends it. Nothing when the phone can't note it. */
  async function noteWrite(request: WriteRequest, about: About): Promise<NotedWrite | undefined> {
    const owner = session();
    const id = newKeys().keyFor(request);
    outbox.showOutgoing({ invalidate: [], ...about, id, request }, owner);
    const noted = await outbox
      .beginDirect({ id, mode: "queue", request, ...about }, owner)
      .catch(() => outbox.endOutgoing(id)); // it leaves under another id
    return noted ? { id, owner, request: noted } : undefined;
  }

  /** A write that may wait: sent at once when nothing of its space waits before it, else queued. */
  async function offlineWrite(request: WriteRequest, options: OfflineWriteOptions): Promise<WriteResult> {
    const { requiresOnline, keys = newKeys(), noted, ...about } = options;
    if (requiresOnline) return onlineWrite(request, keys, { about });
    const owner = noted ? noted.owner : session();
    const id = keys.keyFor(request);
    const isNoted = noted?.id === id;
    if (noted && !isNoted) {
      outbox.endOutgoing(noted.id);
      await outbox.endDirect(noted.id); // the same as one that had no answer: it has that one's key
    }
    // A second tap: two sends could end in two ways. Whoever presses later doesn't wait for an answer that may be lost.
    const same = leaving.get(id);
    if (same && now() - same.since < SECOND_TAP) return same.result;
    const kept = isNoted ? noted.request : undefined;
    const work = () => sendOrQueue({ request, id, keys, owner }, about, kept, !!same);
    const result = shown({ request, id, owner }, about, work).finally(() => leaving.delete(id));
    leaving.set(id, { since: now(), result });
    return result;
  }

  /** `noted`: the request as it is on the phone already. `maybeSent`: an earlier press has had no answer yet. */
  async function sendOrQueue(
    write: Sent,
    about: About,
    noted: WriteRequest | undefined,
    maybeSent: boolean,
  ): Promise<WriteResult> {
    const { request, id, keys, owner } = write;
    const mayLeave = isOnline() && (await outbox.isQueueEmpty(owner, request));
    if (!mayLeave) return queue({ id, request: noted ?? request, maybeSent, ...about }, keys, owner);

    const kept = noted ?? (await outbox.beginDirect({ id, mode: "queue", request, ...about }, owner));
    try {
      const result = await send({ request: kept, id, keys, owner });
      void outbox.endDirect(id);
      return result;
    } catch (failure) {
      const isOpen = fate(failure) === "open";
      if (isOpen && session() !== owner) throw failure; // it stays noted: its person is told, and their next session sends it
      if (!isOpen || (failure instanceof ApiError && failure.status === 401)) {
        void outbox.endDirect(id);
        throw failure;
      }
    }
    return queue({ id, request: kept, maybeSent: true, ...about }, keys, owner);
  }

  /** A write that needs the network now. One with a journal (a sale) the outbox finishes when its answer is lost. */
  async function onlineWrite(
    request: WriteRequest,
    keys: WriteKeys = newKeys(),
    { about, journal, headers }: OnlineWriteOptions = {},
  ): Promise<WriteResult> {
    if (!isOnline()) throw new ApiError(0, "offline", "Réseau nécessaire");
    const owner = session();
    const id = keys.keyFor(request);
    const isNoted = !!journal && !headers; // the outbox would send it again without them
    if (isNoted) await outbox.beginDirect({ id, mode: "online", request, ...journal }, owner);
    try {
      return await shown({ request, id, owner }, about, () => send({ request, id, keys, owner }, headers));
    } catch (failure) {
      // After a new sign-in the outbox may have sent it again already: then only its own answer counts.
      if (isNoted && (journal.once || (fate(failure) === "refused" && session() === owner))) await outbox.endDirect(id);
      else if (isNoted) {
        await outbox.leaveDirect(id);
        void outbox.flushDirect();
      }
      throw failure;
    }
  }

  return { noteWrite, offlineWrite, onlineWrite };
}
