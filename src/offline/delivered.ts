import { hashKey, type Query, type QueryKey } from "@tanstack/react-query";
import { observable } from "@/core/observable";
import { snapshot } from "./outbox/phoneOutbox";
import type { OutboxItem } from "./outbox/records";
import { queryClient } from "./queryClient";

// What the space has just taken is in no copy that was asked for before. So each copy notes the last write that had been
// delivered by then: an order of events, because the phone's clock may be set right at any moment.

/** A member of our own in the query's state: it is stored with the data, and comes back with it. */
type Noted = { heldUntil?: string };
const heldUntil = (state: object | undefined): string | undefined => (state as Noted | undefined)?.heldUntil;

const cache = queryClient.getQueryCache();
const changes = observable({ count: 0 });
const tooEarly = new WeakSet<Promise<unknown>>(); // reads that were under way when a write was delivered
let landed: Query[] = []; // before the phone's outbox was read

function note(query: Query): void {
  const last = snapshot.get().delivered.at(-1)?.id;
  if (heldUntil(query.state) === last) return;
  query.setState({ heldUntil: last } as Noted & Partial<Query["state"]>);
  changes.set({ count: changes.get().count + 1 });
}

cache.subscribe((event) => {
  if (event.type !== "updated" || event.action.type !== "success") return;
  const { query, action } = event;
  const { ready, lastSyncAt } = snapshot.get();
  // What is put there under an older date was only changed here, or found by the preload before.
  if ((action.dataUpdatedAt ?? Infinity) <= (lastSyncAt ?? 0)) return;
  // A further page of a list leaves the ones before it as old as they were.
  const isPage = !action.manual && !!query.state.fetchMeta?.fetchMore;
  if (isPage && heldUntil(query.state) === snapshot.get().delivered.at(-1)?.id) return;
  if (isPage || (!action.manual && query.promise && tooEarly.has(query.promise)))
    void queryClient.invalidateQueries({ queryKey: query.queryKey, exact: true });
  else if (ready) note(query);
  else landed.push(query);
});

let former = snapshot.get();
snapshot.subscribe(() => {
  const { ready, delivered } = snapshot.get();
  const last = delivered.at(-1);
  if (last && former.ready && last !== former.delivered.at(-1))
    for (const queryKey of last.invalidate)
      for (const { promise } of cache.findAll({ queryKey, fetchStatus: "fetching" }))
        if (promise) tooEarly.add(promise);
  former = snapshot.get();
  if (!ready) return;
  landed.forEach(note);
  landed = [];
});

/** How many of the delivered writes a read holds; or the reads below the key, where it names none. */
function heldIn(key: QueryKey): number {
  const { delivered } = snapshot.get();
  const own = cache.get(hashKey(key));
  // A search or a filter that wasn't read yet: what another one of the same list holds is no news.
  const list = typeof key.at(-1) === "object" ? key.slice(0, -1) : key;
  const copies = own?.state.data === undefined ? cache.findAll({ queryKey: list }) : [own];
  return Math.max(0, ...copies.map(({ state }) => delivered.findIndex(({ id }) => id === heldUntil(state)) + 1));
}

/** The writes that left this phone's outbox, and that a read doesn't hold yet. */
export function useLacking(key: QueryKey): OutboxItem[] {
  const delivered = snapshot.useValue((outbox) => outbox.delivered);
  const held = changes.useValue(() => heldIn(key));
  return delivered.slice(held);
}
