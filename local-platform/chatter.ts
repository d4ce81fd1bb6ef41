// What is planned, said and filed about a record.
import { accueilActivityDoneSchema } from "../src/contract/accueil";
import {
  type ChatterActivity,
  type ChatterAttachment,
  type ChatterMessage,
  type ChatterPage,
  ERP_CHATTER_KINDS,
  erpChatterActivitySchema,
  erpChatterNoteSchema,
  erpChatterQuerySchema,
} from "../src/contract/chatter";
import { ERP_UPLOAD_TYPES, erpAttachmentSchema } from "../src/contract/fields";
import { now } from "./clock";
import type { Domain } from "./domain";
import type { Space } from "./people";
import { notFound, refuse } from "./refusals";
import { FileAnswer, get, post, type Route, type SpaceCall, type Upload } from "./routes";
import { type Row, table } from "./store";

/** Tables of their own: a note must not move its record's write date, or an edit that waits behind it would be refused. */
type OnRecord = Row & { kind: string; recordId: number };
type Message = OnRecord & {
  date: string;
  author?: string; // none: the ERP itself
  isNote?: true;
  body: string;
  tracking?: ChatterMessage["tracking"];
  fileIds?: number[];
};
export type Activity = OnRecord & {
  typeId: number;
  deadline: string;
  summary: string;
  note: string;
  login: string; // whose it is
  isDone?: true;
};
export const messages = table<Message>("message");
export const activities = table<Activity>("activity");
export const attachments = table<OnRecord & Upload>("attachment");

export const ACTIVITY_TYPES = [
  { id: 1, name: "À faire", kind: "todo" },
  { id: 2, name: "Appel", kind: "call" },
  { id: 3, name: "Réunion", kind: "meeting" },
  { id: 4, name: "Courriel", kind: "email" },
  { id: 5, name: "Document à joindre", kind: "upload" },
];
export const typeOf = ({ typeId }: Pick<Activity, "typeId">) => ACTIVITY_TYPES.find(({ id }) => id === typeId)!;

/** The space's employees, as relation fields choose one. */
export const usersOf = ({ employees }: Space) =>
  employees
    .filter(({ refusedAs }) => refusedAs !== "account_not_allowed")
    .map(({ login, name }, index) => ({ id: index + 1, writeDate: "", login, name }));

/** The activity that the address names. It leaves a message. */
export function markDone(call: SpaceCall, feedback?: string) {
  const { space, params } = call;
  const activity = activities(space).get(Number(params.id));
  if (activity.isDone) notFound();
  activities(space).change(activity, { isDone: true });
  const { kind, recordId, summary } = activity;
  const body = [`${typeOf(activity).name} : fait`, summary, feedback].filter(Boolean).join("\n");
  messages(space).add({ kind, recordId, ...said(call), body });
}

export function chatterRoutes(domains: Domain[]): Route[] {
  const kinds = domains.flatMap(({ records = [] }) => records);
  const recordAt = (kind: string | undefined, id: number, space: Space) => {
    const found = kinds.find(({ chatter }) => chatter === kind) ?? notFound();
    return { kind: found.chatter!, recordId: found.table(space).get(id).id };
  };
  const recordOf = ({ params, space }: SpaceCall) => recordAt(params.kind, Number(params.id), space);
  const mayWrite = { right: "write" } as const;

  return [
    get("chatter/:kind/:id", erpChatterQuerySchema, (query, call) => pageOf(recordOf(call), query, call)),
    post(
      "chatter/:kind/:id/notes",
      erpChatterNoteSchema,
      ({ body }, call) => {
        const note = { ...recordOf(call), ...said(call), isNote: true as const, body };
        return messageOf(call.space)(messages(call.space).add(note));
      },
      mayWrite,
    ),
    post(
      "chatter/:kind/:id/activities",
      erpChatterActivitySchema,
      ({ typeId, date, summary = "", note = "", userId }, call) => {
        const { space, user } = call;
        const { login } = userId ? (usersOf(space).find(({ id }) => id === userId) ?? notFound()) : user;
        const planned = { ...recordOf(call), typeId, deadline: date, summary, note, login };
        return activityOf(call)(activities(space).add(planned));
      },
      mayWrite,
    ),
    post("accueil/activites/:id/done", accueilActivityDoneSchema, ({ feedback }, call) => markDone(call, feedback)),
    post(
      "attachments",
      erpAttachmentSchema,
      ({ resModel, resId }, { space, files }) => {
        const file = files.file ?? refuse("file_missing", undefined, 422);
        if (!ERP_UPLOAD_TYPES.includes(file.type)) refuse("file_type_not_allowed", undefined, 415);
        const [kind] = Object.entries(ERP_CHATTER_KINDS).find(([, model]) => model === resModel) ?? [];
        return { id: attachments(space).add({ ...recordAt(kind, resId, space), ...file }).id };
      },
      mayWrite,
    ),
    get("chatter/:kind/:id/attachments/:file", null, (_, call) => {
      const { recordId, kind, bytes, type } = attachments(call.space).get(Number(call.params.file));
      const asked = recordOf(call);
      return asked.recordId === recordId && asked.kind === kind ? new FileAnswer(bytes, type) : notFound();
    }),
  ];
}

type Author = Pick<SpaceCall, "space" | "user">;
/** Writes down what somebody did with a record, in its history: `const tell = tellsOf("invoice")`. */
export const tellsOf =
  (kind: string) =>
  (call: Author, { id }: Row, body: string, fileIds?: number[]): void =>
    void messages(call.space).add({ kind, recordId: id, ...said(call), body, fileIds });

const said = ({ user }: Author) => ({ date: now().toISOString(), author: user.name });

type Query = { before?: number; limit: number };
function pageOf({ kind, recordId }: Pick<Message, "kind" | "recordId">, query: Query, call: SpaceCall): ChatterPage {
  const { before = Number.POSITIVE_INFINITY, limit } = query;
  const { space, may } = call;
  const isHere = (row: OnRecord) => row.kind === kind && row.recordId === recordId;
  const found = messages(space)
    .where((message) => isHere(message) && message.id < before)
    .reverse();
  const planned = activities(space).where((activity) => isHere(activity) && !activity.isDone);
  const files = attachments(space).where(isHere).map(attachmentOf).reverse();
  return {
    messages: found.slice(0, limit).map(messageOf(space)),
    more: found.length > limit,
    activities: planned.sort((a, b) => a.deadline.localeCompare(b.deadline) || a.id - b.id).map(activityOf(call)),
    activityTypes: ACTIVITY_TYPES.map(({ id, name }) => ({ id, name })),
    canSchedule: may("write"),
    canPost: may("write"),
    attachments: files,
    attachmentCount: files.length,
  };
}

const messageOf =
  (space: Space) =>
  ({ id, date, author, isNote, body, tracking = [], fileIds = [] }: Message): ChatterMessage => ({
    id,
    date,
    author: author ? { name: author, avatarUrl: null } : null,
    kind: isNote ? "note" : "comment",
    body,
    tracking,
    attachments: fileIds.map((file) => attachmentOf(attachments(space).get(file))),
  });

const activityOf =
  ({ space, user, may }: SpaceCall) =>
  ({ id, typeId, deadline, summary, note, login }: Activity): ChatterActivity => {
    const { name: type, kind } = typeOf({ typeId });
    const owner = usersOf(space).find((one) => one.login === login)?.name ?? user.name;
    return { id, type, kind, summary, note, user: owner, deadline, canDone: may("write") || login === user.login };
  };

const attachmentOf = ({ id, name, type, bytes }: OnRecord & Upload): ChatterAttachment => ({
  id,
  name,
  mimeType: type,
  size: bytes.length,
});
