import type { LookupOption } from "@/contract/fields";
import { asksSpace, choicesOf } from "./choices";
import { filterOptions, lookupKey, lookupPath } from "./lookups";

const option = (id: number, label: string, detail?: string): LookupOption => ({ id, label, detail });
const [ana, bea, carl] = [option(1, "Ana", "Goma"), option(2, "Béa"), option(3, "Carl")] as const;
const page = (items: LookupOption[], more = false) => ({ items, more });
const many = Array.from({ length: 120 }, (_, index) => option(index + 1, `Client ${index + 1}`));

type Known = Parameters<typeof choicesOf>[0];
const known = (given: Partial<Known>): Known => ({
  preload: false,
  isTableFailed: false,
  text: "",
  isFormer: false,
  recent: [],
  pages: 0,
  online: true,
  ...given,
});
const ids = (options?: LookupOption[]) => options?.map(({ id }) => id);

const whole = { preload: true, table: page([ana, bea, carl]) };
const cut = { preload: true, table: page([ana, bea], true) };
const offline = { online: false };
const found = page([bea, carl], true);

test.each<[string, Partial<Known>, string, number[] | undefined, boolean]>([
  ["a whole table is searched on the phone", { ...whole, text: "béa" }, "table", [2], false],
  ["a cut table shows while nothing is sought", cut, "table", [1, 2], false],
  ["… and until the space's first answer", { ...cut, text: "a" }, "table", [1, 2], false],
  ["… which then counts", { ...cut, text: "carl", found }, "space", [2, 3], true],
  [
    "… but not offline, when it was for another text",
    { ...cut, ...offline, text: "ana", found, isFormer: true },
    "table",
    [1],
    false,
  ],
  ["a table grows by fifty", { preload: true, table: page(many), pages: 1 }, "table", ids(many.slice(0, 100)), true],
  ["a table that can't be read", { preload: true, isTableFailed: true, found }, "space", [2, 3], true],
  ["a table on its way", { preload: true }, "seen", undefined, false],
  ["a search shows its former answer meanwhile", { text: "x", found, isFormer: true }, "space", [2, 3], true],
  ["a search has one step of more", { found, pages: 1 }, "space", [2, 3], false],
  ["recent picks aren't repeated", { found, recent: [bea] }, "space", [3], true],
  ["… unless they are sought", { found, recent: [bea], text: "b" }, "space", [2, 3], true],
  ["the first search on its way", {}, "seen", undefined, false],
  ["offline, nothing seen", offline, "seen", undefined, false],
  ["offline, the recent picks stand in their own section", { ...offline, recent: [ana] }, "seen", undefined, false],
  ["offline, a text searches them", { ...offline, recent: [ana, bea], text: "goma" }, "seen", [1], false],
  [
    "… and what was found before",
    { ...offline, recent: [ana], found, isFormer: true, text: "a" },
    "seen",
    [1, 2, 3],
    false,
  ],
  ["offline, no match", { ...offline, recent: [ana], text: "zoé" }, "seen", [], false],
  ["offline, the answer for this very text", { ...offline, text: "b", found }, "space", [2, 3], true],
])("%s", (_, given, source, items, more) => {
  const choices = choicesOf(known(given));
  expect([choices.source, ids(choices.items), choices.more]).toEqual([source, items, more]);
});

test("the space is asked only for what the phone can't know", () => {
  const asked = (given: Partial<Known>) => asksSpace(known(given));
  expect([{}, { preload: true, isTableFailed: true }, { ...cut, text: "a" }].map(asked)).toEqual([true, true, true]);
  expect([whole, { ...whole, text: "a" }, cut, { preload: true }].map(asked)).toEqual([false, false, false, false]);
  expect(asked({ ...whole, isTableFailed: true })).toBe(false); // a refresh that failed takes nothing away
});

test("a recent pick is shown as the table has it now", () => {
  const tax = (amount: number) => ({ ...option(1, `TVA ${amount} %`), extra: { amount } });
  const { recent } = choicesOf(known({ preload: true, table: page([tax(18)]), recent: [tax(16), bea] }));
  expect(recent).toEqual([tax(18), bea]);
});

test("every word counts, across label and detail, whatever its accents", () => {
  const depots = [option(1, "Dépôt Nord", "Goma"), option(2, "Dépôt Nord"), option(3, "Équateur")];
  expect(ids(filterOptions(depots, "depot  GOMA"))).toEqual([1]);
  expect(ids(filterOptions(depots, "equateur"))).toEqual([3]);
  const eggs = [option(1, "Œufs de l’Équateur")];
  for (const typed of ["oeuf", "œufs", "l'equateur", "L’ÉQUATEUR"]) expect(filterOptions(eggs, typed)).toEqual(eggs);
  expect(filterOptions(depots, "  ")).toEqual(depots);
  expect(filterOptions(depots, "")).not.toBe(depots);
});

test("addresses and keys", () => {
  expect(lookupPath("acme", "tax", { all: 1, filter: "sale" })).toBe("/erp/acme/lookup/tax?all=1&filter=sale");
  expect(lookupPath("acme", "product", { ids: "12,40" })).toBe("/erp/acme/lookup/product?ids=12%2C40");
  expect(lookupPath("acme", "uom", { filter: "", parent: null })).toBe("/erp/acme/lookup/uom");
  expect(lookupKey("acme", { kind: "uom", parent: 3 }, "kg", 20)).toEqual([
    "erp",
    "acme",
    "lookup",
    "uom",
    "",
    3,
    "kg",
    20,
  ]);
});
