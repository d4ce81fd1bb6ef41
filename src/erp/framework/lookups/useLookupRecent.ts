import { useEffect } from "react";
import type { LookupOption } from "@/contract/fields";
import type { LookupScope } from "@/contract/lookup";
import { serial } from "@/core/async";
import { authState, onSignOut } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { observable } from "@/core/observable";

const MOST = 5;

type Picks = Record<string, LookupOption[]>; // by scope
/** One person's picks. `reading`: whose are being read from the phone. */
type Recent = { owner: string | null; reading: string | null; picks: Picks };

const NOTHING: Recent = { owner: null, reading: null, picks: {} };
const NONE: LookupOption[] = [];
const recent = observable<Recent>(NOTHING);
const inTurn = serial(); // a late write must not bring back what a sign-out removed

const storeKeyOf = (person: string) => `tembra.lookup.recent.${person}`;
const scopeKeyOf = (space: string, { kind, filter = "", parent = 0 }: LookupScope) =>
  [space, kind, filter, parent].join("|");

async function load(person: string): Promise<void> {
  const { owner, reading } = recent.get();
  if (person === owner || person === reading) return;
  recent.set({ reading: person });
  const kept = await inTurn(() => localStore.getJSON<unknown>(storeKeyOf(person)));
  if (recent.get().reading !== person) return; // somebody else signed in meanwhile
  const isRecord = typeof kept === "object" && kept !== null && !Array.isArray(kept);
  recent.set({ owner: person, reading: null, picks: isRecord ? (kept as Picks) : {} });
}

function remember(person: string | null, scope: string, option: LookupOption): void {
  const { owner, picks } = recent.get();
  if (person === null || person !== owner) return;
  const others = (picks[scope] ?? []).filter(({ id }) => id !== option.id);
  const next = { ...picks, [scope]: [option, ...others].slice(0, MOST) };
  recent.set({ picks: next });
  void inTurn(() => localStore.setJSON(storeKeyOf(person), next));
}

onSignOut("after", ({ principalKey }) => {
  recent.set(NOTHING);
  if (principalKey !== null) return inTurn(() => localStore.remove(storeKeyOf(principalKey)));
});

/** What the person last chose in a scope, newest first. */
export function useLookupRecent(space: string, scope: LookupScope) {
  const person = authState.useValue(({ principalKey }) => principalKey);
  const key = scopeKeyOf(space, scope);
  useEffect(() => {
    if (person !== null) void load(person);
  }, [person]);
  const items = recent.useValue(({ owner, picks }) => (person !== null && owner === person && picks[key]) || NONE);
  return { items, remember: (option: LookupOption) => remember(person, key, option) };
}
