import { useRef } from "react";
import type { DiscussionChannel } from "@/contract/discussions";
import { api } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { queryClient } from "@/offline/queryClient";
import { refreshed } from "@/offline/reads";
import { refreshErpBadges, updateErpBadges } from "@/shell/bar/badges";
import { discussionsKeys, marksUnderWay, seenPath } from "./data";

/** Shows the channel as read at once: in the list, and on the Chats tab. */
function showSeen(space: string, channel: number): void {
  const key = discussionsKeys.channels(space);
  const { data: channels = [], dataUpdatedAt: updatedAt } = queryClient.getQueryState<DiscussionChannel[]>(key) ?? {};
  const unread = channels.find(({ id }) => id === channel)?.unread ?? 0;
  if (!unread) return;
  const seen = channels.map((one) => (one.id === channel ? { ...one, unread: 0 } : one));
  queryClient.setQueryData(key, seen, { updatedAt });
  updateErpBadges(queryClient, space, (badges) => ({
    ...badges,
    chats: badges.chats && { unread: Math.max(0, badges.chats.unread - unread) },
  }));
}

/** Tells the space up to which message the channel was read. It never waits, and nobody is told of a failure. */
export function useMarkSeen(space: string, channel: number): (message: number) => void {
  const highest = useRef(0);
  return (message) => {
    if (message <= highest.current) return;
    highest.current = message;
    showSeen(space, channel);
    const path = seenPath(space, channel);
    marksUnderWay.add(path);
    api(path, { body: { messageId: message } }).then(
      () => {
        marksUnderWay.delete(path);
        void refreshErpBadges(queryClient, space);
        void refreshed(discussionsKeys.channels(space)); // read before the space knew, it counts them again
      },
      (failure) => {
        marksUnderWay.delete(path);
        if (failure instanceof ApiError && failure.status === 0) highest.current = 0; // the next reading tells it again
      },
    );
  };
}
