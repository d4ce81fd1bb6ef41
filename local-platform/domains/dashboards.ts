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
import type { Employee, Space } from "../people";
import { notFound } from "../refusals";
import { get, type Route } from "../routes";
import { sampleFor } from "../sample";
import { type Measure, PLANS, type Plan } from "./dashboardPlans";
import { toCollect } from "./invoices";

const DAYS: Record<Exclude<DashboardPeriod, "year">, number> = { "30d": 30, "90d": 90, "12m": 365 };
const number = (value: number, digits = 0) =>
  new Intl.NumberFormat("fr", { minimumFractionDigits: digits, maximumFractionDigits: digits }).format(value);
const monthName = (date: string, month: "short" | "long") =>
  new Intl.DateTimeFormat("fr", { month, ...(month === "long" && { year: "numeric" }) }).format(new Date(date));

/** More on a Saturday, less on a Sunday; each month and each day has its own luck. */
function onDay({ label, perDay }: Measure, date: string): number {
  const weekday = [0.3, 0.9, 0.95, 1, 1.05, 1.2, 1.6][new Date(date).getUTCDay()]!;
  const luck = (of: string) => sampleFor(`${label} ${of}`).int(70, 130) / 100;
  return perDay * weekday * luck(date.slice(0, 7)) * luck(date);
}
/** The days from so many ago until so many ago. */
const daysAgo = (from: number, until = 0) => Array.from({ length: from - until + 1 }, (_, index) => day(index - from));
const totalOf = (measure: Measure, days: string[]) =>
  Math.round(days.reduce((sum, date) => sum + onDay(measure, date), 0));

const inWords = ({ isMoney }: Measure, value: number, { currency, cdfRate }: Space) => {
  if (!isMoney) return number(value);
  return currency === "USD" ? `${number(value)}\u00a0$` : `${number(value * cdfRate)}\u00a0FC`;
};

function figure(measure: Measure, days: number, space: Space): DashboardKpi {
  const value = totalOf(measure, daysAgo(days - 1));
  const before = totalOf(measure, daysAgo(2 * days - 1, days));
  const change = before ? Math.round((value / before - 1) * 100) : 0;
  const isWelcome = measure.isBad ? change < 0 : change > 0;
  return {
    label: measure.label,
    value: inWords(measure, value, space),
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
  const all = daysAgo(365);
  const keys = [...new Set(all.map((date) => date.slice(0, 7)))].slice(-12);
  return {
    type: "columns",
    key: "months",
    title: "Par mois",
    empty: "Rien sur les douze derniers mois",
    series: drawn.map(({ label }) => label),
    rows: keys.map((key) => {
      const days = all.filter((date) => date.startsWith(key));
      const values = drawn.map((measure) => totalOf(measure, days));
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

/** How the first measure spreads. */
function shares({ measures: [first], share, among }: Plan, days: number, space: Space): AccueilDashboardSection {
  const total = totalOf(first, daysAgo(days - 1));
  const parts = among.map((name, index) => ({
    name,
    part: (among.length - index) / ((among.length * (among.length + 1)) / 2),
  }));
  return {
    type: "bars",
    key: "share",
    title: share,
    empty: "Rien sur la période",
    rows: parts.map(({ name, part }) => {
      const value = Math.round(total * part);
      return { key: name, name, value, text: inWords(first, value, space), sub: `${Math.round(part * 100)} %` };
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
  return [...(length ? [late] : []), { key: "close", level: "info", title: "Les comptes du mois se ferment le 5" }];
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
      const { label, value } = figure(PLANS[app as DashboardApp].measures[0], days, space);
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
    const plan = PLANS[app as DashboardApp];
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
