import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { Principal } from "@/contract/mobile";
import { signOut, startSession } from "@/core/auth/auth";
import type { KindOfSession } from "@/core/auth/session";
import { localStore } from "@/core/localStore";
import { useLookupRecent } from "./useLookupRecent";

const kindFor = (person: string): KindOfSession => ({
  kind: "space_user",
  storeKey: "tembra.spaceSession",
  fallbackKey: () => person,
  renew: async () => null,
  revoke: async () => {},
});
const tokens = { accessToken: "", refreshToken: null, expiresAt: Number.POSITIVE_INFINITY };
const signIn = (person: string) =>
  act(async () => void (await startSession(kindFor(person), tokens, { name: person } as Principal)));

const option = (id: number) => ({ id, label: `Client ${id}` });
const stored = (person: string) => localStore.getJSON<object>(`tembra.lookup.recent.${person}`);
const show = (filter = "customer") => renderHook(() => useLookupRecent("acme", { kind: "partner", filter })).result;
type Shown = ReturnType<typeof show>;
const ids = ({ current }: Shown) => current.items.map(({ id }) => id);
const pick = (shown: Shown, ...picked: number[]) =>
  act(async () => {
    for (const id of picked) shown.current.remember(option(id));
  });

test("the five newest picks of each scope, kept for the person until they sign out", async () => {
  const customers = show();
  await pick(customers, 1);
  expect(ids(customers)).toEqual([]); // nobody is signed in

  await signIn("ana");
  await pick(customers, 1, 2, 3, 4, 5, 6, 3);
  expect(ids(customers)).toEqual([3, 6, 5, 4, 2]);
  expect(ids(show("vendor"))).toEqual([]);
  await waitFor(async () => expect(Object.keys((await stored("ana")) ?? {})).toEqual(["acme|partner|customer|0"]));

  await pick(customers, 9); // still being stored when they leave
  await act(signOut);
  expect([ids(customers), await stored("ana")]).toEqual([[], null]);
});

test("a person finds their picks again, and nobody else's", async () => {
  await localStore.setJSON("tembra.lookup.recent.bea", { "acme|partner|customer|0": [option(7)] });
  await localStore.setJSON("tembra.lookup.recent.carl", ["unreadable"]);
  const customers = show();
  await signIn("bea");
  await waitFor(() => expect(ids(customers)).toEqual([7]));
  await signIn("carl");
  expect(ids(customers)).toEqual([]);
  await pick(customers, 8);
  expect(ids(customers)).toEqual([8]);
});
