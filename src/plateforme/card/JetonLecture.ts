import { AuthRequest, exchangeCodeAsync, makeRedirectUri, Prompt } from "expo-auth-session";
import { openAuthSessionAsync } from "expo-web-browser";
import {
  type ConsentResult,
  ENTETE_JETON_LECTURE,
  LIEN_APP_RETOUR_CONSENTEMENT,
  type MvFoundData,
  type MvReadState,
  resultatRetourApp,
} from "@/contract/takeover";
import { api } from "@/core/api";
import { BROWSER, getDiscovery, redirectionOidc } from "@/core/auth";
import { DELAI_ECHANGE_CONNEXION_MS } from "@/core/auth/accountSession";
import { lienDeLaDemande } from "@/core/auth/signInReturn";
import { bornerDelai } from "@/core/auth/timeLimit";
import { config } from "@/core/config";
import { type CardGesture, noterGesteCarte, oublierGesteCarte } from "@/plateforme/returns/cardGesture";
import { attendreRetour } from "@/plateforme/returns/returnLinks";
import {
  echeanceJetonLecture,
  jetonLectureFrais,
  type NoToken,
  parametresDemandeJetonLecture,
  type ReadToken,
} from "./readToken";

type Wish = {
  locale: string;
  loginHint: string | null;
  forcerConnexion?: boolean; // as somebody else
  gesteCarte?: CardGesture;
};
export type TokenResult = { ok: true; jeton: string } | { ok: false; raison: NoToken };

/** The read token of one screen. It lives in memory only. */
export class JetonLecture {
  private jeton: ReadToken | null = null;
  private enCours: Promise<TokenResult> | null = null;

  get present(): boolean {
    return this.jeton !== null;
  }

  enMemoire = (): string | null => (jetonLectureFrais(this.jeton) ? this.jeton.valeur : null);

  oublier = (): void => {
    this.jeton = null;
  };

  obtenir(wish: Wish): Promise<TokenResult> {
    const held = this.enMemoire();
    if (held && !wish.forcerConnexion) return Promise.resolve({ ok: true, jeton: held });
    this.enCours ??= this.signIn(wish).finally(() => {
      this.enCours = null;
    });
    return this.enCours;
  }

  private async signIn(wish: Wish): Promise<TokenResult> {
    this.oublier();
    const clientId = config.oidcMvClientId;
    const redirectUri = returnAddress();
    if (!clientId || !redirectUri) return { ok: false, raison: "ferme" };
    await (wish.gesteCarte ? noterGesteCarte(wish.gesteCarte) : oublierGesteCarte());
    try {
      return await this.askMirovia(clientId, redirectUri, wish);
    } catch {
      return { ok: false, raison: "reseau" };
    } finally {
      void oublierGesteCarte();
    }
  }

  private async askMirovia(clientId: string, redirectUri: string, wish: Wish): Promise<TokenResult> {
    const provider = await getDiscovery();
    const request = new AuthRequest({
      clientId,
      redirectUri,
      scopes: ["openid"],
      usePKCE: true,
      ...(wish.forcerConnexion && { prompt: Prompt.Login }),
      extraParams: parametresDemandeJetonLecture(wish),
    });
    const page = await request.makeAuthUrlAsync(provider);
    const query = await attendreRetour(
      "jeton",
      () => openPage(page, redirectUri),
      (answer) => lienDeLaDemande(`${redirectUri}?${answer}`, request.state),
    );
    const code = query && new URLSearchParams(query).get("code");
    if (!code) return { ok: false, raison: "annule" };
    const extraParams = { code_verifier: request.codeVerifier ?? "" };
    const exchange = exchangeCodeAsync({ clientId, code, redirectUri, extraParams }, provider);
    const { accessToken, expiresIn } = await bornerDelai(exchange, DELAI_ECHANGE_CONNEXION_MS);
    this.jeton = { valeur: accessToken, expireA: echeanceJetonLecture({ expiresIn, jwt: accessToken }) };
    return { ok: true, jeton: accessToken };
  }
}

/** Null where the build has none. */
function returnAddress(): string | null {
  try {
    return redirectionOidc("jeton");
  } catch {
    return null;
  }
}

/** With the cookies of the phone's browser, which may be signed in already. */
async function openPage(address: string, back: string): Promise<string | null> {
  const result = await openAuthSessionAsync(address, back, BROWSER);
  return "url" in result ? result.url : null;
}

export const enteteJetonLecture = (token: string) => ({ [ENTETE_JETON_LECTURE]: token });
export const lireEtat = (token: string): Promise<MvReadState> =>
  api("/raccordement/etat", { headers: enteteJetonLecture(token) });
export const lireDonnees = (token: string): Promise<MvFoundData> =>
  api("/raccordement/donnees", { headers: enteteJetonLecture(token) });

/** Mirovia's page on which a person allows their company's data to be read. */
export async function ouvrirConsentement(page: string): Promise<ConsentResult | "annule"> {
  const back = makeRedirectUri({ scheme: config.scheme, path: LIEN_APP_RETOUR_CONSENTEMENT });
  const query = await attendreRetour("retour", () => openPage(page, back));
  return query === null ? "annule" : resultatRetourApp(new URLSearchParams(query).get("resultat"));
}
