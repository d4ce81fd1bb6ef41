import { makeRedirectUri } from "expo-auth-session";
import { openAuthSessionAsync } from "expo-web-browser";
import {
  CHEMIN_PAGE_LECTURE_APP,
  LIEN_APP_LECTURE,
  RESULTATS_LECTURE_APP,
  type TakeoverConfirmation,
  type WebTakeoverReturn,
} from "@/contract/takeover";
import { api } from "@/core/api";
import { BROWSER } from "@/core/auth";
import { config } from "@/core/config";
import { attendreRetour, ecouterLiens, requeteDe, signalerLien } from "@/plateforme/returns/returnLinks";

// The website reads a company's data at Mirovia, has them confirmed, and hands back a code for them.

const CODE = /^[A-Za-z0-9_-]{32,128}$/;

export function retourDeParams(code?: string | null, resultat?: string | null): WebTakeoverReturn | null {
  if (code && CODE.test(code)) return { code };
  const known = RESULTATS_LECTURE_APP.find((one) => one === resultat);
  return known ? { resultat: known } : null;
}
const retourDeRequete = (query: string): WebTakeoverReturn | null => {
  const params = new URLSearchParams(query);
  return retourDeParams(params.get("code"), params.get("resultat"));
};
export const retourDeLien = (link: string): WebTakeoverReturn | null =>
  URL.canParse(link) ? retourDeRequete(requeteDe(link)) : null;

export type PageOutcome = WebTakeoverReturn | "annule" | "illisible";

export async function ouvrirReprise({ changerCompte = false } = {}): Promise<PageOutcome> {
  const back = makeRedirectUri({ scheme: config.scheme, path: LIEN_APP_LECTURE });
  const page = `${config.webUrl.replace(/\/+$/, "")}${CHEMIN_PAGE_LECTURE_APP}${changerCompte ? "?compte=changer" : ""}`;
  const query = await attendreRetour("lecture", async () => {
    const result = await openAuthSessionAsync(page, back, BROWSER);
    return "url" in result ? result.url : null;
  });
  return query === null ? "annule" : (retourDeRequete(query) ?? "illisible");
}

export const signalerRetour = (answer: WebTakeoverReturn): void =>
  signalerLien("lecture", new URLSearchParams(answer).toString());
export const ecouterRetours = (heard: (answer: WebTakeoverReturn) => void): (() => void) =>
  ecouterLiens("lecture", (query) => {
    const answer = retourDeRequete(query);
    if (answer) heard(answer);
  });

export const recupererConfirmation = (code: string): Promise<TakeoverConfirmation> =>
  api("/raccordement/confirmation-app/recuperer", { method: "POST", body: { code } });
