// What was planned, said and filed before today.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { ACTIVITY_TYPES, type Activity, activities, attachments, messages, usersOf } from "../chatter";
import { now } from "../clock";
import type { Domain } from "../domain";
import { pdf } from "../pdf";
import { contacts } from "./contacts";

const HOUR = 3_600_000; // milliseconds
const SUMMARIES = [
  "Relancer pour la facture",
  "Confirmer la livraison",
  "Proposer le nouveau tarif",
  "Mettre à jour la fiche",
  "",
];
const NOTES = [
  "A demandé un délai jusqu'à la fin du mois.",
  "Préfère être appelé après 15 h.",
  "Livraison reçue complète, carton 3 un peu abîmé.",
  "Paiement promis par Mobile Money.",
  "Nouveau gérant depuis lundi : demander Chantal.",
];
/** The contact with a chatter worth looking at. */
const BUSY = { kind: "partner", recordId: 3 };

export const chatterDomain: Domain = {
  lookups: { user: { rows: usersOf, option: ({ name }: { name: string }) => ({ label: name }) } },
  sample(space, { times, pick, int, day, chance }) {
    const [manager, cashier] = space.employees;
    const hoursAgo = (hours: number) => new Date(now().getTime() - hours * HOUR).toISOString();
    const say = (hours: number, more: Partial<Parameters<ReturnType<typeof messages>["add"]>[0]>) =>
      messages(space).add({ ...BUSY, date: hoursAgo(hours), author: manager!.name, body: "", ...more });

    times(43, (index) => say(1000 - index * 20, { body: pick(NOTES), ...(chance(0.7) && { isNote: true }) }));
    const photo = readFileSync(join(__dirname, "../../assets/icon.png"));
    const files = [
      { name: "Contrat de fourniture.pdf", type: "application/pdf", bytes: pdf("Contrat de fourniture") },
      { name: "Enseigne du magasin.png", type: "image/png", bytes: photo },
    ].map((file) => attachments(space).add({ ...BUSY, ...file }).id);
    say(50, { body: "Contrat signé, et une photo de l'enseigne pour le livreur.", fileIds: files });
    say(26, {
      author: undefined,
      tracking: [
        { field: "Ville", from: null, to: "Goma" },
        { field: "Téléphone", from: "+243 81 000 0000", to: "+243 99 123 4567" },
      ],
    });
    say(3, { author: cashier!.name, isNote: true, body: NOTES[1] });

    const plan = (recordId: number, deadline: string, more: Partial<Activity> = {}) =>
      activities(space).add({
        kind: "partner",
        recordId,
        typeId: pick(ACTIVITY_TYPES).id,
        deadline,
        summary: pick(SUMMARIES),
        note: chance(0.3) ? pick(NOTES) : "",
        login: manager!.login,
        ...more,
      });
    plan(BUSY.recordId, day(-2, -2), { typeId: 2, summary: SUMMARIES[0] });
    plan(BUSY.recordId, day(0, 0), { typeId: 1, summary: SUMMARIES[1] });
    plan(BUSY.recordId, day(5, 5), { typeId: 3, summary: "" });
    const last = contacts(space).all().length;
    times(92, (index) => plan(int(4, last), day(-6, 30), index % 8 ? {} : { kind: "invoice" }));
    times(12, () => plan(int(4, last), day(-6, 30), { login: cashier!.login }));
  },
};
