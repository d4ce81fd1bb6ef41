// Dashboards: figures against those of the period before, a curve of twelve months, what stands out.
import {
  ACCUEIL_DASHBOARD_APPS,
  ACCUEIL_DASHBOARD_PERIODS,
  type AccueilDashboard,
  type AccueilDashboardSection,
  accueilDashboardQuerySchema,
  type DashboardApp,
  type DashboardKpi,
  type DashboardPeriod,
  type DashboardTab,
} from "../../src/contract/accueil";
import { ERP_BUILTINS } from "../../src/contract/fields";
import { day, daysBetween } from "../clock";
import { latest } from "../lists";
import { sum } from "../money";
import type { Employee, Space } from "../people";
import { notFound } from "../refusals";
import { get, type Route } from "../routes";
import { type Counted, type Measure, PLANS, type Plan } from "./dashboardPlans";
import { toCollect } from "./invoices";

const DAYS: Record<Exclude<DashboardPeriod, "year">, number> = { "30d": 30, "90d": 90, "12m": 365 };
const number = (value: number, digits = 0) =>
  new Intl.NumberFormat("fr", { minimumFractionDigits: digits, maximumFractionDigits: digits }).format(value);
const monthName = (date: string, month: "short" | "long") =>
  new Intl.DateTimeFormat("fr", { month, ...(month === "long" && { year: "numeric" }) }).format(new Date(date));

/** What happened from one day to another. */
const within = (rows: Counted[], from: string, until: string) =>
  rows.filter(({ date }) => {
    const on = day(0, new Date(date));
    return from <= on && on <= until;
  });
const totalOf = (rows: Counted[]) => sum(rows, ({ value }) => value);
const inPeriod = ({ rows }: Measure, days: number) => within(rows, day(1 - days), day());

const inWords = ({ isMoney }: Measure, value: number, { currency }: Space) =>
  isMoney ? `${number(value)}\u00a0${currency === "USD" ? "$" : "FC"}` : number(value);

function figure(measure: Measure, days: number, space: Space): DashboardKpi {
  const value = totalOf(inPeriod(measure, days));
  const before = totalOf(within(measure.rows, day(1 - 2 * days), day(-days)));
  const shown = { label: measure.label, value: inWords(measure, value, space) };
  if (before <= 0) return shown; // nothing to compare with
  const change = Math.round((value / before - 1) * 100);
  const isWelcome = measure.isBad ? change < 0 : change > 0;
  return {
    ...shown,
    delta: {
      trend: change > 0 ? "up" : change < 0 ? "down" : "flat",
      text: `${change > 0 ? "+" : ""}${change} %`,
      tone: change ? (isWelcome ? "good" : "bad") : "neutral",
    },
    ...(measure.isBad && change > 20 && { alert: true }),
  };
}

/** The last twelve months, of all measures that can stand side by side with the first. */
function months({ measures }: Plan, space: Space): AccueilDashboardSection {
  const [first] = measures;
  const drawn = measures
    .filter(({ isMoney, isBad }) => (isMoney ? first.isMoney : !first.isMoney && !isBad))
    .slice(0, 2);
  const all = Array.from({ length: 366 }, (_, index) => day(index - 365).slice(0, 7));
  const keys = [...new Set(all)].slice(-12);
  return {
    type: "columns",
    key: "months",
    title: "Par mois",
    empty: "Rien sur les douze derniers mois",
    series: drawn.map(({ label }) => label),
    rows: keys.map((key) => {
      const values = drawn.map(({ rows }) => totalOf(within(rows, `${key}-01`, `${key}-31`)));
      const texts = values.map((value, index) => inWords(drawn[index]!, value, space));
      const title = `${monthName(key, "long")} : ${texts.join(" · ")}`;
      return {
        key,
        label: monthName(key, "short"),
        title,
        values,
        texts,
        ...(key === day().slice(0, 7) && { current: true }),
      };
    }),
  };
}

const MOST_SHARES = 5;
/** How the first measure spreads: the largest parts of it. */
function shares({ measures: [first], share }: Plan, days: number, space: Space): AccueilDashboardSection {
  const rows = inPeriod(first, days);
  const total = totalOf(rows);
  const parts = [...new Set(rows.map(({ name }) => name))]
    .map((name) => ({ name, value: totalOf(rows.filter((row) => row.name === name)) }))
    .filter(({ value }) => value > 0)
    .sort(latest(({ value }) => value));
  return {
    type: "bars",
    key: "share",
    title: share,
    empty: "Rien sur la période",
    rows: parts.slice(0, MOST_SHARES).map(({ name, value }) => {
      return {
        key: name,
        name,
        value,
        text: inWords(first, value, space),
        sub: `${Math.round((100 * value) / total)} %`,
      };
    }),
  };
}

const overdue = (space: Space) => toCollect(space).filter(({ status }) => status === "overdue");

function late(space: Space): AccueilDashboardSection {
  return {
    type: "table",
    key: "late",
    title: "Factures en retard",
    subtitle: "Les plus anciennes d'abord",
    empty: "Aucune facture en retard",
    columns: ["Client", "Échéance", "Retard", "Reste dû"],
    rows: overdue(space)
      .sort((a, b) => b.overdueDays! - a.overdueDays!)
      .slice(0, 8)
      .map(({ id, reference, partner, dueDate, overdueDays = 0, residual }) => ({
        key: String(id),
        cells: [
          { text: partner.name, sub: reference ?? "" },
          { text: dueDate!.split("-").reverse().join("/") },
          { text: "", badge: `${overdueDays} j`, tone: overdueDays > 30 ? "bad" : "muted" },
          { text: `${number(residual.amount, 2)}\u00a0${residual.currency === "USD" ? "$" : "FC"}`, strong: true },
        ],
      })),
  };
}

function alertsOf(space: Space): AccueilDashboard["alerts"] {
  const { length } = overdue(space);
  const late = { key: "late", level: "warning", title: `${length} factures en retard`, text: "Relancez les clients." };
  const close = { key: "close", level: "info", title: "Les comptes du mois se ferment le 5" };
  return [...(length ? [late] : []), ...(space.apps.includes("comptabilite") ? [close] : [])];
}

/** The other dashboards, each with its first figure. */
function byApp(tabs: DashboardTab[], days: number, space: Space): AccueilDashboardSection {
  const others = tabs.filter(({ app }) => app !== "ensemble");
  return {
    type: "list",
    key: "apps",
    title: "Par application",
    empty: "Aucune autre application",
    rows: others.map(({ app }) => {
      const { label, value } = figure(PLANS[app as DashboardApp](space).measures[0], days, space);
      return { key: app, title: label, meta: value, app };
    }),
  };
}

/** The manager sees them all, the others the till's. */
export const dashboardsFor = ({ apps }: Space, { isManager }: Employee): DashboardTab[] => {
  const offered: string[] = isManager ? ["ensemble", ...apps, ...ERP_BUILTINS] : ["point-de-vente"];
  return ACCUEIL_DASHBOARD_APPS.filter((app) => offered.includes(app)).map((app) => ({ app }));
};

export const dashboardRoutes: Route[] = [
  get("accueil/tableaux", null, (_, { space, user }) => dashboardsFor(space, user)),
  get("accueil/tableaux/:app", accueilDashboardQuerySchema, ({ period = "30d" }, call): AccueilDashboard => {
    const { space, user, params } = call;
    const tabs = dashboardsFor(space, user);
    const app = tabs.find((tab) => tab.app === params.app)?.app ?? notFound();
    const plan = PLANS[app as DashboardApp](space);
    const year = day().slice(0, 4);
    const days = period === "year" ? daysBetween(`${year}-01-01`, day()) + 1 : DAYS[period];
    return {
      subtitle: `Du ${day(1 - days)
        .split("-")
        .reverse()
        .join("/")} à aujourd'hui`,
      period: {
        value: period,
        options: ACCUEIL_DASHBOARD_PERIODS.map((key) => ({ key, label: key === "year" ? year : key })),
      },
      kpis: plan.measures.map((measure) => figure(measure, days, space)),
      alerts: ["ensemble", "facturation"].includes(app) ? alertsOf(space) : [],
      sections: [
        months(plan, space),
        shares(plan, days, space),
        ...(app === "facturation" ? [late(space)] : []),
        ...(app === "ensemble" ? [byApp(tabs, days, space)] : []),
      ],
    };
  }),
];
