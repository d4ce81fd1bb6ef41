import {
  type DiscoveryDocument,
  fetchDiscoveryAsync,
  refreshAsync,
  revokeAsync,
  TokenError,
  type TokenResponse,
  TokenTypeHint,
} from "expo-auth-session";
import { type AuthSessionOpenOptions, openAuthSessionAsync } from "expo-web-browser";
import { ApiError, reasonOf } from "@/core/apiError";
import { phoneClock, shared, within } from "@/core/async";
import { config } from "@/core/config";
import { secureStorage } from "@/core/device/secure";
import { decodeJwt } from "./jwt";
import { redirectionOidc } from "./returnAddress";
import type { KindOfSession, Tokens } from "./session";
import { bornerDelai } from "./timeLimit";

/** The sign-in of an account holder at the provider of business accounts. */
export type AccountSession = Tokens & { idToken: string | null };

/** How every page of the app's own browser looks. The colour is the theme's `primary`, which this layer doesn't know. */
export const BROWSER = {
  toolbarColor: "#13519D",
  showTitle: true,
  enableDefaultShareMenuItem: false,
} satisfies AuthSessionOpenOptions;

/** The provider's addresses and tokens are asked for without a limit of their own, and a weak network may never answer. */
export const DELAI_ECHANGE_CONNEXION_MS = 30_000;
const REVOKE_LIMIT_MS = 8000;
const DEFAULT_LIFETIME_S = 300;

let provider: DiscoveryDocument | undefined;

async function readProvider(): Promise<DiscoveryDocument> {
  const found = await fetchDiscoveryAsync(config.oidcIssuer);
  if (!found.authorizationEndpoint || !found.tokenEndpoint) throw new Error("The provider gave no addresses"); // an error page may be JSON too
  provider = found; // also when it comes too late for whoever asked
  return found;
}
const awaitProvider = shared(() => bornerDelai(readProvider(), DELAI_ECHANGE_CONNEXION_MS));

/** The provider's addresses, read once for the run of the app. */
export const getDiscovery = async (): Promise<DiscoveryDocument> => provider ?? awaitProvider();

export function accountSessionOf(answer: TokenResponse, previous?: AccountSession): AccountSession {
  if (!answer.accessToken) throw new Error("The provider gave no token"); // an error page may be JSON too
  return {
    accessToken: answer.accessToken,
    refreshToken: answer.refreshToken ?? previous?.refreshToken ?? null,
    idToken: answer.idToken ?? previous?.idToken ?? null,
    expiresAt: Date.now() + (answer.expiresIn ?? DEFAULT_LIFETIME_S) * 1000,
  };
}

/** Null when the provider refuses the refresh token; any other failure is thrown, and the session stays as it is. */
export async function refresh(session: AccountSession): Promise<AccountSession | null> {
  const { refreshToken } = session;
  if (!refreshToken) return null;
  const renewal = async () => refreshAsync({ clientId: config.oidcClientId, refreshToken }, await getDiscovery());
  try {
    return accountSessionOf(await bornerDelai(renewal(), DELAI_ECHANGE_CONNEXION_MS), session);
  } catch (failure) {
    if (failure instanceof TokenError && failure.code === "invalid_grant") return null;
    throw new ApiError(0, "network", reasonOf(failure));
  }
}

/** Withdraws the refresh token, then shows the provider's end page, which also signs the browser out. */
async function endAtProvider({ refreshToken, idToken }: AccountSession): Promise<void> {
  const clientId = config.oidcClientId;
  const addresses = await getDiscovery();
  const { revocationEndpoint, endSessionEndpoint } = addresses;
  if (refreshToken && revocationEndpoint) {
    const request = { clientId, token: refreshToken, tokenTypeHint: TokenTypeHint.RefreshToken };
    await within(phoneClock, REVOKE_LIMIT_MS, revokeAsync(request, addresses));
  }
  if (!idToken || !endSessionEndpoint) return;
  const back = redirectionOidc("connexion");
  const query = { client_id: clientId, id_token_hint: idToken, post_logout_redirect_uri: back };
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  await openAuthSessionAsync(`${endSessionEndpoint}?${pairs.join("&")}`, back, BROWSER);
}

let lastEnd: Promise<unknown> = Promise.resolve();

/** The browser shows one page of the provider at a time: a sign-in right after a sign-out would get the end page. */
export const providerIsFree = () => within(phoneClock, DELAI_ECHANGE_CONNEXION_MS, lastEnd);

/** Set by a sign-out: without a network the browser may have stayed signed in, and would let anybody in. */
export const ASK_PASSWORD_KEY = "tembra.connexion.mot-de-passe";

export const accountSessions: KindOfSession<AccountSession> = {
  kind: "account",
  storeKey: "tembra.session",
  fallbackKey: ({ idToken }) => (idToken && decodeJwt(idToken)?.sub) || "account",
  renew: refresh,
  async revoke(session) {
    await secureStorage.set(ASK_PASSWORD_KEY, "1").catch(() => undefined);
    await (lastEnd = endAtProvider(session).catch(() => undefined)); // the phone has forgotten the session already
  },
};
