import { renderHook } from "@testing-library/react-native";
import { erpBadgesKey } from "@/contract/badges";
import type { DiscussionChannel, DiscussionMessage } from "@/contract/discussions";
import { api } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { queryClient } from "@/offline/queryClient";
import { countChannels, discussionsKeys, heldPage, messagesOf, type Thread, trimThread, withMessage } from "./data";
import { useMarkSeen } from "./useMarkSeen";
import { previewOf } from "./useSendMessage";

jest.mock("@/core/api", () => ({ api: jest.fn() }));

const SPACE = "kivu";
const badges = () => queryClient.getQueryData<{ chats: { unread: number } | null }>(erpBadgesKey(SPACE))?.chats;
const holdBadges = (unread: number) =>
  queryClient.setQueryData(erpBadgesKey(SPACE), { date: "", activities: null, chats: { unread } });
const channels = (...unread: number[]) =>
  unread.map((count, index) => ({ id: index + 1, unread: count }) as DiscussionChannel);
const aMessage = (id: number, body = "") => ({ id, body }) as DiscussionMessage;
const aThread = (...pages: DiscussionMessage[][]) =>
  ({ pages: pages.map((messages) => ({ messages, hasMore: true })), pageParams: pages.map((_, at) => at) }) as Thread;

afterEach(() => queryClient.clear());

test("the badge follows the list, unless the list may not be whole", () => {
  countChannels(SPACE, channels(7));
  expect(badges()).toBeUndefined();
  holdBadges(1);
  countChannels(SPACE, [...channels(3, 4), ...Array(197).fill(channels(0)[0])]);
  expect(badges()).toEqual({ unread: 7 });
  countChannels(SPACE, Array(200).fill(channels(1)[0]));
  expect(badges()).toEqual({ unread: 7 });
});

test("each message once, oldest first; a sent one joins them once", () => {
  const thread = aThread([aMessage(3), aMessage(2, "new")], [aMessage(2, "old"), aMessage(1)]);
  expect(messagesOf(thread).map(({ id, body }) => `${id}${body}`)).toEqual(["1", "2new", "3"]);
  const sent = withMessage(thread, aMessage(4));
  expect(messagesOf(withMessage(sent, aMessage(4))).map(({ id }) => id)).toEqual([1, 2, 3, 4]);
});

test("a poll takes the older messages from the thread, unless some may be missing between", () => {
  const thread = aThread([aMessage(9), aMessage(8)], [aMessage(7), aMessage(6)], [aMessage(5), aMessage(4)]);
  const next = (before: number) => heldPage(thread, before)?.messages.map(({ id }) => id);
  expect([next(9), next(7), next(5), next(4), next(10)]).toEqual([[8, 7], [6, 5], [4], undefined, undefined]);
  expect([heldPage(thread, 7)?.hasMore, heldPage(thread, 5)?.hasMore]).toEqual([true, true]);
});

test("a thread that is left keeps its three newest pages, and their age", () => {
  const key = discussionsKeys.thread(SPACE, 5);
  queryClient.setQueryData(key, aThread(...[5, 4, 3, 2, 1].map((id) => [aMessage(id)])), { updatedAt: 1000 });
  trimThread(SPACE, 5);
  const { data, dataUpdatedAt } = queryClient.getQueryState<Thread>(key)!;
  expect([messagesOf(data).map(({ id }) => id), data?.pageParams, dataUpdatedAt]).toEqual([[3, 4, 5], [0, 1, 2], 1000]);
});

test("seen up to the newest message: told once, and again after the network was gone", async () => {
  const answer = jest.mocked(api);
  holdBadges(2);
  queryClient.setQueryData(discussionsKeys.channels(SPACE), channels(3, 1));
  const { result } = renderHook(() => useMarkSeen(SPACE, 1));
  const mark = async (id: number, failure?: ApiError) => {
    answer.mockImplementationOnce(() => (failure ? Promise.reject(failure) : Promise.resolve()));
    result.current(id);
    await new Promise(setImmediate);
    const calls = answer.mock.calls.length;
    answer.mockReset();
    return calls;
  };
  expect([await mark(0), await mark(80), await mark(80), await mark(75)]).toEqual([0, 1, 0, 0]);
  expect([badges(), queryClient.getQueryData(discussionsKeys.channels(SPACE))]).toEqual([
    { unread: 0 },
    channels(0, 1),
  ]);
  expect([await mark(90, new ApiError(0, "network")), await mark(90), await mark(90)]).toEqual([1, 1, 0]);
  expect([await mark(95, new ApiError(403, "not_allowed")), await mark(95)]).toEqual([1, 0]);
});

test("the outbox's lists name a message by its first 40 letters", () => {
  expect([previewOf("a".repeat(40)), previewOf("a".repeat(41)), previewOf("")]).toEqual([
    "a".repeat(40),
    `${"a".repeat(39)}…`,
    "",
  ]);
});
