// Sign-in of employees, and who one is.
import { z } from "zod";
import { endSession, isReady, isTeam, openSession, PASSWORD, platform, renewSession, spaceOf } from "./people";
import { refuse } from "./refusals";
import { del, get, post, type Route } from "./road";

const summary = (subdomain: string) => {
  const space = spaceOf(subdomain),
    { id, companyName } = space;
  return {
    id,
    subdomain,
    companyName,
    status: isReady(space) ? "active" : "provisioning",
    solution: "",
    mvCardMissing: false,
  };
};
const open = { for: "anyone", keyless: true } as const;
export const accountRoutes: Route[] = [
  post(
    "/mobile/sessions",
    z.object({ space: z.string(), login: z.string(), password: z.string(), deviceName: z.string().optional() }),
    (body) => {
      const space = spaceOf(body.space);
      if (!isReady(space)) refuse("space_not_open");
      if (body.password !== PASSWORD) refuse("invalid_credentials", undefined, 401);
      const { person, ...tokens } = openSession(space, body.login, body.deviceName);
      return {
        ...tokens,
        principal: { kind: "space_user", name: person.name, login: body.login, space: summary(body.space) },
      };
    },
    open,
  ),
  post(
    "/mobile/sessions/refresh",
    z.object({ refreshToken: z.string().min(10).max(200) }),
    ({ refreshToken }) => renewSession(refreshToken),
    open,
  ),
  del("/mobile/sessions/current", null, (_, { person }) => endSession(person), { keyless: true }),
  get("/mobile/me", null, (_, { person }) =>
    person.employee
      ? { kind: "space_user", name: person.name, login: person.employee.login, space: summary(person.spaces[0]!) }
      : {
          kind: "account",
          ...person,
          email: `${person.id}@exemple.cd`,
          isTeam: isTeam(person),
          spaces: person.spaces.map(summary),
        },
  ),
  get("/spaces", null, (_, { person }) =>
    [...platform.spaces.keys()].filter((name) => person.spaces.includes(name)).map(summary),
  ),
];
