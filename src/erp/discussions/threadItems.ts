import type { DiscussionMessage, MessageAttachment } from "@/contract/discussions";
import { dayOf, timeOf } from "@/core/dates";
import type { OutboxItem } from "@/offline/outbox/records";
import type { SentMessage } from "./useSendMessage";

/** On the platform (`path`), or on this phone (`uri`). */
export type ThreadPhoto = { key: string; name: string; path?: string; uri?: string };
export type ThreadMessage = {
  id: string;
  type: "message";
  message: DiscussionMessage;
  showAuthor: boolean; // it begins a group
  time: string;
  photos: ThreadPhoto[];
  files: MessageAttachment[];
};
export type PendingMessage = {
  id: string;
  type: "pending";
  body: string;
  photos: ThreadPhoto[];
  state: "queued" | "sending";
};
export type ThreadItem =
  { id: string; type: "start" } | { id: string; type: "day"; label: string } | ThreadMessage | PendingMessage;

type Written = {
  messages: DiscussionMessage[]; // oldest first
  isWhole?: boolean; // there are none before them
  pending: Pick<OutboxItem, "id" | "body" | "files" | "after">[];
  sending?: SentMessage[];
};

type OnPhone = PendingMessage & { after?: number };

const GROUPED_WITHIN = 600_000; // milliseconds between two messages of one person

const beginsGroup = (message: DiscussionMessage, before?: DiscussionMessage): boolean =>
  before?.kind !== "comment" ||
  before.authorPartnerId !== message.authorPartnerId ||
  Date.parse(message.date) - Date.parse(before.date) > GROUPED_WITHIN;

/** Of a message that waits. */
export const textOf = ({ body }: Pick<OutboxItem, "body">): string =>
  (body as { body?: string } | undefined)?.body ?? "";

const inOneLine = (text: string) => text.replace(/\s+/g, " ").trim();

/** The thread may be read before the answer comes. The two have no mark in common: a later message that says the same is it. */
const isDelivered = ({ body, photos, after = Number.POSITIVE_INFINITY }: OnPhone, messages: DiscussionMessage[]) =>
  messages.some(
    ({ date, mine, attachments, ...message }) =>
      mine &&
      Date.parse(date) > after &&
      attachments.length === photos.length &&
      inOneLine(message.body) === inOneLine(body),
  );

/** The thread as it is drawn: days, messages in groups, then what is still on this phone. */
export function threadItems(
  { messages, isWhole, pending, sending = [] }: Written,
  space: string,
  dayTitle: (day: string) => string,
): ThreadItem[] {
  const items: ThreadItem[] = isWhole && messages.length ? [{ id: "start", type: "start" }] : [];
  let day = "";
  let before: DiscussionMessage | undefined;
  for (const message of messages) {
    const own = dayOf(message.date);
    if (own !== day) {
      items.push({ id: `day-${own}`, type: "day", label: dayTitle(own) });
      before = undefined;
    }
    day = own;
    items.push({
      id: `m-${message.id}`,
      type: "message",
      message,
      showAuthor: beginsGroup(message, before),
      time: timeOf(message.date),
      photos: message.attachments
        .filter(({ image }) => image)
        .map(({ id, name }) => ({ key: String(id), name, path: `/erp/${space}/discussions/attachments/${id}` })),
      files: message.attachments.filter(({ image }) => !image),
    });
    before = message;
  }
  const onPhone: OnPhone[] = pending.map(({ id, body, files = [], after }) => ({
    id: `q-${id}`,
    type: "pending",
    body: textOf({ body }),
    photos: files.map(({ uri, name }) => ({ key: uri, name, uri })),
    state: "queued",
    after,
  }));
  for (const [index, { body, photo, after }] of sending.entries()) {
    const photos = photo ? [{ key: photo.uri, name: photo.name, uri: photo.uri }] : [];
    onPhone.push({ id: `s-${index}`, type: "pending", body, photos, state: "sending", after });
  }
  return [...items, ...onPhone.filter((one) => !isDelivered(one, messages))];
}
