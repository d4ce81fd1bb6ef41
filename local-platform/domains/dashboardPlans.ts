// What each dashboard counts. Few domains keep a year of figures here, so a day's follow from its date.
import type { DashboardApp } from "../../src/contract/accueil";

export type Measure = { label: string; perDay: number; isMoney?: true; isBad?: true }; // isBad: less of it is better
export type Plan = { measures: [Measure, ...Measure[]]; share: string; among: string[] }; // share: how the first one spreads

const money = (label: string, perDay: number): Measure => ({ label, perDay, isMoney: true });
const count = (label: string, perDay: number): Measure => ({ label, perDay });
const bad = (label: string, perDay: number): Measure => ({ label, perDay, isBad: true });
const MEDICINES = ["Paracétamol 500 mg", "Amoxicilline 250 mg", "Sérum physiologique", "Vitamine C", "Gants"];
const PEOPLE = ["Espérance Bahati", "Fiston Mwamba", "Chantal Ilunga", "Kevin Ngoy"];

export const PLANS: Record<DashboardApp, Plan> = {
  ensemble: {
    measures: [
      money("Chiffre d'affaires", 612),
      { ...money("Dépenses", 344), isBad: true },
      count("Ventes", 41),
      bad("Retours", 0.6),
    ],
    share: "Par activité",
    among: ["Comptoir", "Factures", "Boutique en ligne"],
  },
  facturation: {
    measures: [money("Facturé", 268), money("Encaissé", 231), count("Factures", 3.4), bad("Avoirs", 0.2)],
    share: "Meilleurs clients",
    among: ["Clinique Bahati", "Dépôt Mukendi", "Ets Kalala", "Pharmacie Ngoy"],
  },
  ventes: {
    measures: [money("Commandes", 190), count("Devis envoyés", 2.2), count("Devis acceptés", 1.3)],
    share: "Par vendeur",
    among: PEOPLE,
  },
  crm: {
    measures: [money("Affaires gagnées", 96), count("Nouvelles pistes", 1.1), bad("Affaires perdues", 0.3)],
    share: "Par étape",
    among: ["Nouveau", "Qualifié", "Proposition", "Gagné"],
  },
  "point-de-vente": {
    measures: [money("Ventes", 402), count("Tickets", 37), bad("Remboursements", 0.4)],
    share: "Articles les plus vendus",
    among: MEDICINES,
  },
  achats: {
    measures: [money("Achats", 281), count("Commandes", 0.8), bad("Réceptions en retard", 0.1)],
    share: "Par fournisseur",
    among: ["Dépôt Mukendi", "Ets Lukusa", "Clinique Mbuyi"],
  },
  stock: {
    measures: [count("Sorties", 88), count("Entrées", 93), bad("Rebuts", 0.7)],
    share: "Articles les plus sortis",
    among: MEDICINES,
  },
  fabrication: {
    measures: [count("Ordres terminés", 1.6), count("Articles fabriqués", 44), bad("Pertes", 0.5)],
    share: "Par article",
    among: ["Gel hydroalcoolique", "Sirop", "Pommade"],
  },
  projets: {
    measures: [count("Tâches terminées", 2.3), count("Tâches créées", 2.6)],
    share: "Par projet",
    among: ["Nouveau comptoir", "Inventaire annuel", "Site web"],
  },
  employes: { measures: [count("Heures travaillées", 46), bad("Absences", 0.3)], share: "Par personne", among: PEOPLE },
  depenses: {
    measures: [money("Dépenses", 23), count("Notes de frais", 0.5)],
    share: "Par nature",
    among: ["Transport", "Carburant", "Repas"],
  },
  conges: { measures: [count("Jours pris", 0.6), count("Demandes", 0.2)], share: "Par personne", among: PEOPLE },
  recrutement: {
    measures: [count("Candidatures", 0.9), count("Entretiens", 0.3)],
    share: "Par poste",
    among: ["Pharmacien", "Livreur", "Caissier"],
  },
  "feuilles-de-temps": { measures: [count("Heures", 31)], share: "Par personne", among: PEOPLE },
};
