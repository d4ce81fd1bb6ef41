// The sample world: its people and spaces. Each domain fills in its own records.
import type { AppRights } from "../src/contract/fields";
import { now } from "./clock";
import type { Domain } from "./domain";
import { type Employee, type Person, PREPARATION, platform, type Space } from "./people";
import { keys } from "./road";
import { sampleFor } from "./sample";

const everything = { create: true, write: true, post: true, pay: true, offlinePay: true, accounting: true };
const atTheTill: Partial<AppRights> = { create: true, pay: true, offlinePay: true };
const EMPLOYEES: Employee[] = [
  { login: "gerant", name: "Espérance Bahati", rights: () => everything, manager: true },
  { login: "caissier", name: "Fiston Mwamba", rights: () => atTheTill },
];
const ALL_APPS = [
  "point-de-vente",
  "facturation",
  "ventes",
  "crm",
  "stock",
  "achats",
  "fabrication",
  "employes",
  "depenses",
  "recrutement",
  "projets",
  "comptabilite",
];
const SPACES = [
  { subdomain: "pharmacie-du-lac", companyName: "Pharmacie du Lac", currency: "USD", apps: ALL_APPS },
  {
    subdomain: "boulangerie-du-fleuve",
    companyName: "Boulangerie du Fleuve",
    currency: "CDF",
    apps: ["point-de-vente", "stock"],
  },
];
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

let installed: Record<string, Domain> = {};
/** A space as a customer gets it: without sample data, and ready once it has been prepared. */
export function addSpace(
  given: Pick<Space, "subdomain" | "companyName" | "currency" | "apps">,
  preparation = PREPARATION,
) {
  const id = `5face000-0000-4000-8000-${String(platform.spaces.size + 1).padStart(12, "0")}`;
  const space: Space = {
    ...given,
    id,
    readyAt: now().getTime() + preparation,
    cdfRate: 2850,
    employees: EMPLOYEES,
    tables: new Map(),
  };
  platform.spaces.set(space.subdomain, space);
  for (const domain of Object.values(installed)) domain.setup?.(space);
  return space;
}

export function makeWorld(domains: Record<string, Domain>) {
  installed = domains;
  keys.clear();
  Object.assign(platform, {
    tables: new Map(),
    sessions: new Map(),
    spaces: new Map(),
    accounts: new Map(ACCOUNTS.map((one) => [one.id, one])),
  });
  for (const given of SPACES) {
    const space = addSpace(given, 0);
    for (const [name, { app, sample }] of Object.entries(domains))
      if (!app || space.apps.includes(app)) sample?.(space, sampleFor(`${space.subdomain} ${name}`));
  }
  addSpace({ subdomain: "atelier-kasai", companyName: "Atelier Kasaï", currency: "USD", apps: ["stock"] }, 3_600_000);
}
