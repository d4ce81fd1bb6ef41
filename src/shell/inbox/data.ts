import type { InboxNotification, NotificationsPage } from "@/contract/push";
import { useAuth } from "@/core/auth";
import { type ListState, useList } from "@/erp/framework/list/lists";
import { NOTIFICATIONS_QUERY_KEY } from "@/shell/bar/badges";
import { markRead } from "./markRead";

export const NOTIFICATIONS_LIST_KEY = [...NOTIFICATIONS_QUERY_KEY, "list"] as const;

/** The next page is asked for by the mark that the last one ended with. */
const next = (page?: NotificationsPage) => (!page ? {} : page.nextCursor ? { cursor: page.nextCursor } : undefined);

export function useNotifications(): ListState<InboxNotification> & { markRead: typeof markRead } {
  const when = useAuth().status === "signedIn";
  const list = useList<InboxNotification, Pick<NotificationsPage, "nextCursor">>({
    key: NOTIFICATIONS_LIST_KEY,
    path: "/me/notifications",
    when,
    next,
    whole: true,
  });
  return { ...list, markRead };
}
