// The space's chat: team channels, and conversations of two.
import { z } from "zod";
import { fromTexts, id, text } from "./fields";

export const DISCUSSIONS_PAGE_DEFAULT = 30; // messages
export const DISCUSSIONS_BODY_MAX = 4000; // letters
export const DISCUSSIONS_IMAGE_TYPES = ["image/jpeg", "image/png", "image/webp"];

export const discussionsMessagesQuerySchema = fromTexts(
  z.object({
    before: id.optional(), // a message: the page holds older ones
    limit: z.number().int().min(1).max(50).default(DISCUSSIONS_PAGE_DEFAULT),
  }),
);
export const discussionsPostSchema = z.object({ body: text(DISCUSSIONS_BODY_MAX).default("") });
export const discussionsSeenSchema = fromTexts(z.object({ messageId: id }));
export const discussionsChatSchema = fromTexts(z.object({ partnerId: id }));

// Answers

export type DiscussionChannel = {
  id: number;
  kind: string; // "channel", "chat": of two; others are shown as channels among the direct messages
  name: string; // of a chat: the other person's
  description: string | null;
  unread: number;
  memberCount: number;
  lastActivityAt: string;
  lastMessage: {
    authorName: string | null;
    mine: boolean;
    preview: string | null;
    hasAttachments: boolean;
    date: string;
  } | null;
};
export type MessageAttachment = { id: number; name: string; image: boolean };
export type DiscussionMessage = {
  id: number; // it grows with time
  kind: string; // "comment"; "notification": the system's own
  body: string;
  authorName: string | null;
  authorPartnerId: number | null;
  mine: boolean;
  date: string;
  attachments: MessageAttachment[];
};
/** Newest first. */
export type ThreadPage = { channel: DiscussionChannel; messages: DiscussionMessage[]; hasMore: boolean };
