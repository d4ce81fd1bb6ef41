import { randomUUID } from "node:crypto";
import type { AppRights } from "../src/contract/fields";
import { now } from "./clock";
import { refuse } from "./refusals";
import type { Store } from "./store";

export type Employee = { login: string; name: string; rights(app: string): Partial<AppRights>; manager?: boolean };
export type Space = Store & {
  id: string;
  subdomain: string;
  companyName: string;
  readyAt: number; // it is being prepared until then: no timer, so that a test can move the clock
  currency: string;
  cdfRate: number;
  apps: string[];
  employees: Employee[];
};
/** Who sends a request: an employee of one space, or an account of the sign-in provider. */
export type Person = { id: string; name: string; roles: string[]; spaces: string[]; employee?: Employee };
type Session = { person: Person; refreshToken: string; formerToken?: string; expiresAt: number; deviceName?: string };
export const isTeam = ({ roles }: Person) => roles.some((role) => role === "tembra_support" || role === "tembra_admin");
export const isAdmin = ({ roles }: Person) => roles.includes("tembra_admin");

export const PASSWORD = "demo-tembra";
const MINUTES_15 = 900_000;
const everyRight: AppRights = { create: true, write: true, post: true, pay: true, offlinePay: true, accounting: true };

/** The whole state: everything here is made anew by a reset. */
export const platform = { tables: new Map() } as Store & {
  spaces: Map<string, Space>;
  accounts: Map<string, Person>;
  sessions: Map<string, Session>;
};

export const PREPARATION = 20_000;
export const isReady = ({ readyAt }: Space) => now().getTime() >= readyAt;
export const spaceOf = (subdomain: string) =>
  platform.spaces.get(subdomain) ?? refuse("space_not_found", undefined, 404);
/** An account acts in its own spaces with every right, as their manager. */
export function employeeOf(person: Person, space: Space): Employee | undefined {
  if (!person.spaces.includes(space.subdomain)) return undefined;
  return person.employee ?? { login: person.id, name: person.name, rights: () => everyRight, manager: true };
}

export function openSession(space: Space, login: string, deviceName?: string) {
  const employee = space.employees.find((one) => one.login === login) ?? refuse("invalid_credentials", undefined, 401);
  const person = {
    id: `${login}@${space.subdomain}`,
    name: employee.name,
    roles: [],
    spaces: [space.subdomain],
    employee,
  };
  return { person, ...renewed({ person, deviceName, refreshToken: "", expiresAt: 0 }) };
}
/** The former refresh token stays valid until the new one is used: an answer lost on the way must not end a session. */
export function renewSession(refreshToken: string) {
  const [token, session] =
    [...platform.sessions].find(([, one]) => one.refreshToken === refreshToken || one.formerToken === refreshToken) ??
    refuse("session_revoked", undefined, 401);
  platform.sessions.set(token, { ...session, refreshToken: "", formerToken: "" }); // its access token lives until it expires
  return renewed({ ...session, formerToken: refreshToken });
}
function renewed(session: Session) {
  const accessToken = randomUUID(),
    refreshToken = randomUUID();
  platform.sessions.set(accessToken, { ...session, refreshToken, expiresAt: now().getTime() + MINUTES_15 });
  return { accessToken, refreshToken, expiresIn: MINUTES_15 / 1000 };
}
/** This sign-in alone: the same person may be signed in on another phone. */
export function endSession(person: Person) {
  for (const [token, one] of platform.sessions) if (one.person === person) platform.sessions.delete(token);
}
export function endSessions(personId: string) {
  for (const [token, { person }] of platform.sessions) if (person.id === personId) platform.sessions.delete(token);
}

/** What reads the provider's tokens; set by the sign-in provider. */
export const tokens = { read: async (_token: string): Promise<string | undefined> => undefined };
export async function personOf(authorization = ""): Promise<Person> {
  const token = authorization.replace("Bearer ", "") || refuse("unauthenticated", undefined, 401);
  const session = platform.sessions.get(token);
  if (session && session.expiresAt < now().getTime()) refuse("token_expired", undefined, 401);
  const account = session ? undefined : await tokens.read(token);
  return session?.person ?? platform.accounts.get(account ?? "") ?? refuse("session_revoked", undefined, 401);
}
