import { type InfiniteData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { useEffect } from "react";
import type { DiscussionChannel, DiscussionMessage, ThreadPage } from "@/contract/discussions";
import { joined } from "@/erp/framework";
import { queryClient } from "@/offline/queryClient";
import { erpRead, fetchAnswer, noteRead, queryString } from "@/offline/reads";
import { updateErpBadges } from "@/shell/bar/badges";

export type Thread = InfiniteData<ThreadPage, number>;

/** Pages of a thread that stay once its screen is left, and that the phone stores. */
export const THREAD_PAGES = 3;

const CHANNELS_EVERY = 30_000; // milliseconds
const THREAD_EVERY = 15_000;
const COUNTED_BELOW = 200; // channels: a longer list may not be whole, and its sum too low

export const discussionsKeys = {
  channels: (space: string) => ["erp", space, "discussions", "channels"] as const,
  thread: (space: string, channel: number) => ["erp", space, "discussions", "thread", channel] as const,
};

const channelPath = (space: string, channel: number) => `/erp/${space}/discussions/channels/${channel}`;
export const messagesPath = (space: string, channel: number) => `${channelPath(space, channel)}/messages`;
export const seenPath = (space: string, channel: number) => `${channelPath(space, channel)}/seen`;

export const unreadIn = (channels: DiscussionChannel[]): number =>
  channels.reduce((sum, { unread }) => sum + unread, 0);

/** What the Chats tab counts follows from the list. */
export function countChannels(space: string, channels: DiscussionChannel[]): void {
  if (channels.length >= COUNTED_BELOW) return;
  updateErpBadges(queryClient, space, (badges) => ({ ...badges, chats: { unread: unreadIn(channels) } }));
}

/** Oldest first; one that two pages hold, as the newer page has it. */
export const messagesOf = (thread?: Pick<Thread, "pages">): DiscussionMessage[] =>
  joined((thread?.pages ?? []).map(({ messages }) => ({ items: messages }))).reverse();

/** A message that was just sent, until the thread is read again. */
export function withMessage(thread: Thread | undefined, message: DiscussionMessage): Thread | undefined {
  const [first, ...older] = thread?.pages ?? [];
  if (!thread || !first || first.messages.some(({ id }) => id === message.id)) return thread;
  return { ...thread, pages: [{ ...first, messages: [message, ...first.messages] }, ...older] };
}

/** Keeps the newest pages, and their age. */
export function trimThread(space: string, channel: number): void {
  const key = discussionsKeys.thread(space, channel);
  const { data, dataUpdatedAt: updatedAt } = queryClient.getQueryState<Thread>(key) ?? {};
  if (!data || data.pages.length <= THREAD_PAGES) return;
  const { pages, pageParams } = data;
  const trimmed = { pages: pages.slice(0, THREAD_PAGES), pageParams: pageParams.slice(0, THREAD_PAGES) };
  queryClient.setQueryData<Thread>(key, trimmed, { updatedAt });
}

/** Paths of the seen marks on their way: until the space has one, it counts what was read as unread. */
export const marksUnderWay = new Set<string>();
const lessSeen = (space: string, channels: DiscussionChannel[]): DiscussionChannel[] =>
  channels.map((one) => (marksUnderWay.has(seenPath(space, one.id)) ? { ...one, unread: 0 } : one));

export const useChannels = (space: string) =>
  useQuery({
    ...erpRead<DiscussionChannel[]>(space, ["discussions", "channels"], "discussions/channels", {
      every: CHANNELS_EVERY,
      onAnswer: (channels) => countChannels(space, lessSeen(space, channels)),
    }),
    select: (channels) => lessSeen(space, channels),
  });

/**
 * The next page as the thread held it a moment ago, so that a poll asks for the newest page alone. None where there may be
 * a gap between the two.
 */
export function heldPage(thread: Thread | undefined, before: number): ThreadPage | undefined {
  const [first] = thread?.pages ?? [];
  if (!first || (first.messages[0]?.id ?? 0) < before) return undefined;
  const older = messagesOf(thread)
    .filter(({ id }) => id < before)
    .reverse();
  const messages = older.slice(0, first.messages.length);
  const hasMore = older.length > messages.length || !!thread?.pages.at(-1)?.hasMore;
  return messages.length ? { ...first, messages, hasMore } : undefined;
}

/** From the newest message backwards. */
export function useThread(space: string, channel: number) {
  useEffect(() => () => trimThread(space, channel), [space, channel]);
  const queryKey = discussionsKeys.thread(space, channel);
  noteRead(messagesPath(space, channel), queryKey);
  return useInfiniteQuery({
    queryKey,
    enabled: space !== "" && channel > 0,
    initialPageParam: 0, // a message: the page holds older ones
    queryFn({ pageParam, signal }) {
      const { data, dataUpdatedAt = 0 } = queryClient.getQueryState<Thread>(queryKey) ?? {};
      const isPoll = Math.abs(Date.now() - dataUpdatedAt) < 2 * THREAD_EVERY;
      const held = pageParam && isPoll ? heldPage(data, pageParam) : undefined;
      const path = messagesPath(space, channel) + queryString({ before: pageParam || undefined });
      return held ?? fetchAnswer<ThreadPage>(path, {}, signal);
    },
    getNextPageParam: ({ hasMore, messages }) => (hasMore ? messages.at(-1)?.id : undefined),
    refetchOnMount: "always", // its row may have told of a new message
    refetchInterval: THREAD_EVERY,
    meta: { persistPages: THREAD_PAGES },
  });
}
