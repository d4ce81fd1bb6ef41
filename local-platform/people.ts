// Who there is: spaces, their employees, and the accounts of the sign-in provider.
import type { AppSlug } from "../src/contract/catalogue";
import type { AppRights } from "../src/contract/fields";
import type { SpaceStatus } from "../src/contract/mobile";
import type { Space as OwnedSpace, SpaceCard } from "../src/contract/spaces";
import { now } from "./clock";
import { refuse } from "./refusals";
import type { Store } from "./store";

/** The password of every employee. */
export const PASSWORD = "demo-tembra";

export type Employee = {
  login: string;
  name: string;
  rights: Partial<AppRights>;
  isManager?: boolean;
  refusedAs?: "two_factor_required" | "account_not_allowed"; // although the password is right
};
export type Space = Store & {
  id: string;
  subdomain: string;
  companyName: string;
  solution: string | null;
  createdAt: string;
  startedAt?: string; // of the last preparation, when it isn't the first
  readyAt: number; // being prepared until then; no timer, so that a test can move the clock
  halted?: "failed" | "suspended";
  installing: { slug: AppSlug; readyAt: number }[];
  card: SpaceCard;
  legal: OwnedSpace["legal"];
  currency: string;
  cdfRate: number;
  apps: string[];
  employees: Employee[];
};
/** Who sends a request. With `employee`: that employee of one space; without: an account. */
export type Person = { id: string; name: string; roles: string[]; spaces: string[]; employee?: Employee };

export const EVERY_RIGHT: AppRights = {
  create: true,
  write: true,
  post: true,
  pay: true,
  offlinePay: true,
  accounting: true,
};

export const people = { spaces: new Map<string, Space>(), accounts: new Map<string, Person>() };
/** The tables of the platform itself: requests, incidents. */
export const platform: Store = { tables: new Map() };

export const statusOf = ({ halted, readyAt }: Space): SpaceStatus =>
  halted ?? (now().getTime() >= readyAt ? "active" : "provisioning");
export const isReady = (space: Space) => statusOf(space) === "active";
export const isTeam = ({ roles }: Person) => roles.includes("tembra_support") || roles.includes("tembra_admin");

export const spaceOf = (subdomain: string): Space =>
  people.spaces.get(subdomain) ?? refuse("space_not_found", undefined, 404);

/** As whom a person works in a space. An account acts in its own spaces with every right, as their manager. */
export function employeeIn(space: Space, person: Person): Employee {
  if (!person.spaces.includes(space.subdomain))
    refuse(isTeam(person) ? "erp_forbidden" : "space_not_owner", undefined, 403);
  return person.employee ?? { login: person.id, name: person.name, rights: EVERY_RIGHT, isManager: true };
}
