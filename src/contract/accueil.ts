// A space's home: the day's figures, what is to be done, the planned activities, the dashboards.
import { z } from "zod";
import { erpListQuery, fromTexts, type ListPage, type Money, text } from "./fields";

export const ACCUEIL_KPI_KEYS = [
  "sales_today",
  "pos_tickets",
  "to_collect",
  "low_stock",
  "quotes",
  "pipeline",
  "receipts",
  "deliveries",
  "manufacturing",
  "leaves_to_approve",
  "expenses_to_approve",
  "tasks",
  "timesheet_week",
  "my_expenses",
  "my_leaves",
] as const;
export const ACCUEIL_MAX_KPIS = 4;
export const ACCUEIL_TODO_KEYS = [
  "late_invoices",
  "expenses_to_approve",
  "leaves_to_approve",
  "receipts_today",
  "late_deliveries",
] as const;
export const ACCUEIL_ACTIVITY_STATES = ["overdue", "today", "planned"] as const;
export const ACCUEIL_ACTIVITY_KINDS = ["todo", "call", "meeting", "email", "upload", "approval"] as const;

export const accueilActivitiesQuerySchema = erpListQuery(["all", "due"], ["deadline"]);
export const accueilActivityDoneSchema = z.object({ feedback: text(2000).optional() });

export type AccueilKpi = {
  key: (typeof ACCUEIL_KPI_KEYS)[number];
  app: string;
  count: number;
  late?: number;
  hours?: number;
  money?: Money;
};
export type AccueilTodo = {
  key: (typeof ACCUEIL_TODO_KEYS)[number];
  app: string;
  count: number;
  late: boolean;
  names?: string[];
  first?: string;
  time?: string; // HH:MM
};
export type ActivityState = (typeof ACCUEIL_ACTIVITY_STATES)[number];
export type AccueilActivity = {
  id: number;
  title: string;
  state: ActivityState;
  kind: (typeof ACCUEIL_ACTIVITY_KINDS)[number];
  deadline: string; // a day
  app?: string; // of the record
  record: { name: string };
  type: string;
  note: string;
  automated: boolean; // goes away by itself once its record is handled
};
export type ActivitiesPage = ListPage<AccueilActivity>;
export type DashboardTab = { app: string };
export type AccueilHome = {
  date: string; // the day for which the platform counted
  kpis: AccueilKpi[];
  todo: AccueilTodo[];
  activities: { items: AccueilActivity[]; overdue: number; today: number };
  dashboards: DashboardTab[];
};

/** Dashboards, by the app that they are of; "ensemble" is the whole space's. The values are the platform's own names. */
export const ACCUEIL_DASHBOARDS = {
  ensemble: "overview",
  facturation: "invoicing",
  ventes: "sales",
  crm: "crm",
  "point-de-vente": "pos",
  achats: "purchase",
  stock: "stock",
  fabrication: "mrp",
  projets: "projects",
  employes: "employees",
  depenses: "expenses",
  conges: "leaves",
  recrutement: "recruitment",
  "feuilles-de-temps": "timesheets",
} as const;
export type DashboardApp = keyof typeof ACCUEIL_DASHBOARDS;
export const ACCUEIL_DASHBOARD_APPS = Object.keys(ACCUEIL_DASHBOARDS) as DashboardApp[];
export const isAccueilDashboardApp = (app: string): app is DashboardApp => Object.hasOwn(ACCUEIL_DASHBOARDS, app);
export const accueilDashboardApp = (id: string): DashboardApp | undefined =>
  ACCUEIL_DASHBOARD_APPS.find((app) => ACCUEIL_DASHBOARDS[app] === id);

export const ACCUEIL_DASHBOARD_PERIODS = ["30d", "90d", "12m", "year"] as const;
export type DashboardPeriod = (typeof ACCUEIL_DASHBOARD_PERIODS)[number];
export const accueilDashboardQuerySchema = fromTexts(
  z.object({ period: z.enum(ACCUEIL_DASHBOARD_PERIODS).optional() }),
);

export type RowTone = "warning" | "bad" | "good" | "muted";
type ColumnsRow = {
  key: string;
  label: string; // on the axis
  title: string; // "mars 2026 : 1 240 $"
  values: (number | null)[]; // one for each series, as the texts
  texts: string[];
  current?: boolean; // selected at first
};
type BarsRow = {
  key: string;
  name: string;
  value: number;
  pct?: number; // of the bar; without it, in proportion to the value
  text: string;
  sub?: string;
  tone?: RowTone;
};
export type DashboardCell = { text: string; sub?: string; badge?: string; tone?: RowTone; strong?: boolean };
type TableRow = { key: string; cells: DashboardCell[] };
type ListRow = { key: string; title: string; text?: string; meta?: string; app?: string };
type SectionOf<Type extends string, Row> = {
  type: Type;
  key: string;
  title: string;
  subtitle?: string;
  empty: string;
  rows: Row[];
};
export type AccueilDashboardSection =
  | (SectionOf<"columns", ColumnsRow> & { series: string[] })
  | SectionOf<"bars", BarsRow>
  | (SectionOf<"table", TableRow> & { columns: string[] })
  | SectionOf<"list", ListRow>;
export type DashboardSectionOf<Type extends AccueilDashboardSection["type"]> = Extract<
  AccueilDashboardSection,
  { type: Type }
>;
export type DashboardKpi = {
  label: string;
  value?: string;
  unit?: string;
  caption?: string;
  delta?: { trend: "up" | "down" | "flat"; text: string; tone: "good" | "bad" | "neutral" };
  alert?: boolean;
};
export type AccueilDashboard = {
  subtitle: string;
  period?: { value: DashboardPeriod; options: { key: DashboardPeriod; label: string }[] };
  kpis: DashboardKpi[];
  alerts: { key: string; level: string; title: string; text?: string }[];
  sections: AccueilDashboardSection[];
};
