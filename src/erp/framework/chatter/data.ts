import type { ActivityInput, ChatterKind, ChatterMessage, ChatterPage } from "@/contract/chatter";
import { ERP_CHATTER_KINDS } from "@/contract/chatter";
import { chatterKey } from "@/erp/framework/record/records";
import type { Phase, Unread } from "@/erp/framework/writes/useWaiting";
import { queryClient } from "@/offline/queryClient";
import { erpRead } from "@/offline/reads";

/** Whose chatter it is. */
export type ChatterPlace = { space: string; kind: ChatterKind; id: number };
/** What the record's chatter is still to get from this phone. */
export type Pending = {
  notes: { key: string; body: string; createdAt: number; phase: Phase }[]; // newest first
  activities: { key: string; input: ActivityInput; phase: Phase }[];
  files: { key: string; name: string; type: string; phase: Phase }[];
};
export type ShownMessage = ChatterMessage & { phase?: Phase }; // of one that the record's chatter doesn't hold yet

export const PAGE = 20; // messages

export const chatterPath = ({ space, kind, id }: ChatterPlace) => `/erp/${space}/chatter/${kind}/${id}`;

export const chatterRead = ({ space, kind, id }: ChatterPlace) =>
  erpRead<ChatterPage>(space, ["chatter", kind, id], `chatter/${kind}/${id}`, { params: { limit: PAGE } });

/** `page`: what was read. The answer to a write may stand there already. */
export function pendingOf(items: Unread[], place: ChatterPlace, page?: ChatterPage): Pending {
  const { space, kind, id } = place;
  const at = (path: string) => items.filter((item) => item.path === path);
  const isRead =
    (rows: { id: number }[] = []) =>
    ({ made }: Unread) =>
      rows.some(({ id: own }) => own === made);
  const [hasNote, hasActivity] = [isRead(page?.messages), isRead(page?.activities)];
  const bodyOf = ({ body }: Unread) => (body ?? {}) as Record<string, unknown>;
  const isHere = (item: Unread) =>
    bodyOf(item).resModel === ERP_CHATTER_KINDS[kind] && Number(bodyOf(item).resId) === id;
  return {
    notes: at(`${chatterPath(place)}/notes`)
      .filter((item) => !hasNote(item))
      .map((item) => ({ key: item.id, body: bodyOf(item).body, createdAt: item.createdAt, phase: item.phase }))
      .filter((note): note is Pending["notes"][number] => typeof note.body === "string")
      .reverse(),
    activities: at(`${chatterPath(place)}/activities`)
      .filter((item) => !hasActivity(item))
      .map((item) => ({ key: item.id, input: item.body as ActivityInput, phase: item.phase })),
    files: at(`/erp/${space}/attachments`)
      .filter(isHere)
      .map(({ id: key, files = [], phase }) => ({
        key,
        name: files[0]?.name ?? "",
        type: files[0]?.type ?? "",
        phase,
      })),
  };
}

/** Notes that wait, as the history shows them. Their ids, below zero, are nobody else's. */
export const waitingMessages = ({ notes }: Pending, author?: string): ShownMessage[] =>
  notes.map(({ body, createdAt, phase }) => ({
    id: -createdAt,
    date: new Date(createdAt).toISOString(),
    author: author ? { name: author, avatarUrl: null } : null,
    kind: "note",
    body,
    tracking: [],
    attachments: [],
    phase,
  }));

/** The row in a list, in place of the one with its id. */
const withRow = <Row extends { id: number }>(rows: Row[], row: Row) => [row, ...rows.filter(({ id }) => id !== row.id)];

export const withMessage = (page: ChatterPage, message: ChatterMessage): ChatterPage => ({
  ...page,
  messages: withRow(page.messages, message),
});

export const withActivity = (page: ChatterPage, activity: ChatterPage["activities"][number]): ChatterPage => ({
  ...page,
  activities: withRow(page.activities, activity).sort((a, b) => a.deadline.localeCompare(b.deadline) || a.id - b.id),
});

/** Shows what the space has just confirmed, before the chatter is read again. */
export function changePage({ space, kind, id }: ChatterPlace, change: (page: ChatterPage) => ChatterPage): void {
  const key = chatterKey(space, kind, id);
  const updatedAt = queryClient.getQueryState(key)?.dataUpdatedAt; // no new read: what else was just sent isn't in it
  queryClient.setQueryData<ChatterPage>(key, (page) => page && change(page), { updatedAt });
}

/** A text on one line of the outbox's lists, 60 letters at most. */
export function cut(text: string): string {
  const line = text.replace(/\s+/g, " ").trim();
  return line.length > 60 ? `${line.slice(0, 59)}…` : line;
}
