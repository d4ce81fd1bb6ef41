import type { DiscussionMessage, MessageAttachment } from "@/contract/discussions";
import { dayOf, timeOf } from "@/core/dates";
import type { Unread } from "@/erp/framework";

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
  phase: Unread["phase"];
  time: string;
};
export type ThreadItem =
  { id: string; type: "start" } | { id: string; type: "day"; label: string } | ThreadMessage | PendingMessage;

type Written = {
  messages: DiscussionMessage[]; // oldest first
  isWhole?: boolean; // there are none before them
  pending: OnPhone[];
};

type OnPhone = Pick<Unread, "id" | "body" | "files" | "after" | "made" | "phase" | "createdAt">;

const GROUPED_WITHIN = 600_000; // milliseconds between two messages of one person

const beginsGroup = (message: DiscussionMessage, before?: DiscussionMessage): boolean =>
  before?.kind !== "comment" ||
  before.authorPartnerId !== message.authorPartnerId ||
  Date.parse(message.date) - Date.parse(before.date) > GROUPED_WITHIN;

/** Of a message that waits. */
export const textOf = ({ body }: Pick<Unread, "body">): string => (body as { body?: string } | undefined)?.body ?? "";

const inOneLine = (text: string) => text.replace(/\s+/g, " ").trim();

/** The thread may be read before the answer comes. The two have no mark in common: a later message that says the same is it. */
const isDelivered = (sent: OnPhone, messages: DiscussionMessage[]) => {
  const { made, files = [], after = Number.POSITIVE_INFINITY } = sent;
  return messages.some(
    ({ id, date, mine, attachments, body }) =>
      id === made ||
      (mine &&
        Date.parse(date) > after &&
        attachments.length === files.length &&
        inOneLine(body) === inOneLine(textOf(sent))),
  );
};

/** The thread as it is drawn: days, messages in groups, then what is still on this phone. */
export function threadItems(
  { messages, isWhole, pending }: Written,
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
  const onPhone = pending.filter((one) => !isDelivered(one, messages));
  return [
    ...items,
    ...onPhone.map(
      ({ id, body, files = [], phase, createdAt }): PendingMessage => ({
        id: `q-${id}`,
        type: "pending",
        body: textOf({ body }),
        photos: files.map(({ uri, name }) => ({ key: uri, name, uri })),
        phase,
        time: timeOf(createdAt),
      }),
    ),
  ];
}
