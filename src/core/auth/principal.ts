import { isPrincipal, type Principal } from "@/contract/mobile";
import { serial } from "@/core/async";
import { localStore } from "@/core/localStore";

// One person is remembered for the phone, so that the app opens without a network.
const KEY = "tembra.principal";
type Cached = { key: string; principal: Principal };

const inTurn = serial(); // a removal must not hit what the next person has just stored

export const savePrincipal = (key: string, principal: Principal): Promise<void> =>
  inTurn(() => localStore.setJSON(KEY, { key, principal } satisfies Cached));

const read = async (key: string): Promise<Cached | null> => {
  const cached = await localStore.getJSON<Cached>(KEY);
  return cached?.key === key ? cached : null;
};

/** Null for what an earlier version took for a person. */
export async function loadPrincipal(key: string): Promise<Principal | null> {
  const principal = (await read(key))?.principal;
  return isPrincipal(principal) ? principal : null;
}

/** Only if it is this key's: the next person may be signed in already. */
export const clearPrincipal = (key: string): Promise<void> =>
  inTurn(async () => {
    if (await read(key)) await localStore.remove(KEY);
  });
