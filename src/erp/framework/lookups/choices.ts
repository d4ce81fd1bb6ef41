import type { LookupOption } from "@/contract/fields";
import type { LookupPage } from "@/contract/lookup";
import { filterOptions } from "./lookups";

const PAGE = 50; // rows of a list that the phone filters itself

type Table = {
  preload: boolean; // the field loads the whole table
  table?: LookupPage;
  isTableFailed: boolean;
  text: string; // sought
};
type Known = Table & {
  found?: LookupPage; // what the space found
  isFormer: boolean; // … for another text, while the answer for this one is awaited
  recent: LookupOption[];
  pages: number; // how often more was asked for
  online: boolean;
};
type Choices = {
  recent: LookupOption[];
  items?: LookupOption[]; // undefined: nothing is known yet
  more: boolean;
  source: "space" | "table" | "seen";
};

/** Whether the space must search. A table that came whole never needs it, one that was cut only for a text. */
export const asksSpace = ({ preload, table, isTableFailed, text }: Table): boolean =>
  !preload || (isTableFailed && !table) || (!!table?.more && text !== "");

const without = (options: LookupOption[], others: LookupOption[]) =>
  options.filter(({ id }) => !others.some((other) => other.id === id));

/** What a relation field offers, from all that is known: the space's answer, the table on the phone, the choices seen. */
export function choicesOf(known: Known): Choices {
  const { preload, text, found, isFormer, pages, online } = known;
  const table = preload ? known.table : undefined;
  // A pick keeps what the space said of it that day; a tax may have a new rate since.
  const recent = known.recent.map((pick) => table?.items.find(({ id }) => id === pick.id) ?? pick);
  const besideRecent = (items: LookupOption[]) => (text ? items : without(items, recent));

  const isAnswered = found && (online || !isFormer); // offline, no other answer will follow
  if (asksSpace(known) && isAnswered)
    return { recent, items: besideRecent(found.items), more: found.more && pages === 0, source: "space" };
  if (table) {
    const items = besideRecent(filterOptions(table.items, text));
    const shown = PAGE * (pages + 1);
    return { recent, items: items.slice(0, shown), more: items.length > shown, source: "table" };
  }
  const seen = online ? [] : [...recent, ...without(found?.items ?? [], recent)];
  const items = besideRecent(filterOptions(seen, text));
  return { recent, items: !online && (text || items.length) ? items : undefined, more: false, source: "seen" };
}
