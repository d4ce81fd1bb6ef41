// A kind of record: its list, its detail, and what can be done with it, from one table.
import type { z } from "zod";
import { type AppRights, ERP_LINK_ITEMS_MAX, type RecordLink } from "../src/contract/fields";
import { type ListQuery, type ListRules, pageOf } from "./lists";
import type { Space } from "./people";
import { denied, Question, refuse } from "./refusals";
import { get, type Output, patch, post, type Route, type Schema, type SpaceCall } from "./routes";
import type { Row, Store, Table } from "./store";

type Right = keyof AppRights | null; // null: whoever may read it
type Verb<T> = { right: Right; schema: Schema; run(row: T, body: never, call: SpaceCall): unknown };

/**
 * What can be done with a record. The answer is the record, unless the rule returns another one, or something else; a
 * function makes the answer out of the record's.
 */
export const verb = <T, S extends Schema>(
  right: Right,
  schema: S,
  run: (row: T, body: Output<S>, call: SpaceCall) => unknown,
): Verb<T> => ({ right, schema, run });

type Kind<T extends Row, Query extends z.ZodType, Create extends z.ZodType, Update extends z.ZodType, Listed> = {
  path: string; // of the API: "contacts", "facturation/invoices"
  table: (store: Store) => Table<T>;
  query: Query;
  list: ListRules<Listed> & {
    rows?(query: z.output<Query>, call: SpaceCall): Listed[]; // by default the whole table
    item(row: Listed, call: SpaceCall): object;
    more?(call: SpaceCall): object; // what each page says besides its rows
  };
  detail(row: T, call: SpaceCall): object; // without id, links and write date
  label(row: T): string;
  state?(row: T, space: Space): string;
  mayEdit?(row: T, call: SpaceCall): boolean; // whom it is refused doesn't learn its write date either
  create?: {
    schema: Create;
    run(body: z.output<Create>, call: SpaceCall): T;
    tells?: string[]; // the members of the answer where only these are promised; else the record
  };
  update?: { schema: Update; right?: Right; run(row: T, body: z.output<Update>, call: SpaceCall): unknown };
  verbs?: Record<string, Verb<T>>; // POST <path>/<id>/<verb>
  chatter?: string; // the name under which its notes are asked for
};

export type AnyKind = {
  path: string;
  table: (store: Store) => Table<Row>;
  label(row: Row): string;
  state?(row: Row, space: Space): string;
  chatter?: string;
  answer(row: Row, call: SpaceCall): object; // as GET gives it, but for its links: for routes outside the table's own
  routes(links: Link[]): Route[];
};

/** What a record shows of other records: `from` is its own kind's path, `rows` finds what belongs to it. */
export type Link = { from: string; key: string; to: AnyKind; rows(id: number, space: Space): Row[] };

export function records<
  T extends Row,
  Query extends z.ZodType,
  Create extends z.ZodType,
  Update extends z.ZodType,
  Listed = T,
>(kind: Kind<T, Query, Create, Update, Listed>): AnyKind {
  return {
    ...(kind as unknown as AnyKind),
    answer: (row, call) => ({ ...kind.detail(row as T, call), id: row.id, writeDate: row.writeDate, links: [] }),
    routes: (links) => routesOf(kind, links),
  };
}

function routesOf<T extends Row, Q extends z.ZodType, C extends z.ZodType, U extends z.ZodType, L>(
  kind: Kind<T, Q, C, U, L>,
  links: Link[],
): Route[] {
  const { path, table, list, create, update, verbs = {}, mayEdit = () => true } = kind;
  const rowOf = ({ params, space }: SpaceCall) => table(space).get(Number(params.id));
  const answer = (row: T, call: SpaceCall) => ({
    ...kind.detail(row, call),
    id: row.id,
    writeDate: update && mayEdit(row, call) ? row.writeDate : null,
    links: linksOf(row.id, links, call.space),
  });

  const routes: Route[] = [
    get(path, kind.query, (query, call) => {
      const rows = list.rows?.(query as z.output<Q>, call) ?? (table(call.space).all() as unknown[] as L[]);
      return { ...pageOf(rows, query as ListQuery, list, (row) => list.item(row, call)), ...list.more?.(call) };
    }),
    get(`${path}/:id`, null, (_, call) => answer(rowOf(call), call)),
  ];
  if (create) {
    const run = (body: unknown, call: SpaceCall) => {
      const made = Object.entries(answer(create.run(body as z.output<C>, call), call));
      return Object.fromEntries(made.filter(([name]) => !create.tells || create.tells.includes(name)));
    };
    routes.push(post(path, create.schema, run, { right: "create" }));
  }
  if (update) {
    const run = (body: unknown, call: SpaceCall) => {
      const row = rowOf(call);
      const { writeDate, ...changes } = body as { writeDate?: string };
      if (!mayEdit(row, call)) denied();
      if (writeDate !== row.writeDate) refuse("erp_record_changed");
      update.run(row, changes as z.output<U>, call);
      return answer(row, call);
    };
    routes.push(
      patch(`${path}/:id`, update.schema, run, {
        right: update.right === undefined ? "write" : (update.right ?? undefined),
      }),
    );
  }
  for (const [name, { right, schema, run: rule }] of Object.entries(verbs)) {
    const run = (body: unknown, call: SpaceCall) => {
      const row = rowOf(call);
      const result = rule(row, body as never, call) ?? row;
      if (typeof result === "function") return result(answer(row, call));
      const isRecord =
        !(result instanceof Question) &&
        table(call.space)
          .all()
          .includes(result as T);
      return isRecord ? answer(result as T, call) : result;
    };
    routes.push(post(`${path}/:id/${name}`, schema, run, { right: right ?? undefined }));
  }
  return routes;
}

const linksOf = (id: number, links: Link[], space: Space): RecordLink[] =>
  links
    .map(({ key, to, rows }) => ({
      key,
      items: rows(id, space).map((row) => ({ id: row.id, label: to.label(row), state: to.state?.(row, space) })),
    }))
    .filter(({ items }) => items.length)
    .map(({ key, items }) => ({ key, count: items.length, items: items.slice(0, ERP_LINK_ITEMS_MAX) }));
