import { matchQuery, type Query, type QueryKey } from "@tanstack/react-query";
import { sessions } from "@/core/auth/auth";
import { queryClient } from "@/offline/queryClient";
import { refreshed } from "@/offline/reads";

type Change = (data: unknown) => unknown;
export type CachePatch = {
  key: QueryKey;
  change: Change;
  absent?: unknown; // what lies under the very key, where nothing was read yet
};

/**
 * A change to all reads under the key, shown before the server has it. Reads that come meanwhile may have it already: those
 * it leaves as they are, counts too.
 */
export const patch = <Data>(key: QueryKey, change: (data: Data) => Data, absent?: Data): CachePatch => ({
  key,
  change: change as Change,
  absent,
});

/** A patch that shows. */
type Layer = CachePatch & {
  session: ReturnType<typeof sessions.current>; // the next person's reads are theirs
  early?: unknown[]; // once its write is applied: the reads that were under way then, and may lack it
};

let layers: Layer[] = []; // those whose write isn't over, in their order
/** By what shows: what was read, and what lies over it. */
const shownData = new WeakMap<object, { read: unknown; over: Layer[] }>();
let isShowing = false;

const queriesUnder = (key: QueryKey) => queryClient.getQueryCache().findAll({ queryKey: key });
const shownBy = ({ state: { data } }: Query) => shownData.get(data as object) ?? { read: data, over: [] };

/** The data keeps its age and its staleness, or it would pass for fresh. */
function show({ queryKey, state }: Query, read: unknown, over: Layer[]): void {
  const { dataUpdatedAt: updatedAt, isInvalidated } = state;
  const changed = over.reduce((data, { change }) => change(data), read);
  isShowing = true;
  const shown = queryClient.setQueryData<unknown>(queryKey, changed, { updatedAt });
  isShowing = false;
  if (typeof shown === "object" && shown) shownData.set(shown, { read, over });
  if (isInvalidated) void queryClient.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
}

const isMeantFor = (query: Query) => {
  const now = sessions.current();
  return ({ key, session, early }: Layer) =>
    session === now && matchQuery({ queryKey: key }, query) && (!early || early.includes(query.promise));
};

// What is read before the write is applied would bring the former state back.
queryClient.getQueryCache().subscribe((event) => {
  if (isShowing || event.type !== "updated" || event.action.type !== "success") return;
  const { query, action } = event;
  // What is put there by hand, such as the write's own answer, is newer than a read that is still on its way.
  const over = layers.filter(isMeantFor(query)).filter(({ early }) => !early || !action.manual);
  if (over.length) show(query, query.state.data, over);
  else shownData.delete(query.state.data as object); // a read that equals what showed becomes the same object
});

/**
 * Shows them until their write is over, over whatever is read meanwhile. Gives what ends them: applied, they stay until
 * the next read; refused or cancelled, they are taken back, and only they.
 */
export function applyPatches(patches: CachePatch[]): (isApplied?: boolean) => void {
  const own = patches.map((one): Layer => ({ ...one, session: sessions.current() }));
  const isOthers = (layer: Layer) => !own.includes(layer);
  const forget = () => {
    layers = layers.filter(isOthers);
  };
  for (const layer of own) {
    const { key, absent } = layer;
    if (absent !== undefined && queryClient.getQueryData(key) === undefined) {
      queryClient.setQueryData(key, absent);
      void queryClient.invalidateQueries({ queryKey: key, exact: true, refetchType: "none" });
    }
    layers = [...layers, layer];
    for (const query of queriesUnder(key)) {
      const { read, over } = shownBy(query);
      if (read !== undefined) show(query, read, [...over, layer]);
    }
  }
  return (isApplied = false) => {
    if (isApplied) {
      for (const layer of own) layer.early = queriesUnder(layer.key).flatMap(({ promise }) => promise ?? []);
      return void Promise.allSettled(own.flatMap(({ early }) => early)).then(forget);
    }
    forget();
    for (const query of own.flatMap(({ key }) => queriesUnder(key))) {
      const { read, over } = shownBy(query);
      if (!over.every(isOthers)) show(query, read, over.filter(isOthers));
    }
    void refreshed(...patches.map(({ key }) => key)); // a refusal often means that somebody changed it
  };
}
