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
import { ERP_BUILTINS } from "../../src/contract/fields";
import { type Activity, activities, typeOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by, pageOf } from "../lists";
import { converted, moneyIn, sum } from "../money";
import type { Employee, Space } from "../people";
import type { AnyKind } from "../records";
import { get, type Route, type SpaceCall } from "../routes";
import { isPaid, orders, totalOf } from "./caisseOrders";
import { dashboardRoutes, dashboardsFor } from "./dashboards";
import { reportsToDecide } from "./depenses";
import { toCollect } from "./invoices";
import { canApprove, leaveRecord, leaves } from "./leaves";
import { shortRules } from "./reorderRules";
import { dueReceipts } from "./stock";
import { openQuotations } from "./ventes";

const soldToday = (space: Space) =>
  orders(space).where((order) => isPaid(order) && day(0, new Date(order.date)) === day());

function figuresOf(space: Space): AccueilKpi[] {
  const due = toCollect(space);
  const quotes = openQuotations(space);
  const left = sum(due, ({ residual }) => converted(space, residual.amount, residual.currency, space.currency));
  const sales = soldToday(space);
  return [
    { key: "sales_today", app: "point-de-vente", count: sales.length, money: moneyIn(space, sum(sales, totalOf)) },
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

function todoOf(call: SpaceCall): AccueilTodo[] {
  const { space } = call;
  const overdue = late(toCollect(space));
  const names = [...new Set(overdue.map(({ partner }) => partner.name))].slice(0, 2);
  const spent = reportsToDecide(call);
  const away = leaves(space).where((row) => canApprove(call, row));
  const receipts = dueReceipts(space);
  const all: AccueilTodo[] = [
    { key: "late_invoices", app: "facturation", count: overdue.length, late: true, names },
    { key: "expenses_to_approve", app: "depenses", count: spent.length, late: false, first: spent[0]?.name },
    {
      key: "leaves_to_approve",
      app: "conges",
      count: away.length,
      late: false,
      first: away[0] && leaveRecord(call, away[0]).employee.name,
    },
    { key: "receipts_today", app: "stock", count: receipts.length, late: false, ...receipts[0] },
  ];
  return all.filter(({ count }) => count);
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
    get("accueil", null, (_, call): AccueilHome => {
      const { space, user } = call;
      const own = activities(space)
        .where(isOf(user))
        .sort(by(({ deadline }) => deadline));
      const count = (state: ActivityState) => own.filter((activity) => stateOf(activity) === state).length;
      const isOffered = ({ app }: { app: string }) => [...space.apps, ...ERP_BUILTINS].includes(app);
      return {
        date: day(),
        kpis: figuresOf(space).filter(isOffered),
        todo: todoOf(call).filter(isOffered),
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
