import type { QueryKey } from "@tanstack/react-query";
import { useLacking } from "@/offline/delivered";
import { snapshot } from "@/offline/outbox/phoneOutbox";
import type { OutboxItem } from "@/offline/outbox/records";

/** leaving: on its way. waiting: for the network, or behind others. sent: the space has it, and it wasn't read since. */
export type Phase = "leaving" | "waiting" | "sent";
export type Unread = OutboxItem & { phase: Phase };

/** At the path or below it: "/contacts/12/photo" lies below "/contacts/12", "/contacts/123" doesn't. */
export const isAt = (path: string, asked: string): boolean =>
  path === asked || path.startsWith(`${asked}/`) || path.startsWith(`${asked}?`);

/**
 * The writes at a path or below it that a read doesn't show, each once, from the press on. Where one showed nowhere, it
 * would be written again.
 */
export function useWaiting(path: string, read: QueryKey, method?: string): Unread[] {
  const pending = snapshot.useValue((outbox) => outbox.pending);
  const outgoing = snapshot.useValue((outbox) => outbox.outgoing);
  const sent = useLacking(read);
  const isQueued = ({ id }: OutboxItem) => pending.some((item) => item.id === id); // for a moment it is both
  return [
    ...inPhase("sent", sent),
    ...inPhase("waiting", pending),
    ...inPhase(
      "leaving",
      outgoing.filter((item) => !isQueued(item)),
    ),
  ].filter((item) => isAt(item.path, path) && (!method || item.method === method));
}

const inPhase = (phase: Phase, items: OutboxItem[]): Unread[] => items.map((item) => ({ ...item, phase }));

/** Nothing of these waits any more: they are saved, and only the read lacks them. */
export const isAllSent = (writes: { phase: Phase }[]): boolean =>
  writes.length > 0 && writes.every(({ phase }) => phase === "sent");

/** The records of a collection ("contacts", "stock/products") with such a write, by their ids. */
export function usePendingWrites(space: string, resource: string, read: QueryKey): Map<number, Phase> {
  const collection = `/erp/${space}/${resource}`;
  const writes = useWaiting(collection, read).map(({ path, phase }): [number, Phase] => [
    Number(path.slice(collection.length).match(/^\/(\d+)\b/)?.[1]),
    phase,
  ]);
  return new Map(writes.filter(([id]) => id > 0));
}
