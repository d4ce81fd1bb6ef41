import { AuthRequest, type DiscoveryDocument, exchangeCodeAsync, Prompt } from "expo-auth-session";
import { maybeCompleteAuthSession } from "expo-web-browser";
import { config } from "@/core/config";
import { secureStorage } from "@/core/device/secure";
import type { Locale } from "@/messages";
import {
  type AccountSession,
  ASK_PASSWORD_KEY,
  accountSessionOf,
  accountSessions,
  BROWSER,
  DELAI_ECHANGE_CONNEXION_MS,
  getDiscovery,
  providerIsFree,
} from "./accountSession";
import { startSession } from "./auth";
import { OrchestrationConnexion } from "./OrchestrationConnexion";
import { redirectionOidc } from "./returnAddress";
import {
  type DemandeConnexion,
  type IssueConnexion,
  issueDuVerdict,
  lireDemandeConnexion,
  parametresRetourConnexion,
  type RetourConnexion,
  verifierRetourConnexion,
} from "./signInReturn";
import { bornerDelai } from "./timeLimit";

const KEY = "tembra.connexion.demande";
const SCOPES = ["openid", "profile", "email", "offline_access"];

type Attempt = { register?: boolean; locale: Locale; estConnecte(): boolean };

const orchestration = new OrchestrationConnexion({ traiter: complete });

/** One sign-in in the browser, from its opening to its outcome. Fails when it can't be prepared. */
export function connecter({ register, locale, estConnecte }: Attempt): Promise<IssueConnexion> {
  let request: AuthRequest;
  let addresses: DiscoveryDocument;
  return orchestration.tenter({
    async preparer() {
      const redirectUri = redirectionOidc("connexion");
      await providerIsFree();
      const found = await getDiscovery();
      addresses = register ? withRegistrationPage(found) : found;
      const asksPassword = !register && !!(await secureStorage.get(ASK_PASSWORD_KEY).catch(() => null));
      request = new AuthRequest({
        clientId: config.oidcClientId,
        redirectUri,
        scopes: SCOPES,
        usePKCE: true,
        ...(asksPassword && { prompt: Prompt.Login }),
        extraParams: { ui_locales: locale },
      });
      await request.makeAuthUrlAsync(addresses); // draws the state and the code verifier
      const { state, codeVerifier = "" } = request;
      const demande: DemandeConnexion = { v: 1, state, codeVerifier, redirectUri, creeA: Date.now() };
      await secureStorage.set(KEY, JSON.stringify(demande));
      return state;
    },
    async ouvrir() {
      const result = await request.promptAsync(addresses, BROWSER);
      return { type: result.type, url: "url" in result ? result.url : null };
    },
    estConnecte,
  });
}

/** An answer that came as a link. Never fails; the same answer again gets the same outcome. */
export const achever = (retour: RetourConnexion): Promise<IssueConnexion> => orchestration.achever(retour);

/** Ask before `achever`: an outcome that the attempt's own screen shows must not be shown twice. */
export const issueMontreeParTentative = (retour: RetourConnexion): boolean =>
  orchestration.issueMontreeParTentative(retour);

/**
 * To be called when the app loads. In a browser, the provider returns to this app in a window of its own;
 * true there: the answer went to the window that asked, which closes this one.
 */
export const completeBrowserSession = (): boolean => maybeCompleteAuthSession().type === "success";

const withRegistrationPage = (found: DiscoveryDocument): DiscoveryDocument => ({
  ...found,
  authorizationEndpoint: found.authorizationEndpoint?.replace(/\/auth$/, "/registrations"),
});

async function complete(retour: RetourConnexion): Promise<IssueConnexion> {
  const demande = lireDemandeConnexion(await secureStorage.get(KEY).catch(() => null));
  const verdict = verifierRetourConnexion(demande, parametresRetourConnexion(retour));
  if (verdict.k !== "echanger") {
    if (verdict.effacer && demande) await forgetRequest(demande);
    return issueDuVerdict(verdict);
  }
  const tokens = await bornerDelai(exchange(verdict), DELAI_ECHANGE_CONNEXION_MS).catch(() => null);
  await forgetRequest(verdict.demande);
  if (!tokens) return { k: "echec" };
  const session = await startSession(accountSessions, tokens);
  if (session.alive) await secureStorage.remove(ASK_PASSWORD_KEY).catch(() => undefined);
  return { k: session.alive ? "connecte" : "echec" };
}

async function exchange({ code, demande }: { code: string; demande: DemandeConnexion }): Promise<AccountSession> {
  const { redirectUri, codeVerifier } = demande;
  const request = { clientId: config.oidcClientId, code, redirectUri, extraParams: { code_verifier: codeVerifier } };
  return accountSessionOf(await exchangeCodeAsync(request, await getDiscovery()));
}

/** Unless a newer attempt has replaced it. */
async function forgetRequest({ state }: DemandeConnexion): Promise<void> {
  const stored = lireDemandeConnexion(await secureStorage.get(KEY).catch(() => null));
  if (!stored || stored.state === state) await secureStorage.remove(KEY).catch(() => undefined);
}
