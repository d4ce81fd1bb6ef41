// Sign-in of employees, and who one is.
import { carteMvPresente } from "../src/contract/card";
import { mobileLoginSchema, mobileRefreshSchema, type Principal, type SpaceSummary } from "../src/contract/mobile";
import { isReady, isTeam, type Person, spaceOf, statusOf } from "./people";
import { refuse } from "./refusals";
import { del, get, post, type Route } from "./routes";
import { admit, employeeOf, endSession, openSession, renewSession } from "./sessions";

const isOpenWrite = { isOpen: true, isKeyless: true } as const;

export const accountRoutes: Route[] = [
  post(
    "/mobile/sessions",
    mobileLoginSchema,
    ({ space: subdomain, login, password, deviceName }) => {
      const space = spaceOf(subdomain);
      if (!isReady(space)) refuse("space_not_open");
      const renewal = openSession(space, admit(space, login, password), deviceName);
      return { ...renewal, principal: principalOf(employeeOf(renewal.accessToken)!) };
    },
    isOpenWrite,
  ),
  post(
    "/mobile/sessions/refresh",
    mobileRefreshSchema.catch({ refreshToken: "" }), // what can't be a refresh token is one that nobody holds
    ({ refreshToken }) => renewSession(refreshToken),
    isOpenWrite,
  ),
  del("/mobile/sessions/current", null, (_, { person }) => endSession(person), { isKeyless: true }),
  get("/mobile/me", null, (_, { person }) => principalOf(person)),
];

function principalOf(person: Person): Principal {
  const { id, name, roles, spaces, employee } = person;
  if (employee) return { kind: "space_user", name, login: employee.login, space: summaryOf(spaces[0]!) };
  const email = `${id}@exemple.cd`;
  return { kind: "account", id, name, email, roles, isTeam: isTeam(person), spaces: spaces.map(summaryOf) };
}

function summaryOf(subdomain: string): SpaceSummary {
  const space = spaceOf(subdomain);
  const { id, companyName, solution, apps, card } = space;
  return {
    id,
    subdomain,
    companyName,
    status: statusOf(space),
    solution,
    apps,
    mvCardMissing: !carteMvPresente(card),
    mvCardAction: card.mvCardAction,
  };
}
