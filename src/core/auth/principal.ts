import type { Principal } from "@/contract/mobile";
import { localStore } from "@/core/localStore";

// One person is remembered for the phone, so that the app opens without a network.
const KEY = "tembra.principal";
type Cached = { key: string; principal: Principal };

export const savePrincipal = (key: string, principal: Principal): Promise<void> =>
  localStore.setJSON(KEY, { key, principal } satisfies Cached);

export async function loadPrincipal(key: string): Promise<Principal | null> {
  const cached = await localStore.getJSON<Cached>(KEY);
  return cached?.key === key ? cached.principal : null;
}

/** Only if it is this key's: the next person may be signed in already. */
export async function clearPrincipal(key: string): Promise<void> {
  if (await loadPrincipal(key)) await localStore.remove(KEY);
}
