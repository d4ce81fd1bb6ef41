// What the sample people have asked of the platform, and reported to it.
import type { AppSlug } from "../src/contract/catalogue";
import type { IncidentImpact } from "../src/contract/incidents";
import { now } from "./clock";
import { incidents, report, say } from "./incidents";
import { appRequests, customRequests } from "./owners";
import { people, platform, spaceOf } from "./people";

const HOUR = 3_600_000;
const ago = (hours: number) => new Date(now().getTime() - hours * HOUR).toISOString();

type Told = [hours: number, space: string, title: string, app: AppSlug | null, impact: IncidentImpact, body: string];
const REPORTED: Told[] = [
  [
    3,
    "boulangerie-du-fleuve",
    "La caisse ne s'ouvre plus",
    "point-de-vente",
    "blocking",
    "Depuis 8 h, le bouton « Ouvrir la caisse » tourne sans fin. Deux téléphones, même chose.",
  ],
  [
    26,
    "pharmacie-du-lac",
    "L'imprimante de tickets ne répond plus",
    "point-de-vente",
    "degraded",
    "Les tickets partent, rien ne sort. Nous écrivons les reçus à la main.",
  ],
  [
    75,
    "pharmacie-du-lac",
    "Le taux du franc est celui du mois passé",
    "facturation",
    "minor",
    "Les factures affichent encore l'ancien taux.",
  ],
  [
    400,
    "pharmacie-du-lac",
    "Un article en double dans le stock",
    "stock",
    "minor",
    "Le paracétamol 500 mg est là deux fois, avec deux prix.",
  ],
];

export function fillPlatform() {
  const holder = people.accounts.get("proprietaire")!;
  const support = people.accounts.get("support")!;
  const made = REPORTED.map(([hours, space, title, app, impact, body]) => {
    const incident = report(spaceOf(space), holder, { title, app, impact }, { body });
    const at = ago(hours);
    const entries = incident.entries.map((entry) => ({ ...entry, createdAt: at }));
    return incidents(platform).change(incident, { createdAt: at, lastMessageAt: at, entries });
  });
  const [, printer, rate, double] = made as [unknown, (typeof made)[0], (typeof made)[0], (typeof made)[0]];
  say(printer, {
    by: support,
    body: "Bonjour Joséphine. Éteignez l'imprimante dix secondes, puis reliez-la de nouveau. Est-ce que le témoin reste vert ?",
    status: "waiting_customer",
  });
  say(rate, { by: support, body: "Nous regardons d'où vient ce taux.", status: "in_progress" });
  incidents(platform).change(rate, { isUnread: false });
  say(double, { by: support, body: "L'article en double est archivé.", status: "resolved" });
  incidents(platform).change(double, { isUnread: false, lastMessageAt: ago(390) });

  const request = { message: "", requestedBy: holder.name, handledBy: null, note: "" };
  const wanted = appRequests(platform);
  wanted.add({
    ...request,
    subdomain: "boulangerie-du-fleuve",
    apps: ["achats"],
    status: "pending",
    message: "Nos fournisseurs de farine livrent chaque semaine.",
    createdAt: ago(20),
  });
  wanted.add({
    ...request,
    subdomain: "boulangerie-du-fleuve",
    apps: ["fabrication"],
    status: "rejected",
    note: "Cette activité demande d'abord un stock tenu à jour : parlons-en.",
    handledBy: support.name,
    createdAt: ago(240),
  });
  wanted.add({
    ...request,
    subdomain: "pharmacie-du-lac",
    apps: ["recrutement"],
    status: "installed",
    handledBy: support.name,
    createdAt: ago(900),
  });

  const contact = { company: "", city: "Goma", email: "", phone: "", userId: null, handledBy: null };
  const asked = customRequests(platform);
  asked.add({
    ...contact,
    topic: "adaptation",
    activity: "Quincaillerie",
    message: "Un modèle de facture aux couleurs de l'enseigne, avec le numéro du dépôt sur chaque ligne.",
    name: "Dieudonné Kalala",
    company: "Quincaillerie Kalala",
    phone: "+243 81 234 5678",
    status: "new",
    createdAt: ago(5),
  });
  asked.add({
    ...contact,
    topic: "donnees",
    activity: "Grossiste",
    message: "Reprendre 4 000 articles et leurs prix d'un ancien logiciel, avec les codes-barres.",
    name: "Nadine Mbuyi",
    email: "nadine@exemple.cd",
    status: "in_progress",
    handledBy: support.name,
    createdAt: ago(50),
  });
}
