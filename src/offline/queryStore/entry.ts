import type { DehydratedState, Query, QueryMeta } from "@tanstack/react-query";

/** What is stored of one query. The buster says whose it is: another person's never enters the cache. */
export type QueryStoreEntry = { buster: string } & DehydratedState["queries"][number];

export const isPinned = ({ meta }: { meta?: QueryMeta }): boolean => meta?.pinned === true;

/** The stored text of a query. Throws when its data can't be written as JSON. */
export function entryText(query: Query, data: unknown, buster: string): string {
  const { queryHash, queryKey, meta, queryType } = query;
  const state = {
    ...query.state,
    data,
    error: null,
    fetchFailureCount: 0,
    fetchFailureReason: null,
    fetchStatus: "idle" as const,
  };
  const entry: QueryStoreEntry = { buster, queryHash, queryKey, state, meta, queryType, dehydratedAt: Date.now() };
  return JSON.stringify(entry);
}
