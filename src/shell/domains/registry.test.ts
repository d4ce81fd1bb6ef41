/*
 * Checks the registry against the real manifests and English texts, not against samples. A change
 * to a slug, a covered app or a menu key can therefore fail here.
 */
import { MESSAGES } from "@/messages";
import { ERP_DOMAINS } from "./manifests";
import { appEntries, appHref, availableDomains, domainForApp, groupEntries } from "./registry";

const offer = (apps: string[], builtins: string[] = []) => ({ apps, builtins });
const slugs = (apps: string[], builtins?: string[]) => availableDomains(offer(apps, builtins)).map(({ slug }) => slug);

test.each([
  [[], [], []],
  [["comptabilite"], [], ["facturation"]],
  [["paie"], [], ["employes"]],
  [["point-de-vente", "ventes"], [], ["ventes", "caisse"]],
  [["contacts"], [], []], // a built-in domain follows `builtins` alone
  [[], ["contacts", "inconnu"], ["contacts"]],
])("apps %j and built-ins %j offer %j", (apps, builtins, expected) => expect(slugs(apps, builtins)).toEqual(expected));

test("an app opens its own screen of the domain that covers it", () => {
  const [domain] = availableDomains(offer(["comptabilite"]));
  expect(appHref(domain!, "comptabilite", "kivu")).toEqual({
    pathname: "/erp/[space]/facturation/comptabilite",
    params: { space: "kivu" },
  });
  // Three ways to match: an app inside another's domain, an app whose domain has a different slug,
  // and a built-in by its own slug.
  expect(["paie", "point-de-vente", "conges"].map((app) => domainForApp(app, ERP_DOMAINS)?.slug)).toEqual([
    "employes",
    "caisse",
    "conges",
  ]);
});

test("an app without screens here is listed, in its own order, with no domain", () => {
  // `flotte` is not in APPS, so it falls into the group `operations`. The built-ins follow the
  // apps.
  const entries = appEntries(offer(["flotte", "stock"], ["agenda"]));
  expect(entries.map(({ app, group, manifest }) => [app, group, manifest?.slug])).toEqual([
    ["flotte", "operations", undefined],
    ["stock", "operations", "stock"],
    ["agenda", "communication", "agenda"],
  ]);
  expect(groupEntries(entries).map(({ group }) => group)).toEqual(["operations", "communication"]);
});

test("every name that a manifest makes up has its text", () => {
  // Walks the tree part by part; a missing branch gives undefined instead of throwing.
  const read = (key: string) =>
    key.split(".").reduce<unknown>((tree, part) => (tree as Record<string, unknown> | undefined)?.[part], MESSAGES.en);
  // A section without a title stands under the domain's own label, which is checked in its place.
  const keys = ERP_DOMAINS.flatMap(({ labelKey, menu }) => [
    labelKey,
    ...menu.flatMap(({ titleKey = labelKey, entries }) => [titleKey, ...entries.map((entry) => entry.labelKey)]),
  ]);
  // Comparing lists makes a failure name the missing keys.
  expect(keys.filter((key) => typeof read(key) !== "string")).toEqual([]);
});
