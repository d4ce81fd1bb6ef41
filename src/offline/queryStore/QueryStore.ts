import { hydrate, notifyManager, type Query, type QueryCache, type QueryClient } from "@tanstack/react-query";
import { AppState } from "react-native";
import { serial } from "@/core/async";
import { entryText, isPinned } from "./entry";
import { entryId, utf8Length } from "./entryId";
import type { EntryStore } from "./entryStore";
import { keepPinned } from "./pinned";
import { admit, readBack } from "./readBack";

export type QueryStoreOptions = {
  store: EntryStore;
  maxAge: number; // milliseconds; older data is not restored
  budget: number; // bytes of all entries, pinned ones included
  pinnedBudget: number;
  shouldPersist(query: Query): boolean;
  trim?(query: Query, data: unknown): unknown;
  throttleMs?: number; // 1000
  warn?(text: string): void;
};

/** Milliseconds. What was read so shortly before the app ended may not know of the last writes, and is read again. */
const JUST_READ = 30_000;

/** What the store remembers of one stored query. `updates` tells a change that kept the data's age. */
type IndexEntry = { id: string; queryHash: string; size: number; at: number; updates: number; pinned: boolean };

/**
 * Keeps a copy of the query cache on the phone, one entry per query, so that screens open on what they last showed.
 * It writes only between `subscribe` and `close`; a restore or a write that a `close` overtakes leaves nothing behind.
 */
export class QueryStore {
  timer: ReturnType<typeof setTimeout> | undefined;
  flushing: Promise<void> | undefined;
  client: QueryClient | undefined;
  open = false;
  generation = 0;
  buster = "";
  entries = new Map<string, IndexEntry>();
  dirty = new Set<string>();
  restoring = serial();

  constructor(readonly options: QueryStoreOptions) {}

  warn(text: string): void {
    (this.options.warn ?? console.warn)(`[cache] ${text}`);
  }

  sizeOf(pinned: boolean): number {
    let bytes = 0;
    for (const entry of this.entries.values()) if (entry.pinned === pinned) bytes += entry.size;
    return bytes;
  }
  get totalSize(): number {
    return this.sizeOf(true) + this.sizeOf(false);
  }
  get size(): number {
    return this.entries.size;
  }

  restore(client: QueryClient, buster: string, now = Date.now()): Promise<void> {
    const { generation } = this;
    return this.restoring(() => this.restoreNow(client, buster, now, generation));
  }

  async restoreNow(client: QueryClient, buster: string, now: number, generation = this.generation): Promise<void> {
    const { store, maxAge } = this.options;
    const isStale = () => this.generation !== generation;
    const found = await store.list().catch(() => null);
    if (isStale()) return;
    if (!found) {
      this.buster = buster;
      return this.warn("relecture : dossier illisible");
    }

    const { admitted, setAside } = admit(found, this.options);
    for (const { id } of setAside) await this.removeEntry(id);
    if (setAside.length > 0) this.warn(`relecture : ${setAside.length} entrée(s) hors budget retirée(s)`);
    const read = await readBack(store, admitted, { buster, oldest: now - maxAge }, isStale);
    if (!read) return;
    if (read.unreadable > 0) this.warn(`relecture : ${read.unreadable} entrée(s) illisible(s) retirée(s)`);

    this.buster = buster;
    this.entries.clear();
    for (const { stored, record } of read.kept) {
      const { queryHash, queryKey, state } = record;
      state.dataUpdatedAt = Math.min(state.dataUpdatedAt, now); // the phone's clock was ahead: it would count as fresh till then
      if (now - state.dataUpdatedAt < JUST_READ) state.isInvalidated = true;
      const pinned = isPinned(record);
      this.entries.set(queryHash, {
        id: stored.id,
        queryHash,
        size: stored.size,
        at: state.dataUpdatedAt,
        updates: state.dataUpdateCount,
        pinned,
      });
      if (pinned) keepPinned(client, queryKey);
    }
    const queries = read.kept.map(({ record }) => record);
    notifyManager.batch(() => hydrate(client, { queries, mutations: [] }));
  }

  /** Follows the cache from now on. Gives the action that stops it. */
  subscribe(client: QueryClient): () => void {
    this.open = true;
    this.client = client;
    const cache = client.getQueryCache();
    const unfollow = cache.subscribe(({ type, query }) => {
      if (!this.open || !["added", "updated", "removed"].includes(type)) return;
      this.dirty.add(query.queryHash);
      this.schedule(cache);
    });
    const appState = AppState.addEventListener("change", (state) => {
      if (state === "active" || this.dirty.size === 0) return;
      this.stopTimer(); // the phone may end the app before it fires
      void this.flush(cache);
    });
    return () => {
      unfollow();
      appState.remove();
      this.close();
    };
  }

  schedule(cache: QueryCache): void {
    this.timer ??= setTimeout(() => {
      this.timer = undefined;
      void this.flush(cache);
    }, this.options.throttleMs ?? 1000);
  }

  async flush(cache: QueryCache): Promise<void> {
    if (this.flushing) {
      await this.flushing;
      return this.dirty.size > 0 ? this.flush(cache) : undefined;
    }
    this.flushing = this.writeDirty(cache).finally(() => {
      this.flushing = undefined;
    });
    return this.flushing;
  }

  private async writeDirty(cache: QueryCache): Promise<void> {
    while (this.open) {
      const [queryHash] = this.dirty;
      if (queryHash === undefined) return;
      this.dirty.delete(queryHash);
      await this.persistOne(cache.get(queryHash), queryHash);
    }
  }

  async persistOne(query: Query | undefined, queryHash: string): Promise<void> {
    const { generation } = this;
    const { budget, pinnedBudget, shouldPersist, trim } = this.options;
    const former = this.entries.get(queryHash);
    if (!query || !shouldPersist(query) || query.state.data === undefined) {
      if (former) await this.drop(former);
      return;
    }
    const { data, status, dataUpdatedAt: at, dataUpdateCount: updates } = query.state;
    if (status !== "success") return; // the refresh failed: what is stored stays
    const pinned = isPinned(query);
    if (former?.at === at && former.updates === updates && former.pinned === pinned) return;

    let text: string;
    try {
      text = entryText(query, trim ? trim(query, data) : data, this.buster);
    } catch {
      return this.warn("écriture : donnée non sérialisable, ignorée");
    }
    const id = entryId(queryHash, pinned);
    const size = utf8Length(text);
    if (size > (pinned ? pinnedBudget : budget))
      return this.warn("écriture : entrée plus grande que le budget, ignorée");
    if (!(await this.tryWrite(id, text, generation))) {
      if (this.generation !== generation) return;
      await this.evictOver(false, budget / 2, queryHash); // the phone is full, perhaps
      if (!(await this.tryWrite(id, text, generation)))
        return this.warn("écriture : stockage plein, entrée non gardée");
    }
    this.entries.set(queryHash, { id, queryHash, size, at, updates, pinned });
    if (former && former.id !== id) await this.removeEntry(former.id);
    await this.evictOver(true, pinnedBudget, queryHash);
    await this.evictOver(false, budget, queryHash);
  }

  /** False: refused by the phone, or written for a generation that is over; then nothing of it stays. */
  async tryWrite(id: string, text: string, generation: number): Promise<boolean> {
    const isOver = () => this.generation !== generation;
    if (!this.open || isOver()) return false;
    const isWritten = await this.options.store.write(id, text).then(
      () => true,
      () => false,
    );
    if (isWritten && isOver()) await this.removeEntry(id);
    return isWritten && !isOver();
  }

  /**
   * Drops the oldest entries of a kind until the limit holds. Pinned bytes count among all, but only their own limit removes
   * them. What somebody typed stays: nothing could read it again.
   */
  async evictOver(pinned: boolean, limit: number, spared: string): Promise<void> {
    let bytes = pinned ? this.sizeOf(true) : this.totalSize;
    if (bytes <= limit) return;
    const cache = this.client?.getQueryCache();
    // What is stored may be older than what was read since and waits to be written.
    const readAt = ({ queryHash, at }: IndexEntry) => cache?.get(queryHash)?.state.dataUpdatedAt ?? at;
    const isTyped = ({ queryHash }: IndexEntry) => cache?.get(queryHash)?.meta?.typed === true;
    const oldestFirst = [...this.entries.values()]
      .filter((entry) => entry.pinned === pinned && entry.queryHash !== spared && !isTyped(entry))
      .sort((one, other) => readAt(one) - readAt(other));
    for (const entry of oldestFirst) {
      if (bytes <= limit) return;
      bytes -= entry.size;
      await this.drop(entry);
      const query = cache?.get(entry.queryHash);
      if (query && query.getObserversCount() === 0) cache?.remove(query);
    }
  }

  /** Stops following and writing. What is stored stays. */
  close(): void {
    this.open = false;
    this.generation += 1;
    this.dirty.clear();
    this.stopTimer();
  }

  async clear(): Promise<void> {
    this.close();
    this.entries.clear();
    // In the chain: the restore for the next person must not meet a folder that is half gone.
    await this.restoring(() => this.options.store.clear()).catch(() => this.warn("effacement : échec"));
  }

  private stopTimer(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  private async drop({ id, queryHash }: IndexEntry): Promise<void> {
    this.entries.delete(queryHash);
    await this.removeEntry(id);
  }

  private async removeEntry(id: string): Promise<void> {
    await this.options.store.remove(id).catch(() => undefined); // the next restore judges it again
  }
}
