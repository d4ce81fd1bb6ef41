import { type ApiOptions, api } from "@/core/api";
import { decodeJwt, onSignOut, type Session, sessions } from "@/core/auth";
import type { Locale } from "@/messages";
import { deviceToken, knownDeviceTokens } from "./deviceToken";
import { pushState } from "./pushState";

let running: AbortController | undefined;
let leaving: Session | null = null; // signing out: nothing more is registered for it

export const cancelRegistration = (): void => running?.abort();

/** Tells the platform where to reach the person who is signed in, unless it knows already. A newer call ends the one under way. */
export async function register(principalKey: string, locale: Locale): Promise<void> {
  cancelRegistration();
  const { signal } = (running = new AbortController());
  const { token, simulated } = await deviceToken(locale);
  const registeredFor = [principalKey, locale, token].join("|");
  const isLeaving = leaving !== null && leaving === sessions.current();
  if (signal.aborted || isLeaving || registeredFor === pushState.get().registeredFor) return;
  try {
    await api("/push/devices", { body: { token, platform: "android", locale }, signal });
  } catch (failure) {
    if (signal.aborted) return;
    throw failure;
  }
  if (!signal.aborted) pushState.set({ token, simulated, registeredFor });
}

async function unregister(options?: ApiOptions): Promise<void> {
  const removals = [...(await knownDeviceTokens())].map((token) =>
    api(`/push/devices/${encodeURIComponent(token)}`, { method: "DELETE", ...options }),
  );
  await Promise.allSettled(removals);
}

// A registration that arrived after its removal would send the former person's messages to whoever holds the phone next.
onSignOut("before", async () => {
  leaving = sessions.current();
  cancelRegistration();
  await unregister();
});

onSignOut("after", async ({ reason, accessToken }) => {
  if (reason !== "server" || !accessToken) return;
  const expiry = decodeJwt(accessToken)?.exp;
  if (typeof expiry === "number" && expiry * 1000 <= Date.now()) return;
  await unregister({ auth: false, headers: { Authorization: `Bearer ${accessToken}` } });
});

onSignOut("after", () => pushState.set({ registeredFor: null, pending: null }));
