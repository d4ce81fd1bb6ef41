import { render, renderHook, screen } from "@testing-library/react-native";
import type { AccueilActivity, AccueilHome, AccueilKpi, AccueilTodo } from "@/contract/accueil";
import type { Locale } from "@/messages";
import { ERP_DOMAINS } from "@/shell/domains/manifests";
import { appLabelKey } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { withTexts } from "@/ui/testing/withTexts";
import { badgesWithout, homeInWords, homeWithout } from "./data";
import { HomeKpi } from "./HomeKpi";
import { appLink, linkOf } from "./links";
import { TodoRow } from "./TodoRow";

const money = { amount: 1240, currency: "USD" };
test.each<[Partial<AccueilKpi>, string, Locale?, "old"?]>([
  [{ key: "to_collect", count: 3, late: 2, money }, "À encaisser, 1 240,00 $, 2 en retard"],
  [{ key: "to_collect", count: 3, late: 0, money }, "À encaisser, 1 240,00 $, 3 factures"],
  [{ key: "low_stock", count: 0 }, "Low stock, 0 items, Nothing to restock", "en"],
  [{ key: "low_stock", count: 4 }, "Low stock, 4 items, To restock", "en"],
  [{ key: "sales_today", count: 0 }, "Ventes du jour, —, aucune vente"],
  [{ key: "sales_today", count: 9, money }, "Ventes du jour, —", "fr", "old"], // yesterday's are not today's
  [{ key: "to_collect", count: 3, money }, "À encaisser, 1 240,00 $, 3 factures", "fr", "old"],
  [{ key: "timesheet_week", count: 1, hours: 31.25 }, "Heures cette semaine, 31,3 h, 1 pointage"],
])("the figure %j reads %s", (kpi, text, locale = "fr", old) => {
  render(<HomeKpi kpi={{ app: "x", ...kpi } as AccueilKpi} old={!!old} />, { wrapper: withTexts(locale) });
  expect(screen.getByLabelText(/./).props["aria-label"].replace(/[\u00a0\u202f]/g, " ")).toBe(text);
});

test.each<[Partial<AccueilTodo>, string, Locale?]>([
  [{ key: "late_invoices", count: 5, names: ["A", "B"] }, "A, B et 3 autres"],
  [{ key: "late_invoices", count: 2, names: ["A", "B"] }, "A, B"],
  [{ key: "expenses_to_approve", count: 3, first: "Note 12" }, "Dont Note 12"],
  [{ key: "expenses_to_approve", count: 1, first: "Note 12" }, "Note 12"],
  [{ key: "receipts_today", count: 1, first: "Réception 4", time: "08:30" }, "Réception 4 · 8 h 30"],
  [{ key: "receipts_today", count: 1, first: "Réception 4", time: "08:30" }, "Réception 4 · 8:30", "en"],
  [{ key: "receipts_today", count: 2, first: "Réception 4" }, "Réception 4"],
])("the thing to do %j is about %s", (item, text, locale = "fr") => {
  render(<TodoRow item={{ app: "x", late: false, ...item } as AccueilTodo} />, { wrapper: withTexts(locale) });
  expect(screen.getByText(text)).toBeOnTheScreen();
});

test.each([
  ["facturation", "dashboard", "/erp/[space]/accueil/tableau/[app]"],
  ["facturation", "domain", "/erp/[space]/facturation"],
  ["comptabilite", "dashboard", "/erp/[space]/facturation/comptabilite"],
  ["ensemble", "domain", "/erp/[space]/accueil/tableau/[app]"],
  ["flotte", "dashboard", undefined],
] as const)("%s, rather its %s, leads to %s", (app, prefer, pathname) => {
  const dashboards = [{ app: "facturation" }, { app: "ensemble" }];
  expect(appLink(app, "kivu", ERP_DOMAINS, dashboards, prefer)?.href).toEqual(
    pathname && expect.objectContaining({ pathname }),
  );
});

test.each([
  ["leaves_to_approve", "conges", "/erp/kivu/conges?vue=valider"],
  ["expenses_to_approve", "depenses", "/erp/kivu/depenses?vue=valider"],
  ["late_invoices", "facturation", expect.objectContaining({ pathname: "/erp/[space]/facturation" })],
] as const)("%s of the home lead to where they are dealt with", (key, app, address) => {
  expect(linkOf({ key, app }, "kivu", ERP_DOMAINS, [{ app }])).toEqual(address);
});

test("figures and things to do that this build doesn't know are left out", () => {
  const known = { kpis: [{ key: "quotes" }], todo: [{ key: "receipts_today" }] } as unknown as AccueilHome;
  const told = {
    kpis: [{ key: "fuel" }, ...known.kpis],
    todo: [...known.todo, { key: "services_due" }],
  } as unknown as AccueilHome;
  expect(homeInWords(told)).toEqual(known);
});

test("an app that this build doesn't know is called by its slug", () => {
  const { result } = renderHook(useLabel, { wrapper: withTexts() });
  expect([appLabelKey("stock"), appLabelKey("flotte")].map(result.current)).toEqual(["Stock", "flotte"]);
});

test("an activity marked done leaves the lists and the counts that had it, and no others", () => {
  const items = [
    { id: 7, state: "overdue" },
    { id: 8, state: "today" },
  ] as AccueilActivity[];
  const home = { activities: { items, overdue: 9, today: 1 } } as AccueilHome;
  expect(homeWithout(home, 7).activities).toEqual({ items: [items[1]], overdue: 8, today: 1 });
  expect(homeWithout(home, 99).activities).toEqual(home.activities);
  const badges = { date: "2026-03-02", chats: null, activities: { overdue: 0, today: 4, planned: 2 } };
  expect(badgesWithout(badges, "today").activities).toEqual({ overdue: 0, today: 3, planned: 2 });
  expect(badgesWithout(badges, "overdue").activities).toEqual(badges.activities);
  expect([4, 5].map((before) => badgesWithout(badges, "today", before).activities?.today)).toEqual([3, 4]);
});
