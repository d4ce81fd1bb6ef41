// What every space answers whatever its domains: context, rights, relation fields, chatter, badges, preload.
import { z } from "zod";
import type { AppRights, ErpContext } from "../src/contract/fields";
import { text } from "../src/contract/fields";
import { day, now } from "./clock";
import type { Domain } from "./domain";
import { pdf } from "./pdf";
import { type Lookup, matching } from "./records";
import { notFound } from "./refusals";
import { file, get, post, type Route, type SpaceCall } from "./road";
import { type Row, table } from "./store";

export type LookupKind =
  "partner" | "country" | "country-state" | "partner-category" | "product" | "tax" | "user" | "uom"; // the contract names them all
type Note = Row & { kind: string; recordId: number; author: string; date: string; body: string };
const notes = table<Note>("note");
const RIGHTS = ["create", "write", "post", "pay", "offlinePay", "accounting"] as const;
const lookupQuery = z.object({
  all: z.string().optional(),
  ids: z.string().optional(),
  q: text(100).optional(),
  filter: z.string().optional(),
  parent: z.coerce.number().optional(),
  limit: z.coerce.number().max(50).default(20),
});

export function framework(domains: Domain[]): Route[] {
  const lookups = Object.assign({}, ...domains.map((domain) => domain.lookups)) as Record<string, Lookup>;
  const preloads = Object.assign({}, ...domains.map(({ preload }) => preload)) as NonNullable<Domain["preload"]>;
  const kinds = domains.flatMap(({ records = [] }) => records);
  const noteRoad = (call: SpaceCall) => {
    const { kind, id } = call.params,
      found = kinds.find(({ chatter }) => chatter === kind) ?? notFound();
    return { kind: kind!, recordId: found.table(call.space).get(Number(id)).id };
  };
  const messageOf = ({ id, date, author, body }: Note) => ({
    id,
    date,
    author: { name: author },
    kind: "note",
    body,
    tracking: [],
    attachments: [],
  });
  return [
    get(
      "context",
      null,
      (_, { space, user }): ErpContext => ({
        company: { name: space.companyName, currency: space.currency, cdfRate: space.cdfRate },
        user: { name: user.name },
        apps: space.apps,
        builtins: ["contacts"],
      }),
    ),
    get(
      ":app/rights",
      null,
      (_, { may, params }) => Object.fromEntries(RIGHTS.map((right) => [right, may(right, params.app)])) as AppRights,
    ),
    get(
      "preload/:kind",
      z.object({ afterId: z.coerce.number().default(0), limit: z.coerce.number().min(1).max(500).default(500) }),
      ({ afterId, limit }, { space, params }) => {
        const left = (preloads[params.kind!] ?? notFound())(space).filter(({ id }) => id > afterId),
          items = left.slice(0, limit);
        return { items, nextAfterId: left.length > limit ? items.at(-1)!.id : null };
      },
    ),
    get("reports/:report/:id", null, (_, { params }) => file(pdf(`${params.report} ${params.id}`), "application/pdf")),
    get("badges", null, () => ({ date: day(), chats: null, activities: null })),
    get("lookup/:kind", lookupQuery, ({ all, ids, q, filter, parent, limit }, { space, params }) => {
      const { rows, option, filters, parent: parentOf } = lookups[params.kind!] ?? notFound(),
        wanted = ids?.split(",").map(Number);
      const optionOf = (row: Row) => ({ id: row.id, ...option(row as never) });
      const options = rows(space).filter((row) =>
        wanted ? wanted.includes(row.id) : !parentOf || !parent || parentOf(row as never) === parent,
      );
      const found = matching(
        options,
        { q, filter: filter || "all" },
        { search: (row) => [optionOf(row).label, optionOf(row).detail], filters: filters as never },
      );
      const most = all || ids ? 2000 : limit;
      return { items: found.slice(0, most).map(optionOf), more: found.length > most };
    }),
    post("lookup/:kind", z.object({ name: text(60, 1) }), ({ name }, { space, params }) => {
      const { create, option } = lookups[params.kind!] ?? notFound(),
        row = create?.(name, space) ?? notFound();
      return { id: row.id, ...option(row as never) };
    }),
    get(
      "chatter/:kind/:id",
      z.object({ limit: z.coerce.number().max(50).default(20), before: z.coerce.number().optional() }),
      ({ limit, before }, call) => {
        const { kind, recordId } = noteRoad(call);
        const found = notes(call.space)
          .where((note) => note.kind === kind && note.recordId === recordId && (!before || note.id < before))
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
      },
    ),
    // a table of its own: a note must not move its record's write date, or an edit that waits behind it would be refused
    post("chatter/:kind/:id/notes", z.object({ body: text(4000, 1) }), ({ body }, call) =>
      messageOf(notes(call.space).add({ ...noteRoad(call), body, author: call.user.name, date: now().toISOString() })),
    ),
  ];
}
