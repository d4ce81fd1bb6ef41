// Employees' sessions: opened with a password, renewed with a refresh token, ended by sign-out or by somebody else.
import { randomUUID } from "node:crypto";
import { UnsecuredJWT } from "jose";
import {
  MOBILE_ACCESS_TTL_SECONDS,
  MOBILE_LOGIN_MAX_ATTEMPTS,
  MOBILE_LOGIN_WINDOW_MINUTES,
  type Renewal,
} from "../src/contract/mobile";
import type { MobileSession } from "../src/contract/spaces";
import { now } from "./clock";
import { type Employee, PASSWORD, type Person, type Space } from "./people";
import { refuse } from "./refusals";

type Session = {
  id: string;
  person: Person;
  deviceName: string | null;
  seenAt: Date;
  refreshToken: string;
  formerRefreshToken?: string;
};

const sessions = new Set<Session>();
const accessTokens = new Map<string, { session: Session; expiresAt: number }>();
const failedAttempts = new Map<string, number[]>(); // when, by login and space

export function forgetSessions() {
  sessions.clear();
  accessTokens.clear();
  failedAttempts.clear();
}

/** The employee with this password, unless too many wrong ones came just before. */
export function admit(space: Space, login: string, password: string): Employee {
  const who = `${login}@${space.subdomain}`;
  const windowStart = now().getTime() - MOBILE_LOGIN_WINDOW_MINUTES * 60_000;
  const failed = (failedAttempts.get(who) ?? []).filter((at) => at > windowStart);
  if (failed.length >= MOBILE_LOGIN_MAX_ATTEMPTS) refuse("too_many_attempts", undefined, 429);
  const employee = space.employees.find((one) => one.login === login);
  if (!employee || password !== PASSWORD) {
    failedAttempts.set(who, [...failed, now().getTime()]);
    return refuse("invalid_credentials", undefined, 401);
  }
  failedAttempts.delete(who);
  return employee.refusedAs ? refuse(employee.refusedAs, undefined, 403) : employee;
}

export function openSession(space: Space, employee: Employee, deviceName: string | null = null): Renewal {
  const id = `${employee.login}@${space.subdomain}`;
  const person = { id, name: employee.name, roles: [], spaces: [space.subdomain], employee };
  const session = { id: randomUUID(), person, deviceName, seenAt: now(), refreshToken: randomUUID() };
  sessions.add(session);
  return tokensOf(session);
}

/** The former refresh token holds until the new one is used: an answer lost on the way must not end a session. */
export function renewSession(refreshToken: string): Renewal {
  const session = [...sessions].find((one) => [one.refreshToken, one.formerRefreshToken].includes(refreshToken));
  if (!session) return refuse("session_revoked", undefined, 401);
  session.formerRefreshToken = refreshToken;
  session.refreshToken = randomUUID();
  return tokensOf(session);
}

function tokensOf(session: Session): Renewal {
  const expiresAt = now().getTime() + MOBILE_ACCESS_TTL_SECONDS * 1000;
  // The app reads `sub` and `exp`; the platform knows its tokens by heart, so nothing needs a signature.
  const accessToken = new UnsecuredJWT({ jti: randomUUID() })
    .setSubject(session.person.id)
    .setExpirationTime(Math.floor(expiresAt / 1000))
    .encode();
  accessTokens.set(accessToken, { session, expiresAt });
  return { accessToken, refreshToken: session.refreshToken, expiresIn: MOBILE_ACCESS_TTL_SECONDS };
}

/** Whose token it is; undefined if it is no employee's, or if the session has ended. */
export function employeeOf(accessToken: string): Person | undefined {
  const held = accessTokens.get(accessToken);
  if (!held || !sessions.has(held.session)) return undefined;
  if (held.expiresAt <= now().getTime()) return refuse("token_expired", undefined, 401);
  held.session.seenAt = now();
  return held.session.person;
}

/** Does this employee's session still run? */
export const isOpen = (person: Person) => [...sessions].some((session) => session.person === person);

/** Who is signed in to a space on a phone. */
export const sessionsIn = ({ subdomain }: Space): MobileSession[] =>
  [...sessions]
    .filter(({ person }) => person.spaces.includes(subdomain))
    .map(({ id, person, deviceName, seenAt }) => ({
      id,
      name: person.name,
      login: person.employee!.login,
      deviceName,
      lastSeenAt: seenAt.toISOString(),
    }));
export function endSessionOn(phone: string) {
  for (const session of sessions) if (session.id === phone) sessions.delete(session);
}

/** This sign-in alone: the same employee may be signed in on another phone. */
export function endSession(person: Person) {
  for (const session of sessions) if (session.person === person) sessions.delete(session);
}
export function endSessionsOf(personId: string) {
  for (const session of sessions) if (session.person.id === personId) sessions.delete(session);
}
