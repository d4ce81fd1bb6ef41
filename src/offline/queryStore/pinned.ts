import type { QueryClient, QueryKey } from "@tanstack/react-query";

/** Screens ask with options of their own, which replace a query's metadata: defaults for its key keep the pin. */
export const keepPinned = (client: QueryClient, key: QueryKey): void =>
  client.setQueryDefaults(key, { meta: { pinned: true } });

/** Stores data that must be there offline: it is kept on the phone before all other. */
export function pin(client: QueryClient, key: QueryKey, data: unknown, updatedAt: number): void {
  keepPinned(client, key);
  client.setQueryData(key, data, { updatedAt });
  const query = client.getQueryCache().find({ queryKey: key, exact: true });
  if (query && query.meta?.pinned !== true)
    query.setOptions({ ...query.options, meta: { ...query.meta, pinned: true } });
}
