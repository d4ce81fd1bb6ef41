// Customers whose spaces only the platform's team sees, and what happened on them.
import type { SolutionSlug } from "../src/contract/catalogue";
import { getSolution } from "../src/contract/catalogue";
import { now } from "./clock";
import { referentials } from "./consoleAlerts";
import { dossierOf, dossiers, note, runs, start } from "./consoleSpaces";
import { isReady, people, platform, type Space, spaceOf } from "./people";

const HOUR = 3_600_000; // milliseconds
const ago = (hours: number) => new Date(now().getTime() - hours * HOUR).toISOString();

type Customer = [company: string, solution: SolutionSlug, city: string, owner: string, halted?: Space["halted"]];
const CUSTOMERS: Customer[] = [
  ["Garage Lukuga", "atelier", "Kalemie", "Patrick Lukuga", "failed"],
  ["Clinique Bon Berger", "clinique", "Bukavu", "Solange Nabintu", "suspended"],
  ["Hôtel des Volcans", "hotel", "Goma", "Grâce Kahindo"],
  ["Quincaillerie Kalala", "commerce", "Kananga", "Dieudonné Kalala"],
  ["École Les Colibris", "ecole", "Kinshasa", "Marie Ilunga"],
  ["Transport Muhindo", "transport", "Butembo", "Jacques Muhindo"],
  ["Ferme de la Ruzizi", "agriculture", "Uvira", "Béatrice Zihalirwa"],
  ["Chantiers Kabila et Fils", "btp", "Lubumbashi", "Augustin Kabila"],
  ["Cabinet Mbuyi", "services", "Kinshasa", "Nadine Mbuyi"],
  ["Dépôt Mapendo", "grossiste", "Goma", "Amani Mapendo"],
  ["Restaurant Chez Ntemba", "restaurant", "Matadi", "Chantal Ntemba"],
  ["Pharmacie Sainte-Anne", "pharmacie", "Kisangani", "Roger Lisungi"],
  ["Menuiserie Tshuapa", "atelier", "Boende", "Joseph Bokungu"],
  ["Alimentation Kivu", "commerce", "Bukavu", "Furaha Bisimwa"],
  ["Hôtel Lac Vert", "hotel", "Goma", "Emmanuel Bahati"],
  ["École Sainte-Thérèse", "ecole", "Likasi", "Sœur Agnès Mwepu"],
  ["Bus du Katanga", "transport", "Kolwezi", "Serge Kasongo"],
  ["Coopérative Café d'Idjwi", "agriculture", "Bukavu", "Espérance Nyota"],
  ["Bâtir Kasaï", "btp", "Mbuji-Mayi", "Alphonse Tshilumba"],
  ["Studio Lobiko", "services", "Kinshasa", "Merveille Lobiko"],
  ["Grossiste Tanganyika", "grossiste", "Kalemie", "Pascal Kitenge"],
];

const addressOf = (company: string) =>
  company
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .toLowerCase()
    .replace(/œ/g, "oe")
    .replace(/[^a-z]+/g, "-");

export const customers = CUSTOMERS.map(([companyName, solution]) => ({
  companyName,
  subdomain: addressOf(companyName),
  solution,
  currency: "USD",
  apps: [...getSolution(solution)!.apps],
}));

export function fillConsole() {
  for (const [index, [company, , city, name, halted]] of CUSTOMERS.entries()) {
    const space = spaceOf(addressOf(company));
    const owner = { name, email: `${addressOf(name.split(" ")[0]!)}@exemple.cd` };
    const isFailed = halted === "failed";
    space.halted = halted;
    space.createdAt = isFailed ? ago(7) : ago(24 * (12 + index * 9));
    dossiers(platform).change(dossierOf(space), {
      city,
      owner,
      openedAt: isFailed ? null : space.createdAt,
      suspendedAt: halted === "suspended" ? ago(70) : null,
      ...(isFailed && { failedStep: "settings" as const, attempts: 3, lastError: "settings: timeout after 120 s" }),
    });
  }
  for (const space of people.spaces.values()) {
    const dossier = dossierOf(space);
    if (isReady(space) && !dossier.openedAt) dossiers(platform).change(dossier, { openedAt: space.createdAt });
  }

  const garage = addressOf("Garage Lukuga");
  for (const [step, hours] of [
    ["database", 6.9],
    ["apps", 6.7],
  ] as const)
    note(garage, "step_done", { step, createdAt: ago(hours) });
  for (const [count, hours] of [6.5, 6, 5.5].entries())
    note(garage, "attempt_failed", { message: `settings: timeout (${count + 1}/3)`, createdAt: ago(hours) });
  note(garage, "failed", { step: "settings", createdAt: ago(5.5) });
  const actor = people.accounts.get("admin")!;
  note(addressOf("Clinique Bon Berger"), "suspended", { actor: actor.name, createdAt: ago(70) });
  note(addressOf("Dépôt Mapendo"), "modules_upgraded", { actor: actor.name, others: 3, createdAt: ago(30) });
  note(null, "app_disabled", { message: "boutique", actor: actor.name, createdAt: ago(49) });
  note("pharmacie-du-lac", "apps_installed", { message: "recrutement", actor: actor.name, createdAt: ago(300) });
  note("pharmacie-du-lac", "mv_card_replaced", { message: "compte→numero", createdAt: ago(200) });

  const upgrade = start(spaceOf(addressOf("Hôtel Lac Vert")), "modules_upgrade", [], actor);
  runs(platform).change(upgrade, { endsAt: now().getTime() + HOUR });
  referentials(platform).add({ entry: "app", slug: "boutique", enabled: true, endsAt: now().getTime() + HOUR });
}
