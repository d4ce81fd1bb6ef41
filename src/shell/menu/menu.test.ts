import { ERP_DOMAINS } from "@/shell/domains/manifests";
import { availableDomains, getDomain } from "@/shell/domains/registry";
import { activeEntryKey, entryHref, routeOfName, visibleSections } from "./entries";
import { domainOfTop, resolveOpenApp } from "./openApp";

const screen = (name: string, params = {}) => ({ name, params: { space: "kivu", ...params } });
const entriesOf = (slug: string, apps: string[], rights: string[] = []) =>
  visibleSections(getDomain(slug)!, apps, (right) => rights.includes(right)).flatMap(({ entries }) =>
    entries.map(({ key }) => key),
  );

test.each([
  [screen("erp/[space]/facturation/paiements"), "facturation"],
  [screen("accueil"), null],
  [screen("erp/[space]/discussions/index"), null], // they lie in the Chats tab
  [screen("erp/[space]/accueil/tableau/[app]", { app: "point-de-vente" }), "caisse"],
  [screen("erp/[space]/accueil/tableau/[app]", { app: "ensemble" }), null],
  [screen("erp/[space]/accueil/tableaux"), null],
  [null, null],
])("the screen %j belongs to %s", (top, domain) => expect(domainOfTop(top)).toBe(domain));

test.each([
  // on the Apps tab, its top screen, last app, apps of the space: the menu's domain
  [true, screen("erp/[space]/crm/index"), "ventes", ["ventes", "crm"], "crm"],
  [false, screen("erp/[space]/crm/index"), "ventes", ["ventes", "crm"], "ventes"],
  [true, screen("accueil"), "depenses", ["ventes"], undefined], // no longer installed
  [true, screen("accueil"), "depenses", null, "depenses"], // nobody knows yet
  [true, screen("accueil"), "flotte", null, undefined],
  [true, screen("accueil"), null, ["ventes"], undefined],
])("Apps %s, %j, last %s, offered %j: menu of %s", (isOnApps, top, last, apps, domain) => {
  const available = apps && availableDomains({ apps, builtins: [] });
  expect(resolveOpenApp(isOnApps, top, last, available)?.slug).toBe(domain);
});

test("entries show only with their app and their right, and a section without entries goes", () => {
  expect(entriesOf("conges", [])).toEqual(["mine", "team", "allocations"]);
  expect(entriesOf("conges", [], ["leaveApprover"])).toContain("approvals");
  expect(entriesOf("facturation", ["comptabilite"])).not.toContain("journals");
  expect(entriesOf("facturation", ["facturation"], ["accounting"])).not.toContain("journals");
  expect(entriesOf("facturation", ["comptabilite"], ["accounting"])).toContain("journals");
  expect(visibleSections(getDomain("site-web")!, [], () => true).map(({ key }) => key)).toEqual(["main"]);
});

test.each([
  ["achats", "erp/[space]/achats/index", { filtre: "rfq" }, "rfq"],
  ["achats", "erp/[space]/achats/index", {}, "all"],
  ["achats", "erp/[space]/achats/index", { filtre: "cancelled" }, "all"],
  ["crm", "erp/[space]/crm/index", {}, null], // each of its entries there names a scope
  ["stock", "erp/[space]/stock/operations/index", { code: "incoming", filter: "all" }, "receipts"], // as many: the first
  ["stock", "erp/[space]/stock/articles/index", {}, "products"],
  ["stock", "accueil", {}, null],
])("in the menu of %s, %s with %j is %s", (slug, name, params, key) => {
  expect(
    activeEntryKey(
      visibleSections(getDomain(slug)!, ["achats"], () => true),
      screen(name, params),
    ),
  ).toBe(key);
});

test("a menu entry's address is recognised on the screen that it opens", () => {
  expect(["index", "erp/[space]/crm/index", "erp/[space]/crm/activites"].map(routeOfName)).toEqual([
    "/",
    "/erp/[space]/crm",
    "/erp/[space]/crm/activites",
  ]);
  for (const domain of ERP_DOMAINS) {
    const sections = visibleSections(domain, [], () => true);
    for (const entry of sections.flatMap(({ entries }) => entries)) {
      const { pathname, params } = entryHref(entry, "kivu") as { pathname: string; params: Record<string, string> };
      expect(activeEntryKey(sections, { name: pathname.slice(1), params })).toBe(entry.key);
    }
  }
});
