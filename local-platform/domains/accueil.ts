// A space's home, from what its domains hold.
import {
  type AccueilActivity,
  type AccueilHome,
  type AccueilKpi,
  type AccueilTodo,
  type ActivityState,
  accueilActivitiesQuerySchema,
} from "../../src/contract/accueil";
import type { InvoiceSummary } from "../../src/contract/facturation";
import { type Activity, activities, typeOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by, pageOf } from "../lists";
import { moneyIn, sum } from "../money";
import type { Employee, Space } from "../people";
import type { AnyKind } from "../records";
import { get, type Route } from "../routes";
import { dashboardRoutes, dashboardsFor } from "./dashboards";
import { toCollect } from "./invoices";
import { shortRules } from "./reorderRules";
import { dueReceipts } from "./stock";
import { openQuotations } from "./ventes";

/** Sales are a guess until the till is here, which takes its figure over. */
function figuresOf(space: Space): AccueilKpi[] {
  const due = toCollect(space);
  const quotes = openQuotations(space);
  const left = sum(due, ({ residual }) => residual.amount);
  return [
    { key: "sales_today", app: "point-de-vente", count: 37, money: moneyIn(space, 482.5) },
    { key: "to_collect", app: "facturation", count: due.length, late: late(due).length, money: moneyIn(space, left) },
    { key: "low_stock", app: "stock", count: shortRules(space).length },
    {
      key: "quotes",
      app: "ventes",
      count: quotes.length,
      money: moneyIn(
        space,
        sum(quotes, ({ total }) => total.amount),
      ),
    },
  ];
}
const late = (due: InvoiceSummary[]) => due.filter(({ status }) => status === "overdue");

function todoOf(space: Space): AccueilTodo[] {
  const overdue = late(toCollect(space));
  const names = [...new Set(overdue.map(({ partner }) => partner.name))].slice(0, 2);
  const receipts = dueReceipts(space);
  return [
    ...(overdue.length
      ? [{ key: "late_invoices", app: "facturation", count: overdue.length, late: true, names } as const]
      : []),
    ...(receipts.length
      ? [{ key: "receipts_today", app: "stock", count: receipts.length, late: false, ...receipts[0]! } as const]
      : []),
  ];
}

const stateOf = ({ deadline }: Activity): ActivityState =>
  deadline < day() ? "overdue" : deadline === day() ? "today" : "planned";

const isOf =
  ({ login }: Employee) =>
  (activity: Activity) =>
    activity.login === login && !activity.isDone;

/** The record that an activity is planned for, whichever domain it is of. */
function recordOf(kinds: AnyKind[], space: Space, { kind, recordId }: Activity) {
  const found = kinds.find(({ chatter }) => chatter === kind)!;
  const row = found.table(space).find(recordId);
  return { app: found.path.split("/")[0]!, name: row ? found.label(row) : "" };
}

const shown =
  (kinds: AnyKind[], space: Space) =>
  (activity: Activity): AccueilActivity => {
    const { id, summary, deadline, note } = activity;
    const { name: type, kind } = typeOf(activity);
    const { app, name } = recordOf(kinds, space, activity);
    return {
      id,
      title: summary || type,
      state: stateOf(activity),
      kind: kind as AccueilActivity["kind"],
      deadline,
      app,
      record: { name },
      type,
      note,
      automated: false,
    };
  };

const rules = {
  search: ({ summary }: Activity) => [summary],
  filters: { due: (activity: Activity) => stateOf(activity) !== "planned" },
  sorts: { deadline: by(({ deadline }: Activity) => deadline) },
};

export function accueilRoutes(domains: Domain[]): Route[] {
  const kinds = domains.flatMap(({ records = [] }) => records);
  return [
    get("accueil", null, (_, { space, user }): AccueilHome => {
      const own = activities(space)
        .where(isOf(user))
        .sort(by(({ deadline }) => deadline));
      const count = (state: ActivityState) => own.filter((activity) => stateOf(activity) === state).length;
      const isOffered = ({ app }: { app: string }) => space.apps.includes(app);
      return {
        date: day(),
        kpis: figuresOf(space).filter(isOffered),
        todo: todoOf(space).filter(isOffered),
        activities: {
          items: own.slice(0, 5).map(shown(kinds, space)),
          overdue: count("overdue"),
          today: count("today"),
        },
        dashboards: dashboardsFor(space, user),
      };
    }),
    get("accueil/activites", accueilActivitiesQuerySchema, (query, { space, user }) =>
      pageOf(activities(space).where(isOf(user)), query, rules, shown(kinds, space)),
    ),
    ...dashboardRoutes,
  ];
}
