import { useTranslations } from "use-intl";
import { erpBadgesKey } from "@/contract/badges";
import type { DiscussionMessage } from "@/contract/discussions";
import type { PickedPhoto } from "@/core/device/pickPhoto";
import { type Unread, useWaiting } from "@/erp/framework";
import { useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import { queryClient } from "@/offline/queryClient";
import { discussionsKeys, messagesPath, type Thread, withMessage } from "./data";

/** At least one of the two. */
export type OutgoingMessage = { body: string; photo: PickedPhoto | null };
/** `after`: the time of the newest message that was known then. */
export type SentMessage = OutgoingMessage & { after?: number };

const PREVIEW = 40; // letters

/** A message on one line of the outbox's lists. */
export function previewOf(body: string): string {
  const letters = [...body.replace(/\s+/g, " ")];
  return letters.length > PREVIEW ? `${letters.slice(0, PREVIEW - 1).join("")}…` : letters.join("");
}

/** Sends a message, or keeps it until the network is back. */
export function useSendMessage(space: string, { id, name }: { id: number; name: string }) {
  const t = useTranslations("erp.discussions.queue");
  const thread = discussionsKeys.thread(space, id);
  return useOfflineMutation<SentMessage, DiscussionMessage>({
    path: messagesPath(space, id),
    body: ({ body }: SentMessage) => ({ body }),
    after: ({ after }) => after,
    files: ({ photo }) => (photo ? [{ uri: photo.uri, name: photo.name, type: photo.type, field: "file" }] : undefined),
    label: ({ body }) => t("label", { channel: name, preview: previewOf(body) || t("photo") }),
    invalidate: [thread, discussionsKeys.channels(space), erpBadgesKey(space)],
    onSent(message) {
      const updatedAt = queryClient.getQueryState(thread)?.dataUpdatedAt; // no new read: what else was just sent isn't in it
      queryClient.setQueryData<Thread>(thread, (held) => withMessage(held, message), { updatedAt });
    },
  });
}

/** The channel's messages that the thread doesn't hold yet. */
export function usePendingMessages(space: string, channel: number): Unread[] {
  const path = messagesPath(space, channel);
  return useWaiting(path, discussionsKeys.thread(space, channel), "POST").filter((item) => item.path === path);
}
