import type { QueryKey } from "@tanstack/react-query";
import { useLacking } from "@/offline/delivered";
import type { OutboxItem } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";

/** At the path or below it: "/contacts/12/photo" lies below "/contacts/12", "/contacts/123" doesn't. */
export const isAt = (path: string, asked: string): boolean =>
  path === asked || path.startsWith(`${asked}/`) || path.startsWith(`${asked}?`);

/**
 * The writes at a path or below it that a read doesn't show: they wait on the phone, or were sent since it was asked for.
 * Between the two they would be nowhere, and be written again.
 */
export function useWaiting(path: string, read: QueryKey, method?: string): OutboxItem[] {
  const { items } = useOutbox();
  const sent = useLacking(read);
  return [...sent, ...items].filter((item) => isAt(item.path, path) && (!method || item.method === method));
}

/** The ids of a collection's records ("contacts", "stock/products") with such a write. */
export function usePendingWrites(space: string, resource: string, read: QueryKey): Set<number> {
  const collection = `/erp/${space}/${resource}`;
  const ids = useWaiting(collection, read).map(({ path }) => path.slice(collection.length).match(/^\/(\d+)\b/)?.[1]);
  return new Set(ids.map(Number).filter((id) => id > 0));
}
