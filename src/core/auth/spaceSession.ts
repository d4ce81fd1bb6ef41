import { modelName, deviceName as phoneName } from "expo-device";
import type { Principal, Renewal, SpaceSignIn } from "@/contract/mobile";
import { api, apiUrl, READ_TIMEOUT_MS } from "@/core/api";
import { ApiError, notFromPlatform } from "@/core/apiError";
import { phoneClock, within } from "@/core/async";
import type { Locale } from "@/messages";
import type { KindOfSession, Tokens } from "./session";

/** An employee's sign-in to one space. */
export type SpaceSession = Tokens & { refreshToken: string; subdomain: string; login: string };
export type SpaceCredentials = { space: string; login: string; password: string };

const REVOKE_LIMIT = 8000;

function tokensOf({ accessToken, refreshToken, expiresIn }: Renewal) {
  if (!accessToken || !refreshToken) throw notFromPlatform(); // kept, it would end the session
  return { accessToken, refreshToken, expiresAt: Date.now() + expiresIn * 1000 };
}

/** Asks the platform for a session. A refusal passes to the caller; nothing is stored here. */
export async function openSpaceSession(
  credentials: SpaceCredentials & { locale: Locale },
): Promise<{ session: SpaceSession; principal: Principal }> {
  const deviceName = (phoneName || modelName || "").slice(0, 80) || undefined;
  const answer = await api<SpaceSignIn>("/mobile/sessions", { body: { ...credentials, deviceName }, auth: false });
  const tokens = tokensOf(answer);
  const { principal } = answer;
  return { session: { ...tokens, subdomain: principal.space.subdomain, login: principal.login }, principal };
}

/** Null when the platform refuses; any other failure is thrown, and the session stays as it is. */
export async function refreshSpaceSession(session: SpaceSession): Promise<SpaceSession | null> {
  const { refreshToken } = session;
  try {
    const body = { refreshToken };
    const answer = await api<Renewal>("/mobile/sessions/refresh", { body, auth: false, timeoutMs: READ_TIMEOUT_MS });
    return { ...session, ...tokensOf(answer) };
  } catch (failure) {
    if (failure instanceof ApiError && [401, 403].includes(failure.status)) return null;
    throw failure;
  }
}

/** Best effort: whatever happens, the phone has forgotten the session. */
export async function revokeSpaceSession(accessToken: string | null): Promise<void> {
  if (!accessToken) return;
  const abort = new AbortController();
  const headers = { Accept: "application/json", Authorization: `Bearer ${accessToken}` };
  const request = fetch(apiUrl("/mobile/sessions/current"), { method: "DELETE", headers, signal: abort.signal });
  await within(phoneClock, REVOKE_LIMIT, request);
  abort.abort();
}

export const spaceSessions: KindOfSession<SpaceSession> = {
  kind: "space_user",
  storeKey: "tembra.spaceSession",
  fallbackKey: ({ subdomain, login }) => `space:${subdomain}:${login}`,
  renew: refreshSpaceSession,
  revoke: (_, accessToken) => revokeSpaceSession(accessToken),
};
