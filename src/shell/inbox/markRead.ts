import type { MarkNotificationsRead } from "@/contract/push";
import { api } from "@/core/api";
import { refreshed } from "@/offline/reads";
import { NOTIFICATIONS_QUERY_KEY } from "@/shell/bar/badges";

/** A failure leaves them unread, which the next reading shows: nothing is lost, so nothing is said. */
export async function markRead(which: MarkNotificationsRead): Promise<void> {
  await api("/me/notifications/read", { body: which }).catch(() => undefined);
  await refreshed(NOTIFICATIONS_QUERY_KEY);
}
