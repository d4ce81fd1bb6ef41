import { isPrincipal, type Principal } from "@/contract/mobile";
import { api, configureApi } from "@/core/api";
import { notFromPlatform } from "@/core/apiError";
import { phoneClock } from "@/core/async";
import { secureStorage } from "@/core/device/secure";
import { observable } from "@/core/observable";
import type { Locale } from "@/messages";
import { accountSessions } from "./accountSession";
import { decodeJwt } from "./jwt";
import { clearPrincipal, loadPrincipal, savePrincipal } from "./principal";
import { createSessions, type KindOfSession, type Session, type SessionKind, type Tokens } from "./session";
import { effacerMessageConnexion } from "./signInMessage";
import { openSpaceSession, type SpaceCredentials, spaceSessions } from "./spaceSession";

/** What screens know of who is signed in. "error": a session is held, but not whose it is. */
export type AuthState = {
  status: "loading" | "signedOut" | "signedIn" | "error";
  principal: Principal | null;
  principalKey: string | null;
  sessionKind: SessionKind | null;
  error: unknown;
};

const NOBODY = { principal: null, principalKey: null, sessionKind: null, error: null };
export const authState = observable<AuthState>({ status: "loading", ...NOBODY });

/** Told at every change of session: the query cache of the former person must go. */
let clearQueries = () => {};

export const sessions = createSessions({
  kinds: [spaceSessions, accountSessions] as unknown as KindOfSession[],
  vault: secureStorage,
  clock: phoneClock,
  subject: (accessToken) => decodeJwt(accessToken)?.sub,
  changed(session) {
    clearQueries();
    if (session) return;
    authState.set({ status: "signedOut", ...NOBODY });
    effacerMessageConnexion();
  },
  clearPrincipal,
});
export const { onSignOut, signOut } = sessions;

function show(session: Session, status: "signedIn" | "error", error: unknown = null): void {
  if (status === "signedIn") effacerMessageConnexion();
  authState.set({
    status,
    principal: session.principal,
    principalKey: session.key,
    sessionKind: session.kind,
    error,
  });
}

async function enter(session: Session, principal: Principal): Promise<void> {
  session.principal = principal;
  await savePrincipal(session.key, principal);
  if (session.alive) show(session, "signedIn");
}

/** Asks the platform who is signed in. A failure reaches the caller; a person already shown stays. */
export async function refreshPrincipal(): Promise<Principal | null> {
  const session = sessions.current();
  if (!session) return null;
  try {
    const principal = await api("/mobile/me");
    if (!isPrincipal(principal)) throw notFromPlatform();
    if (session.alive) await enter(session, principal);
    return principal;
  } catch (failure) {
    if (session.alive && !session.principal) show(session, "error", failure);
    throw failure;
  }
}

/** A sign-in of either kind that succeeded; without a principal the platform is asked. */
export async function startSession<T extends Tokens>(
  kind: KindOfSession<T>,
  tokens: T,
  principal?: Principal,
): Promise<Session> {
  const session = await sessions.start(kind, tokens, principal);
  if (!session.alive) return session;
  if (principal) await enter(session, principal);
  else await refreshPrincipal().catch(() => undefined); // shown as the state "error"
  return session;
}

export async function signInSpace(credentials: SpaceCredentials, locale: Locale): Promise<Principal> {
  const { session, principal } = await openSpaceSession({ ...credentials, locale });
  await startSession(spaceSessions, session, principal);
  return principal;
}

/** At the start of the app. Whoever is remembered is signed in before any answer comes. */
export async function startAuth(clearAllQueries: () => void): Promise<void> {
  clearQueries = clearAllQueries;
  configureApi(sessions.token, sessions.unauthorised);
  const session = await sessions.restore();
  if (!session) return authState.set({ status: "signedOut" });
  const known = await loadPrincipal(session.key);
  if (!session.alive) return;
  if (known) {
    session.principal = known;
    show(session, "signedIn");
  }
  await refreshPrincipal().catch(() => undefined);
}
