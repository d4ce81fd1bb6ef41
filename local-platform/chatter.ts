// What people write on a record.
import { z } from "zod";
import { text } from "../src/contract/fields";
import { now } from "./clock";
import type { Domain } from "./domain";
import { notFound } from "./refusals";
import { get, post, type Route, type SpaceCall } from "./routes";
import { type Row, table } from "./store";

type Note = Row & { kind: string; recordId: number; author: string; date: string; body: string };
/** A table of its own: a note must not move its record's write date, or an edit that waits behind it would be refused. */
const notes = table<Note>("note");

export function chatterRoutes(domains: Domain[]): Route[] {
  const kinds = domains.flatMap(({ records = [] }) => records);
  const recordOf = ({ params, space }: SpaceCall) => {
    const kind = kinds.find(({ chatter }) => chatter === params.kind) ?? notFound();
    return { kind: params.kind!, recordId: kind.table(space).get(Number(params.id)).id };
  };
  const pageQuery = z.object({
    limit: z.coerce.number().max(50).default(20),
    before: z.coerce.number().default(Number.POSITIVE_INFINITY),
  });
  return [
    get("chatter/:kind/:id", pageQuery, ({ limit, before }, call) => {
      const { kind, recordId } = recordOf(call);
      const found = notes(call.space)
        .where((note) => note.kind === kind && note.recordId === recordId && note.id < before)
        .reverse();
      return {
        messages: found.slice(0, limit).map(messageOf),
        more: found.length > limit,
        activities: [],
        activityTypes: [],
        canSchedule: true,
        canPost: true,
        attachments: [],
        attachmentCount: 0,
      };
    }),
    post("chatter/:kind/:id/notes", z.object({ body: text(4000, 1) }), ({ body }, call) =>
      messageOf(notes(call.space).add({ ...recordOf(call), body, author: call.user.name, date: now().toISOString() })),
    ),
  ];
}

const messageOf = ({ id, date, author, body }: Note) => ({
  id,
  date,
  author: { name: author },
  kind: "note",
  body,
  tracking: [],
  attachments: [],
});
