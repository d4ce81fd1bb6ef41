import { useState } from "react";
import type { OutboxItem } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";

/** At the path or below it: "/contacts/12/photo" lies below "/contacts/12", "/contacts/123" doesn't. */
export const isAt = (path: string, asked: string): boolean =>
  path === asked || path.startsWith(`${asked}/`) || path.startsWith(`${asked}?`);

/** The writes that wait at a path or below it. */
export function useWaiting(path: string, method?: string): OutboxItem[] {
  const { items } = useOutbox();
  return items.filter((item) => isAt(item.path, path) && (!method || item.method === method));
}

type Shown = { item: OutboxItem; sentAt?: number };

/**
 * Writes that wait, for rows drawn from them. One that was sent stays until what holds its result was read again (at
 * `readAt`): it would be nowhere meanwhile, and be written again.
 */
export function useUntilRead(waiting: OutboxItem[], readAt: number): OutboxItem[] {
  const { failed, lastSyncAt, wasCancelled } = useOutbox();
  const [shown, setShown] = useState<Shown[]>(() => waiting.map((item) => ({ item })));
  const isElsewhere = ({ id }: OutboxItem) =>
    [...waiting, ...failed].some((item) => item.id === id) || wasCancelled(id);
  const sent = shown
    .filter(({ item }) => !isElsewhere(item))
    .map(({ item, sentAt }) => ({ item, sentAt: sentAt ?? lastSyncAt ?? 0 }))
    .filter(({ sentAt }) => sentAt >= readAt);
  const all: Shown[] = [...sent, ...waiting.map((item) => ({ item }))];
  const isSame = ({ item, sentAt }: Shown, index: number) =>
    item === shown[index]?.item && sentAt === shown[index]?.sentAt;
  if (all.length !== shown.length || !all.every(isSame)) setShown(all);
  return all.map(({ item }) => item);
}

/** The ids of a collection's records ("contacts", "stock/products") with a write that waits. */
export function usePendingWrites(space: string, resource: string): Set<number> {
  const { items } = useOutbox();
  return pendingIds(
    items.map(({ path }) => path),
    `/erp/${space}/${resource}/`,
  );
}

export function pendingIds(paths: string[], collection: string): Set<number> {
  const ids = paths
    .filter((path) => path.startsWith(collection))
    .map((path) => path.slice(collection.length).match(/^(\d+)(?=[/?]|$)/)?.[1])
    .map(Number)
    .filter((id) => Number.isSafeInteger(id) && id > 0);
  return new Set(ids);
}
