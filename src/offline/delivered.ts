import { hashKey, partialMatchKey, type Query, type QueryKey } from "@tanstack/react-query";
import { isNetworkError } from "@/core/apiError";
import { observable } from "@/core/observable";
import { snapshot } from "./outbox/phoneOutbox";
import type { OutboxItem } from "./outbox/records";
import { queryClient } from "./queryClient";

// What the space has just taken is in no copy that was asked for before. So each copy notes the last write that had been
// delivered by then: an order of events, because the phone's clock may be set right at any moment.

/** A member of our own in the query's state: it is stored with the data, and comes back with it. */
type Noted = { lastHeld?: string }; // the id of a write
const lastHeld = (state: object | undefined): string | undefined => (state as Noted | undefined)?.lastHeld;

const cache = queryClient.getQueryCache();
const changes = observable({ count: 0 });
const tooEarly = new WeakSet<Promise<unknown>>(); // reads that were under way when a write was delivered
let landed: Query[] = []; // before the phone's outbox was read

const told = () => changes.set({ count: changes.get().count + 1 });
let willTell = false;
/** Once for all that comes together, as at a start from the phone's copy. */
function tellSoon(): void {
  if (willTell || !snapshot.get().delivered.length) return;
  willTell = true;
  setTimeout(() => {
    willTell = false;
    told();
  });
}
function note(query: Query): void {
  const last = snapshot.get().delivered.at(-1)?.id;
  if (lastHeld(query.state) === last) return;
  query.setState({ lastHeld: last } as Noted & Partial<Query["state"]>);
  told();
}

/** How many of the delivered writes it holds: the first ones. */
const heldBy = ({ state }: Query): number => snapshot.get().delivered.findIndex(({ id }) => id === lastHeld(state)) + 1;
/** A screen shows it without a change that the space has, and the last question had no answer. */
function isOwed(query: Query): boolean {
  const { data, error } = query.state;
  if (data === undefined || !isNetworkError(error) || !query.isActive()) return false;
  const lacking = snapshot.get().delivered.slice(heldBy(query));
  return lacking.some(({ invalidate }) => invalidate.some((key) => partialMatchKey(query.queryKey, key)));
}

const FIRST_PAUSE = 5000; // milliseconds
const LONGEST_PAUSE = 60_000;
const asked = new WeakSet<Query>();
/**
 * A screen's actions wait until it holds what was sent. Where a read fails on a line that never counts as lost, nothing else
 * would ask again. Ever more rarely: an answer too long for the line costs its data each time.
 */
async function askAgain(query: Query): Promise<void> {
  if (asked.has(query)) return;
  asked.add(query);
  for (let pause = FIRST_PAUSE; isOwed(query); pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    await new Promise((isOver) => setTimeout(isOver, pause));
    const { queryKey } = query;
    if (isOwed(query)) await queryClient.refetchQueries({ queryKey, exact: true }, { cancelRefetch: false });
  }
  asked.delete(query);
}

cache.subscribe((event) => {
  if (event.type === "updated" && event.action.type === "error") void askAgain(event.query);
  // What comes back from the phone, or was found by the preload, may hold the record that a write made.
  const hasCome = event.type === "added" && event.query.state.data !== undefined;
  if (hasCome || (event.type === "updated" && event.action.type === "success")) tellSoon();
  if (event.type !== "updated" || event.action.type !== "success") return;
  const { query, action } = event;
  const { ready, delivered } = snapshot.get();
  const last = delivered.at(-1);
  // What is put there under an older date was only changed here, or found by the preload before.
  if ((action.dataUpdatedAt ?? Infinity) <= (last?.deliveredAt ?? 0)) return;
  // A further page of a list leaves the ones before it as old as they were.
  const isPage = !action.manual && !!query.state.fetchMeta?.fetchMore;
  if (isPage && lastHeld(query.state) === last?.id) return;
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

type Rows = { pages?: { items?: { id: unknown }[] }[] };
const hasRow = ({ state }: Query, id: number) =>
  !!(state.data as Rows | undefined)?.pages?.some(({ items }) => items?.some((row) => row.id === id));

/** The ids of the delivered writes that a read doesn't hold; or none of the reads below the key, where it names none. */
function lackingIn(key: QueryKey): string[] {
  const { delivered } = snapshot.get();
  const own = cache.get(hashKey(key));
  const isRead = own?.state.data !== undefined;
  if (isRead && heldBy(own) === delivered.length) return [];
  const isList = typeof key.at(-1) === "object";
  const copies = cache.findAll({ queryKey: isList ? key.slice(0, -1) : key }); // of a list also other filters and searches
  const held = isRead ? heldBy(own) : Math.max(0, ...copies.map(heldBy));
  const isListed = ({ made }: OutboxItem) => made !== undefined && copies.some((query) => hasRow(query, made));
  return delivered.slice(held).flatMap((item) => (isListed(item) ? [] : [item.id]));
}

let found: { at: number; of?: OutboxItem[]; byKey: Map<string, string> } = { at: 0, byKey: new Map() };
/** The same as one text. Each drawing asks, at every letter that is typed: it is sought once for each change. */
function lackingText(key: QueryKey): string {
  const { delivered } = snapshot.get();
  if (!delivered.length) return "";
  const { count } = changes.get();
  if (found.at !== count || found.of !== delivered) found = { at: count, of: delivered, byKey: new Map() };
  const hash = hashKey(key);
  const known = found.byKey.get(hash) ?? lackingIn(key).join();
  found.byKey.set(hash, known);
  return known;
}

/** The writes that the space took, and that a read doesn't hold yet. */
export function useLacking(key: QueryKey): OutboxItem[] {
  const delivered = snapshot.useValue((outbox) => outbox.delivered);
  const lacking = changes.useValue(() => lackingText(key));
  return lacking ? delivered.filter(({ id }) => lacking.split(",").includes(id)) : [];
}
