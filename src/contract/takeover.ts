// How company data and cards are read at Mirovia: headers, links and answers.
import type { CompanyField, CompanyLegal } from "./legal";

/** Carries the token of Mirovia's read sign-in, bare. */
export const ENTETE_JETON_LECTURE = "x-tembra-jeton-lecture";
export const CHEMIN_PAGE_LECTURE_APP = "/raccordement/app"; // of the website

// Paths of the app's own links, by which the browser comes back
export const LIEN_APP_JETON_LECTURE = "raccordement/jeton";
export const LIEN_APP_RETOUR_CONSENTEMENT = "raccordement/retour";
export const LIEN_APP_LECTURE = "raccordement/lecture";

export const RESULTATS_LECTURE_APP = ["sans", "refuse", "retour_invalide", "indisponible"] as const;
/** What the website's page sends back: a code for what was confirmed, or why there is none. */
export type WebTakeoverReturn = { code: string } | { resultat: (typeof RESULTATS_LECTURE_APP)[number] };

export type ConsentResult = "accorde" | "refuse" | "retour_invalide";
export const resultatRetourApp = (value: unknown): ConsentResult =>
  value === "accorde" || value === "refuse" ? value : "retour_invalide";

type NeedsConsent = { statut: "a_autoriser"; raison: string; lienAutorisation: string | null };
type Unavailable = { statut: "indisponible"; motif: string; reessayerDans?: number | null };
export type MvReadState = NeedsConsent | Unavailable | { statut: "autorise" };

export type MvFoundValue = {
  champ: CompanyField;
  valeur: string;
  verifie: boolean;
  deduiteDe?: string; // "province"
  sourceNom: string;
  majLe?: string;
  majLePortee?: "section"; // the date is that of the whole record
};
export type MvFoundCompany = {
  espace: string;
  titre: string;
  categorie: string; // "servie": its values are here
  valeurs: MvFoundValue[];
  nonPartages: CompanyField[];
};
export type MvFoundData =
  | NeedsConsent
  | Unavailable
  | {
      statut: "trouvees";
      espaces: MvFoundCompany[];
      lienPartagerAussi: string | null;
      aRenouveler: number;
      lienRenouveler: string | null;
      lienGerer: string | null;
    };

export type TakeoverConfirmation = {
  confirmationId: string;
  legal: CompanyLegal;
  provenance: "mv_confirmee" | "mv_corrigee" | "declaree";
  confirmedAt: string;
};
