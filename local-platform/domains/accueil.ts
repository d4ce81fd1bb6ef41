// A space's home, from what its domains hold.
import {
  type AccueilActivity,
  type AccueilHome,
  type AccueilKpi,
  type AccueilTodo,
  type ActivityState,
  accueilActivitiesQuerySchema,
} from "../../src/contract/accueil";
import { money } from "../../src/contract/fields";
import { type Activity, activities, typeOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by, pageOf } from "../lists";
import type { Employee, Space } from "../people";
import { get } from "../routes";
import { contacts } from "./contacts";

/** What domains that aren't here yet would count. Each takes its figures over with it. */
const figuresOf = ({ currency, cdfRate }: Space): AccueilKpi[] => [
  { key: "sales_today", app: "point-de-vente", count: 37, money: money(482.5, currency, cdfRate) },
  { key: "to_collect", app: "facturation", count: 14, late: 5, money: money(3260, currency, cdfRate) },
  { key: "low_stock", app: "stock", count: 8 },
  { key: "quotes", app: "ventes", count: 6, money: money(1845, currency, cdfRate) },
];
const TODO: AccueilTodo[] = [
  { key: "late_invoices", app: "facturation", count: 5, late: true, names: ["Clinique Bahati", "Ets Kalala"] },
  { key: "receipts_today", app: "stock", count: 1, late: false, first: "Dépôt Mukendi", time: "09:30" },
];

const stateOf = ({ deadline }: Activity): ActivityState =>
  deadline < day() ? "overdue" : deadline === day() ? "today" : "planned";

const isOf =
  ({ login }: Employee) =>
  (activity: Activity) =>
    activity.login === login && !activity.isDone;

const shown =
  (space: Space) =>
  (activity: Activity): AccueilActivity => {
    const { id, summary, deadline, recordId, note } = activity;
    const { name: type, kind } = typeOf(activity);
    const name = contacts(space).find(recordId)?.name ?? "";
    const title = summary || type;
    return {
      id,
      title,
      state: stateOf(activity),
      kind: kind as AccueilActivity["kind"],
      deadline,
      app: "contacts",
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

export const accueilDomain: Domain = {
  routes: [
    get("accueil", null, (_, { space, user }): AccueilHome => {
      const own = activities(space)
        .where(isOf(user))
        .sort(by(({ deadline }) => deadline));
      const count = (state: ActivityState) => own.filter((activity) => stateOf(activity) === state).length;
      const isOffered = ({ app }: { app: string }) => space.apps.includes(app);
      return {
        date: day(),
        kpis: figuresOf(space).filter(isOffered),
        todo: TODO.filter(isOffered),
        activities: {
          items: own.slice(0, 5).map(shown(space)),
          overdue: count("overdue"),
          today: count("today"),
        },
        dashboards: [],
      };
    }),
    get("accueil/activites", accueilActivitiesQuerySchema, (query, { space, user }) =>
      pageOf(activities(space).where(isOf(user)), query, rules, shown(space)),
    ),
  ],
};
