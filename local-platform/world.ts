// The sample world: its people and spaces. Each domain fills in its own records.
import { CARTE_MV_DU_COMPTE_MASQUEE } from "../src/contract/card";
import type { AppRights } from "../src/contract/fields";
import type { SpaceCard } from "../src/contract/spaces";
import { now } from "./clock";
import { customers, fillConsole } from "./consoleSamples";
import type { Domain } from "./domain";
import { forgetFiles } from "./files";
import { forgetKeys } from "./idempotency";
import { forgetDevices } from "./notifications";
import { type Employee, EVERY_RIGHT, type Person, people, platform, type Space } from "./people";
import { fillPlatform } from "./platformSamples";
import { forgetSignIns } from "./provider";
import { sampleFor } from "./sample";
import { forgetSessions } from "./sessions";
import { uuidOf } from "./uuids";

const AT_THE_TILL: Partial<AppRights> = { create: true, pay: true, offlinePay: true };
const EMPLOYEES: Employee[] = [
  { login: "gerant", name: "Espérance Bahati", rights: EVERY_RIGHT, isManager: true },
  { login: "caissier", name: "Fiston Mwamba", rights: AT_THE_TILL },
  { login: "comptable", name: "Honorine Tshibangu", rights: EVERY_RIGHT, refusedAs: "two_factor_required" },
  { login: "ancien", name: "Innocent Lukusa", rights: {}, refusedAs: "account_not_allowed" },
];

const EVERY_APP = [
  "point-de-vente",
  "facturation",
  "ventes",
  "crm",
  "stock",
  "achats",
  "fabrication",
  "employes",
  "paie",
  "depenses",
  "recrutement",
  "projets",
  "comptabilite",
  "site-web",
  "boutique",
];
type GivenSpace = Pick<Space, "subdomain" | "companyName" | "currency" | "apps" | "solution" | "card">;
export const NO_CARD: SpaceCard = {
  mvCardPresent: false,
  mvCardMasked: null,
  mvCardAction: null,
  mvCardStatus: null,
  mvCardSource: null,
};
const cardOf = (mvCardMasked: string): SpaceCard => ({
  ...NO_CARD,
  mvCardPresent: true,
  mvCardMasked,
  mvCardStatus: "verifiee",
  mvCardSource: "carte",
});
const SPACES: GivenSpace[] = [
  {
    subdomain: "pharmacie-du-lac",
    companyName: "Pharmacie du Lac",
    solution: "pharmacie",
    currency: "USD",
    apps: EVERY_APP,
    card: cardOf("MV-•••••-7K2QD"),
  },
  {
    subdomain: "boulangerie-du-fleuve",
    companyName: "Boulangerie du Fleuve",
    solution: "commerce",
    currency: "CDF",
    apps: ["point-de-vente", "stock"],
    card: { ...cardOf("MV-•••••-4HT9X"), mvCardAction: "renouveler", mvCardStatus: "a_renouveler" },
  },
];
const IN_PREPARATION: GivenSpace = {
  subdomain: "atelier-kasai",
  companyName: "Atelier Kasaï",
  solution: "atelier",
  currency: "USD",
  apps: [],
  card: cardOf(CARTE_MV_DU_COMPTE_MASQUEE),
};
const HOUR = 3_600_000;
const DAY = 24 * HOUR;

const ACCOUNTS: Person[] = [
  {
    id: "proprietaire",
    name: "Joséphine Mukendi",
    roles: [],
    spaces: ["pharmacie-du-lac", "boulangerie-du-fleuve", "atelier-kasai"],
  },
  { id: "support", name: "Olivier Ngoy", roles: ["tembra_support"], spaces: [] },
  { id: "admin", name: "Lydie Kabongo", roles: ["tembra_admin"], spaces: [] },
];

/** Everything as at the first start; whoever was signed in no longer is. */
export function makeWorld(domains: Domain[]) {
  for (const forget of [forgetSessions, forgetSignIns, forgetKeys, forgetFiles, forgetDevices]) forget();
  people.accounts = new Map(ACCOUNTS.map((one) => [one.id, one]));
  people.spaces.clear();
  platform.tables.clear();
  for (const given of SPACES) {
    const space = addSpace(given, domains, 0);
    const offered = domains.filter(({ app }) => !app || space.apps.includes(app));
    for (const [index, domain] of offered.entries())
      domain.sample?.(space, sampleFor(`${space.subdomain} ${domain.slug ?? index}`));
  }
  addSpace(IN_PREPARATION, domains, HOUR);
  fillPlatform();
  for (const given of customers) addSpace({ ...given, card: NO_CARD }, [], 0); // nobody works in them here
  fillConsole();
}

/** A space as a customer gets it: without sample data, and ready once it has been prepared. */
export function addSpace(given: GivenSpace, domains: Domain[], preparation: number): Space {
  const space: Space = {
    ...given,
    id: uuidOf("space", people.spaces.size + 1),
    createdAt: (preparation ? now() : new Date(now().getTime() - 200 * DAY)).toISOString(),
    readyAt: now().getTime() + preparation,
    installing: [],
    legal: null,
    cdfRate: 2850,
    employees: EMPLOYEES.map((employee) => ({ ...employee })), // their rights may change, until the next fresh start
    tables: new Map(),
  };
  people.spaces.set(space.subdomain, space);
  for (const domain of domains) domain.setup?.(space);
  return space;
}
