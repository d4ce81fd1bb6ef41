import type { QueryKey } from "@tanstack/react-query";
import { queryClient } from "@/offline/queryClient";
import { refreshed } from "@/offline/reads";

export type CachePatch = { key: QueryKey; change(data: unknown): unknown };

/** A change to all cached reads under the key, shown before the server has it. */
export const patch = <Data>(key: QueryKey, change: (data: Data) => Data): CachePatch => ({
  key,
  change: change as (data: unknown) => unknown,
});

/**
 * Applies them, and gives what takes them back. The data keeps its age, or it would pass for fresh; reads under way
 * began before the change, so they stop.
 */
export function applyPatches(patches: CachePatch[]): () => void {
  const former = patches.flatMap(({ key, change }) => {
    void queryClient.cancelQueries({ queryKey: key });
    return queryClient.getQueriesData({ queryKey: key }).flatMap(([queryKey, data]) => {
      if (data === undefined) return [];
      const updatedAt = queryClient.getQueryState(queryKey)?.dataUpdatedAt;
      queryClient.setQueryData(queryKey, change(data), { updatedAt });
      return [{ queryKey, data, updatedAt }];
    });
  });
  return () => {
    for (const { queryKey, data, updatedAt } of former.reverse())
      queryClient.setQueryData(queryKey, data, { updatedAt });
    void refreshed(...patches.map(({ key }) => key)); // what was read meanwhile went with them
  };
}
