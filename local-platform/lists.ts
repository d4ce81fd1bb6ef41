// Lists as the ERP answers them: searched, filtered, in order, one page.
import type { ListPage } from "../src/contract/fields";
import { foldText } from "../src/core/foldText";

type Order<T> = (a: T, b: T) => number;
export type ListRules<T> = {
  search(row: T): (string | null | undefined)[];
  filters?: Record<string, (row: T) => unknown>; // "all" needs none
  sorts?: Record<string, Order<T>>; // the order of the rows, unless one is named
};
export type ListQuery = { q?: string; filter?: string; sort?: string; offset?: number; limit?: number };

const collator = new Intl.Collator("fr");
const compare = (a: unknown, b: unknown) =>
  typeof a === "number" ? a - Number(b) : collator.compare(String(a ?? ""), String(b ?? ""));
export const by =
  <T>(value: (row: T) => unknown): Order<T> =>
  (a, b) =>
    compare(value(a), value(b));
export const latest =
  <T>(value: (row: T) => unknown): Order<T> =>
  (a, b) =>
    compare(value(b), value(a));

export function matching<T>(rows: T[], { q = "", filter = "all" }: ListQuery, rules: ListRules<T>): T[] {
  const words = foldText(q).split(/\s+/).filter(Boolean);
  const passes = filter === "all" ? () => true : rules.filters![filter]!;
  return rows.filter((row) => {
    if (!passes(row)) return false;
    if (!words.length) return true;
    const text = foldText(rules.search(row).join(" "));
    return words.every((word) => text.includes(word));
  });
}

export function pageOf<T, Item>(
  rows: T[],
  query: ListQuery,
  rules: ListRules<T>,
  item: (row: T) => Item,
): ListPage<Item> & { limit: number } {
  const { offset = 0, limit = 30, sort = "" } = query;
  const found = matching(rows, query, rules);
  const order = rules.sorts?.[sort];
  if (order) found.sort(order);
  const items = found.slice(offset, offset + limit).map(item);
  return { items, total: found.length, offset, limit };
}
