// What every space answers whatever its domains: who one is there, and what one may do.
import type { ErpBadges } from "../src/contract/badges";
import { type AppRights, ERP_BUILTINS, ERP_CREATE_ACTIONS, type ErpContext } from "../src/contract/fields";
import { activities } from "./chatter";
import { day } from "./clock";
import { unreadOf } from "./domains/discussions";
import { EVERY_RIGHT } from "./people";
import { notFound } from "./refusals";
import { get, type Route } from "./routes";

/** The installed app that a shortcut creates in; a built-in one needs none. */
const APP_OF_ACTION: Partial<Record<(typeof ERP_CREATE_ACTIONS)[number], string>> = {
  invoice: "facturation",
  quotation: "ventes",
  lead: "crm",
  purchase: "achats",
  expense: "depenses",
};

const APPS_WITH_RIGHTS = ["ventes", "contacts", "crm", "facturation", "fabrication"];

export const spaceRoutes: Route[] = [
  get("context", null, (_, { space, user, may }): ErpContext => {
    const { companyName: name, currency, cdfRate, apps } = space;
    const create = ERP_CREATE_ACTIONS.filter((action) => {
      const app = APP_OF_ACTION[action];
      return may("create") && (!app || apps.includes(app));
    });
    return {
      company: { name, currency, cdfRate },
      user: { name: user.name },
      apps,
      builtins: [...ERP_BUILTINS],
      create,
    };
  }),
  get("badges", null, (_, call): ErpBadges => {
    const { space, user } = call;
    const today = day();
    const own = activities(space).where(({ login, isDone }) => login === user.login && !isDone);
    const count = (isCounted: (deadline: string) => boolean) =>
      own.filter(({ deadline }) => isCounted(deadline)).length;
    return {
      date: today,
      chats: { unread: unreadOf(call) },
      activities: {
        overdue: count((deadline) => deadline < today),
        today: count((deadline) => deadline === today),
        planned: count((deadline) => deadline > today),
      },
    };
  }),
  ...APPS_WITH_RIGHTS.map((app) =>
    get(`${app}/rights`, null, (_, { space, may }) =>
      [...space.apps, ...ERP_BUILTINS].includes(app) ? rightsOf(may) : notFound(),
    ),
  ),
];

const rightsOf = (may: (right: keyof AppRights) => boolean) =>
  Object.fromEntries(
    (Object.keys(EVERY_RIGHT) as (keyof AppRights)[]).map((right) => [right, may(right)]),
  ) as AppRights;
