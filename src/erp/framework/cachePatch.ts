import type { QueryKey } from "@tanstack/react-query";
import { queryClient } from "@/offline/queryClient";
import { refreshed } from "@/offline/reads";

type Change = (data: unknown) => unknown;
export type CachePatch = {
  key: QueryKey;
  change: Change;
  absent?: unknown; // what lies under the very key, where nothing was read yet
};

/** A change to all cached reads under the key, shown before the server has it. */
export const patch = <Data>(key: QueryKey, change: (data: Data) => Data, absent?: Data): CachePatch => ({
  key,
  change: change as Change,
  absent,
});

/** By what is shown: what had been read, and the changes made to it since. */
const changed = new WeakMap<object, { read: unknown; changes: Change[] }>();
const shownAt = (queryKey: QueryKey) => {
  const data = queryClient.getQueryData<object>(queryKey);
  return (data && changed.get(data)) ?? { read: data, changes: [] };
};

/** The data keeps its age and its staleness, or it would pass for fresh. */
function show(queryKey: QueryKey, read: unknown, changes: Change[]): void {
  const { dataUpdatedAt: updatedAt, isInvalidated } = queryClient.getQueryState(queryKey) ?? {};
  const shown = queryClient.setQueryData<unknown>(
    queryKey,
    changes.reduce((data, change) => change(data), read),
    { updatedAt },
  );
  if (typeof shown === "object" && shown) changed.set(shown, { read, changes });
  if (isInvalidated) void queryClient.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
}

/**
 * Applies them, and gives what takes them back: only them, whatever was changed since. Reads under way began before the
 * change, so they stop.
 */
export function applyPatches(patches: CachePatch[]): () => void {
  const undo = patches.flatMap(({ key, change, absent }) => {
    void queryClient.cancelQueries({ queryKey: key });
    if (absent !== undefined && queryClient.getQueryData(key) === undefined) {
      queryClient.setQueryData(key, absent);
      void queryClient.invalidateQueries({ queryKey: key, exact: true, refetchType: "none" });
    }
    const own: Change = (data) => change(data); // one of its own, though the same patch is applied again
    return queryClient.getQueriesData({ queryKey: key }).flatMap(([queryKey, data]) => {
      if (data === undefined) return [];
      const { read, changes } = shownAt(queryKey);
      show(queryKey, read, [...changes, own]);
      return () => {
        const now = shownAt(queryKey);
        if (now.changes.includes(own)) show(queryKey, now.read, without(now.changes, own));
      };
    });
  });
  return () => {
    for (const takeBack of undo) takeBack();
    void refreshed(...patches.map(({ key }) => key)); // a read that was stopped is made again
  };
}

const without = (changes: Change[], one: Change) => changes.filter((each) => each !== one);
