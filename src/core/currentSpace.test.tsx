import { act, renderHook } from "@testing-library/react-native";
import type { AccountPrincipal, Principal, SpaceStatus, SpaceSummary } from "@/contract/mobile";
import { CurrentSpaceProvider, useAppMode, useCurrentSpace, workspaceOf } from "./currentSpace";
import { localStore } from "./localStore";
import { observable } from "./observable";

const mockAuth = observable({ principal: null as Principal | null, principalKey: null as string | null });
jest.mock("@/core/auth/AuthProvider", () => ({ useAuth: () => mockAuth.useValue((state) => state) }));

const aSpace = (subdomain: string, status: SpaceStatus = "active") => ({ subdomain, status }) as SpaceSummary;
const anAccount = (fields: Partial<AccountPrincipal> = {}) =>
  ({
    kind: "account",
    isTeam: false,
    spaces: [aSpace("goma", "provisioning"), aSpace("kivu")],
    ...fields,
  }) as Principal;

test.each([
  ["the first open space", anAccount(), {}, { mode: "space", canSwitch: false }, "kivu"],
  ["the one chosen", anAccount(), { space: "goma", mode: "team" } as const, { mode: "space" }, "goma"],
  ["one chosen that is no longer theirs", anAccount(), { space: "beni" }, {}, "kivu"],
  ["none open", anAccount({ spaces: [aSpace("goma", "failed")] }), {}, {}, "goma"],
  ["the team's console first", anAccount({ isTeam: true }), {}, { mode: "team", canSwitch: true }, "kivu"],
  ["a team member without spaces", anAccount({ isTeam: true, spaces: [] }), {}, { canSwitch: false }, undefined],
])("%s", (_, principal, preferences, expected, space) => {
  const workspace = workspaceOf(principal, preferences);
  expect(workspace).toMatchObject(expected);
  expect(workspace.space?.subdomain).toBe(space);
});

const both = () => ({ ...useAppMode(), ...useCurrentSpace() });

test("each person finds their own choice again", async () => {
  await localStore.setJSON("tembra.workspace.bea", { space: "goma" });
  const { result } = renderHook(both, { wrapper: CurrentSpaceProvider });
  await act(async () => mockAuth.set({ principal: anAccount(), principalKey: "ana" }));
  await act(async () => result.current.setSpace("kivu"));
  act(() => mockAuth.set({ principalKey: "bea" }));
  expect(result.current.ready).toBe(false);
  await act(() => new Promise((resolve) => setTimeout(resolve, 20)));
  expect(result.current).toMatchObject({ ready: true, space: { subdomain: "goma" } });
  expect(await localStore.getJSON("tembra.workspace.ana")).toEqual({ space: "kivu" });
});

test("an employee stays in the space of the session", async () => {
  const { result } = renderHook(both, { wrapper: CurrentSpaceProvider });
  const principal: Principal = { kind: "space_user", name: "Aline", login: "aline", space: aSpace("kivu") };
  await act(async () => mockAuth.set({ principal, principalKey: "aline" }));
  await act(async () => result.current.setSpace("goma"));
  expect(result.current).toMatchObject({ fixed: true, space: { subdomain: "kivu" } });
  expect(await localStore.getJSON("tembra.workspace.aline")).toBeNull();
});
