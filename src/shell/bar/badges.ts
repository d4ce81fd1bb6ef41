import { type QueryClient, useQuery } from "@tanstack/react-query";
import { type ErpBadges, erpBadgesKey } from "@/contract/badges";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { erpRead, read, whileOnline } from "@/offline/reads";

/** Under it lies all that is read of a person's notifications. */
export const NOTIFICATIONS_QUERY_KEY = ["me", "notifications"] as const;
export const UNREAD_QUERY_KEY = [...NOTIFICATIONS_QUERY_KEY, "unread-count"] as const;

const POLLED = { fresh: 30_000, every: 120_000 }; // milliseconds

/** Overdue and due today. */
export const erpBadgesDue = (badges: ErpBadges | undefined): number =>
  badges?.activities ? badges.activities.overdue + badges.activities.today : 0;

/** A change to the counts that are held. They keep their age, or they would pass for fresh. */
export function updateErpBadges(client: QueryClient, space: string, change: (badges: ErpBadges) => ErpBadges): void {
  const key = erpBadgesKey(space);
  const held = client.getQueryState<ErpBadges>(key);
  if (held?.data) client.setQueryData(key, change(held.data), { updatedAt: held.dataUpdatedAt });
}

/** Done once they were read again, where they show. */
export const refreshErpBadges = (client: QueryClient, space: string): Promise<void> =>
  whileOnline(client.invalidateQueries({ queryKey: erpBadgesKey(space) }));

/** Of the current space, once it is open. */
export function useErpBadges(): ErpBadges | undefined {
  const { space } = useCurrentSpace();
  const subdomain = space?.status === "active" ? space.subdomain : "";
  return useQuery(erpRead<ErpBadges>(subdomain, ["badges"], "badges", POLLED)).data;
}

/** On the Chats tab: unread messages. */
export const useChatsBadge = (): number => useErpBadges()?.chats?.unread ?? 0;

/** On the Activities tab: what is due, and the writes that were refused, whichever space they are of. */
export function useActivitiesBadge(): number {
  const { space } = useCurrentSpace();
  const due = erpBadgesDue(useErpBadges());
  const { failed } = useOutbox();
  return space?.status === "active" ? due + failed.length : 0;
}

/** On the bell. */
export function useActivityBadge(): { notifications: number } {
  const when = useAuth().status === "signedIn";
  const { data } = useQuery(
    read<{ unread: number }>(UNREAD_QUERY_KEY, "/me/notifications/unread-count", { when, ...POLLED }),
  );
  return { notifications: (when && data?.unread) || 0 };
}
