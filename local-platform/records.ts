// A kind of record: its list, its detail, and what can be done with it, from one table.
import type { z } from "zod";
import type { AppRights, LookupOption, RecordLink } from "../src/contract/fields";
import type { Space } from "./people";
import { denied, type Question, refuse } from "./refusals";
import { get, type Output, patch, post, type Route, type Schema, type SpaceCall } from "./road";
import type { Row, Store, Table } from "./store";

type Texts = (string | null | undefined)[];
type Order<T> = (a: T, b: T) => number;
const compare = (a: unknown, b: unknown) =>
  typeof a === "number" ? a - Number(b) : String(a ?? "").localeCompare(String(b ?? ""), "fr");
export const by =
  <T>(value: (row: T) => unknown): Order<T> =>
  (a, b) =>
    compare(value(a), value(b));
export const latest =
  <T>(value: (row: T) => unknown): Order<T> =>
  (a, b) =>
    compare(value(b), value(a));

export type ListRules<T> = {
  search(row: T): Texts;
  filters?: Record<string, (row: T) => unknown>; // "all" needs none
  sorts?: Record<string, Order<T>>; // the order of the rows, unless one is named
};
type Asked = { q?: string; filter?: string; sort?: string; offset?: number; limit?: number };
const plain = (text: string) => text.normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();

export function matching<T>(rows: T[], { q = "", filter = "all" }: Asked, { search, filters }: ListRules<T>) {
  const words = plain(q).split(/\s+/).filter(Boolean),
    passes = filter === "all" ? () => true : filters![filter]!;
  return rows.filter(
    (row) =>
      passes(row) &&
      (!words.length || ((text) => words.every((word) => text.includes(word)))(plain(search(row).join(" ")))),
  );
}
export function pageOf<T, Item>(rows: T[], asked: Asked, rules: ListRules<T>, item: (row: T) => Item) {
  const { offset = 0, limit = 30, sort = "" } = asked,
    found = matching(rows, asked, rules),
    order = rules.sorts?.[sort];
  if (order) found.sort(order);
  return { items: found.slice(offset, offset + limit).map(item), total: found.length, offset, limit };
}
export const countsOf = <T>(rows: T[], q: string, rules: ListRules<T>) =>
  Object.fromEntries(
    ["all", ...Object.keys(rules.filters ?? {})].map((filter) => [filter, matching(rows, { q, filter }, rules).length]),
  );

export type Verb<T> = { schema: Schema; right: keyof AppRights; run(row: T, body: never, call: SpaceCall): unknown };
/** A verb answers the record, unless its rule gives another answer. */
export const verb = <T, S extends Schema>(
  right: keyof AppRights,
  schema: S,
  run: (row: T, body: Output<S>, call: SpaceCall) => unknown,
): Verb<T> => ({ schema, right, run });

type Kind<T extends Row, Q extends z.ZodType, C extends z.ZodType, U extends z.ZodType, L> = {
  path: string; // of the API, as in the app's own table of records
  table: (store: Store) => Table<T>;
  query: Q;
  list: ListRules<L> & {
    rows?(query: z.output<Q>, call: SpaceCall): L[]; // by default the whole table
    item(row: L, call: SpaceCall): object;
    more?(call: SpaceCall): object; // members beside the page
  };
  detail(row: T, call: SpaceCall): object; // without links and write date
  label(row: T): string;
  state?(row: T): string;
  create?: { schema: C; right?: keyof AppRights; run(body: z.output<C>, call: SpaceCall): T };
  update?: { schema: U; right?: keyof AppRights; run(row: T, body: z.output<U>, call: SpaceCall): unknown };
  closed?(row: T): unknown; // nobody may edit it
  verbs?: Record<string, Verb<T>>;
  chatter?: string;
};
export type AnyKind = {
  path: string;
  table: (store: Store) => Table<Row>;
  chatter?: string;
  routes: Route[];
  label(row: Row): string;
  state?(row: Row): string;
};

/** What a record of one kind shows of another: `from` is the kind's path, `rows` finds what belongs to the record. */
export type Link = { from: string; key: string; to: AnyKind; rows(id: number, space: Space): Row[] };
/** The links of all domains; set at start. */
export const shown = { links: [] as Link[] };
const linksAt = (path: string, id: number, space: Space): RecordLink[] =>
  shown.links.flatMap(({ from, key, to, rows }) => {
    const found = from === path ? rows(id, space) : [];
    return found.length
      ? {
          key,
          count: found.length,
          items: found.slice(0, 20).map((row) => ({ id: row.id, label: to.label(row), state: to.state?.(row) })),
        }
      : [];
  });

export function records<T extends Row, Q extends z.ZodType, C extends z.ZodType, U extends z.ZodType, L = T>(
  kind: Kind<T, Q, C, U, L>,
): AnyKind {
  const { path, table, list, create, update, verbs = {} } = kind;
  const rowOf = ({ params, space }: SpaceCall) => table(space).get(Number(params.id));
  const answer = (row: T, call: SpaceCall) => ({
    ...kind.detail(row, call),
    id: row.id,
    writeDate: update && call.may(update.right ?? "write") && !kind.closed?.(row) ? row.writeDate : null,
    links: linksAt(path, row.id, call.space),
  });
  const routes: Route[] = [
    get(path, kind.query, (query, call) => {
      const rows = list.rows?.(query as z.output<Q>, call) ?? (table(call.space).all() as unknown[] as L[]);
      return { ...pageOf(rows, query as Asked, list, (row) => list.item(row, call)), ...list.more?.(call) };
    }),
    get(`${path}/:id`, null, (_, call) => answer(rowOf(call), call)),
  ];
  if (create)
    routes.push(
      post(path, create.schema, (body, call) => answer(create.run(body as z.output<C>, call), call), {
        right: create.right ?? "create",
      }),
    );
  if (update)
    routes.push(
      patch(
        `${path}/:id`,
        update.schema,
        (body, call) => {
          const row = rowOf(call),
            { writeDate, ...changes } = body as { writeDate?: string };
          if (kind.closed?.(row)) denied();
          if (writeDate !== row.writeDate) refuse("erp_record_changed");
          update.run(row, changes as z.output<U>, call);
          return answer(row, call);
        },
        { right: update.right ?? "write" },
      ),
    );
  for (const [name, { schema, right, run }] of Object.entries(verbs))
    routes.push(
      post(
        `${path}/:id/${name}`,
        schema,
        (body, call) => {
          const row = rowOf(call),
            result = run(row, body as never, call) as object | Question | undefined;
          return result && result !== row
            ? isRow(result, table(call.space))
              ? answer(result, call)
              : result
            : answer(row, call);
        },
        { right },
      ),
    );
  return { ...kind, routes } as unknown as AnyKind;
}
const isRow = <T extends Row>(result: object, rows: Table<T>): result is T =>
  "id" in result && rows.find(result.id as number) === result;

export type Lookup = {
  rows(space: Space): Row[];
  option(row: never): Omit<LookupOption, "id">;
  filters?: Record<string, (row: never) => unknown>;
  parent?(row: never): number | null;
  create?(name: string, space: Space): Row;
};
