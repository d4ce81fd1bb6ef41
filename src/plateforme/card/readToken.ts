import { normaliserCarteMv } from "@/contract/card";
import type { PlatformCatalog } from "@/contract/spaces";
import { decodeJwt } from "@/core/auth";

// The rules of the read token: Mirovia's leave to check a card or to read company data, for one screen.

export const MARGE_JETON_LECTURE_MS = 60_000;
export const DUREE_JETON_PAR_DEFAUT_MS = 300_000;

export type ReadToken = { valeur: string; expireA: number };
export const jetonLectureFrais = (token: ReadToken | null, now = Date.now()): token is ReadToken =>
  !!token && token.expireA - MARGE_JETON_LECTURE_MS > now;

const claimsOf = (jwt: string): Record<string, unknown> => (decodeJwt(jwt) as Record<string, unknown> | null) ?? {};
export function expDuJwt(jwt: string): number | null {
  const { exp } = claimsOf(jwt);
  return typeof exp === "number" && Number.isFinite(exp) && exp > 0 ? exp : null;
}
export function subDuJwt(jwt: string): string | null {
  const { sub } = claimsOf(jwt);
  return typeof sub === "string" && sub ? sub : null;
}

type Issued = { expiresIn?: number; jwt: string; now?: number };
export function echeanceJetonLecture({ expiresIn = 0, jwt, now = Date.now() }: Issued): number {
  if (expiresIn > 0) return now + expiresIn * 1000;
  const exp = expDuJwt(jwt);
  return exp ? exp * 1000 : now + DUREE_JETON_PAR_DEFAUT_MS;
}

/** The phone's browser may be signed in to Mirovia as somebody else. */
export function compteDuJetonLecture(jwt: string, accountId: string | null): "meme" | "autre" | "inconnu" {
  const sub = subDuJwt(jwt);
  if (!sub || !accountId) return "inconnu";
  return sub === accountId ? "meme" : "autre";
}

type Hints = { locale: string; loginHint: string | null };
export function parametresDemandeJetonLecture({ locale, loginHint }: Hints): Record<string, string> {
  const hint = loginHint?.trim() ?? "";
  const isAddress = hint.includes("@") && !normaliserCarteMv(hint);
  return { ui_locales: locale, ...(isAddress && { login_hint: hint }) };
}

type Flags = PlatformCatalog["mirovia"];
export const verificationCarteDansApp = (mirovia: Flags, isClientKnown: boolean): boolean =>
  mirovia?.verificationCarteApp === true && isClientKnown;

/** How company data are taken over: in the app, on the website's page in a tab, on the website alone, or not. */
export function parcoursRepriseApp(mirovia: Flags, isClientKnown: boolean): "natif" | "onglet" | "site" | null {
  if (mirovia?.lectureMobileNative === true && isClientKnown) return "natif";
  if (mirovia?.lectureMobile === true) return "onglet";
  return mirovia?.raccordement === true ? "site" : null;
}

type Sending = {
  jetonFrais: boolean;
  clientLectureConnu: boolean;
  verificationCarteApp: boolean;
  carteSaisie: boolean;
  lectureNativeAvecLegal: boolean;
  forcerConnexion: boolean;
};
/** Does a request need a token, and is there one? */
export function jetonPourEnvoi(sending: Sending): "memoire" | "rien" | "demander" {
  const { jetonFrais, clientLectureConnu, forcerConnexion, lectureNativeAvecLegal } = sending;
  if (jetonFrais && !forcerConnexion) return "memoire";
  if (!clientLectureConnu) return "rien";
  const isNeeded = lectureNativeAvecLegal || (sending.verificationCarteApp && sending.carteSaisie);
  return forcerConnexion || isNeeded ? "demander" : "rien";
}

export type NoToken = "ferme" | "annule" | "reseau";
export const suiteSansJetonLecture = (reason: NoToken, isCardChecked: boolean): "envoyer" | "arreter" =>
  reason === "ferme" || !isCardChecked ? "envoyer" : "arreter";

/** What follows an answer that was read with the token. */
export function suiteLectureMobile(
  answer: { statut: string; motif?: string },
  isRenewed: boolean,
): "continuer" | "renouveler" | "oublier" {
  if (answer.statut !== "indisponible") return "continuer";
  if (answer.motif === "jeton_lecture_refuse") return isRenewed ? "oublier" : "renouveler";
  return answer.motif === "compte_different" ? "oublier" : "continuer";
}
