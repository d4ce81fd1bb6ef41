import type { QueryKey } from "@tanstack/react-query";
import type { WriteFile } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { fileNameOf } from "@/core/device/fileName";
import { has, without } from "./changes";
import { type Attached, folderOf, type Keeper, type Ports, type SignedIn } from "./keeper";
import {
  type Box,
  isLocked,
  type JournalEntry,
  type MoneyKind,
  newItem,
  type OutboxItem,
  spaceOf,
  type WriteRequest,
} from "./records";

type About = { request: WriteRequest; label: string; invalidate?: QueryKey[] };
export type NewItem = About & { id?: string; maybeSent?: boolean; kind?: MoneyKind };
export type NewEntry = About & { id: string; mode: JournalEntry["mode"] } & Pick<JournalEntry, "scope" | "once">;

const noSession = () =>
  new ApiError(0, "offline_unavailable", "Aucune session ouverte : écriture impossible hors ligne");
const notSaved = () => new ApiError(0, "outbox_not_saved", "Le téléphone n'a pas pu garder cet envoi");

/** A new write exists once it is stored: it is never shown, sent or called queued before. */
export function createNewWrites(
  keeper: Keeper,
  flushOutbox: () => Promise<void>,
  { clock, clockNow, newId, session, files }: Pick<Ports, "clock" | "clockNow" | "newId" | "session" | "files">,
) {
  /** The outbox of the session that a write started under; none once that session is over. */
  function outboxOf(owner: SignedIn): Attached | undefined {
    const attached = keeper.current();
    return owner && owner === session() && attached?.key === owner.key ? attached : undefined;
  }

  /** A file that can't be copied stays where it is. */
  async function keepFile(id: string, file: WriteFile, position: number): Promise<WriteFile> {
    const path = `${folderOf(id)}/${position}-${fileNameOf(file.name)}`;
    const uri = files.uriOf(path);
    if (file.uri === uri) return file; // onto itself it would be emptied
    return files.copy(file.uri, path).then(
      () => ({ ...file, uri }),
      () => file,
    );
  }

  /** Copies the attachments, then adds the write in its turn: only to an outbox that is read and still attached. */
  async function add<T>(
    mine: Attached,
    id: string,
    request: WriteRequest,
    write: (copied: WriteRequest) => Promise<T>,
  ): Promise<T> {
    const copied = request.files?.length
      ? { ...request, files: await Promise.all(request.files.map((file, position) => keepFile(id, file, position))) }
      : request;
    try {
      return await keeper.inTurn(async () => {
        if (keeper.current() !== mine) throw noSession();
        if (!mine.ready) throw notSaved();
        return write(copied);
      });
    } catch (failure) {
      const { pending, failed, journal } = mine.box;
      if (![pending, failed, journal].some((list) => has(list, id))) keeper.removeFiles(id);
      throw failure;
    }
  }

  async function enqueue(item: NewItem, owner = session()): Promise<OutboxItem> {
    const { id = newId(), request, label, invalidate = [], kind } = item;
    const mine = outboxOf(owner);
    if (!mine) throw noSession();
    const twin = () => mine.box.pending.find((each) => each.id === id); // a second tap
    const queued =
      twin() ??
      (await add(mine, id, request, async (copied) => {
        const earlier = twin();
        if (earlier) return earlier;
        const made: OutboxItem = {
          ...newItem({ ...copied, id, label, invalidate, createdAt: clock.now() }),
          ...((item.maybeSent || isLocked(item)) && { maybeSent: true }),
          ...(item.maybeSent && { firstTriedAt: await clockNow() }),
          ...(kind && { kind }),
        };
        const next = (box: Box): Box => ({
          ...box,
          pending: [...box.pending, made],
          journal: mine.live.has(id) ? box.journal : without(box.journal, id),
        });
        // All that came before must be stored too: a refused sale still noted would be sent again beside this one.
        const isStored = (await keeper.save(mine)) && (await keeper.saveQueue(mine, next(mine.box)));
        if (!isStored) throw notSaved();
        mine.box = next(mine.box); // it may have changed while the phone wrote
        return made;
      }));
    keeper.publish();
    void flushOutbox();
    return queued;
  }

  /** Notes a write before it is sent. Gives the request with the outbox's copies of its attachments. */
  async function beginDirect(entry: NewEntry, owner = session()): Promise<WriteRequest> {
    const { id, mode, request, label, invalidate = [], scope, once } = entry;
    const mine = outboxOf(owner);
    if (!mine) return request;
    const noted = await add(mine, id, request, async (copied) => {
      const made: JournalEntry = {
        id,
        label, // beside its id and ahead of the rest: found even in a damaged record
        mode,
        request: copied,
        invalidate,
        startedAt: clock.now(),
        firstTriedAt: await clockNow(),
        ...(scope && { scope }),
        ...(once && { once }),
      };
      const next = (box: Box): Box => ({ ...box, journal: [...without(box.journal, id), made] });
      // A sale that the phone can't note doesn't leave: if the app stopped, its cart would be charged again.
      if (!(await keeper.save(mine, next(mine.box))) && mode === "online") throw notSaved();
      mine.live.add(id);
      mine.claimed.delete(id); // charged again under its key, it can have another outcome
      mine.box = next(mine.box);
      return copied;
    });
    keeper.publish();
    return noted;
  }

  return {
    enqueue,
    beginDirect,
    /** Whether nothing waits for the space of this write, once all that was asked for before is loaded and stored. */
    isQueueEmpty: (owner: SignedIn, request: WriteRequest): Promise<boolean> =>
      keeper.inTurn(async () => {
        const waiting = outboxOf(owner)?.box.pending ?? [];
        return !waiting.some((item) => spaceOf(item) === spaceOf(request));
      }),
  };
}
