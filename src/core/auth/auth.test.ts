const mockStored = new Map<string, string>();
const mockStore = {
  get: async (key: string) => mockStored.get(key) ?? null,
  set: async (key: string, text: string) => void mockStored.set(key, text),
  remove: async (key: string) => void mockStored.delete(key),
};
jest.mock("@/core/device/secure", () => ({ secureStorage: mockStore }));
jest.mock("@/core/device/kv", () => ({ kv: mockStore }));
jest.mock("@/core/config", () => ({ config: { apiUrl: "https://platform/api" } }));
jest.mock("expo-device", () => ({ deviceName: "T".repeat(100) }));

const token = (sub: string) => `x.${btoa(JSON.stringify({ sub }))}.x`;
const tokens = { accessToken: token("aline"), refreshToken: "refresh token", expiresIn: 900 };
const aline = { kind: "space_user", name: "Aline", login: "aline", space: { subdomain: "kivu" } };
const credentials = { space: "kivu", login: "aline", password: " secret " };

const platform = jest.fn<Promise<Response>, [string, RequestInit?]>();
const refusal = (status: number, code?: string) => Response.json({ code }, { status });

/** One run of the app; what the phone stores outlives it. */
async function startApp() {
  jest.resetModules();
  const auth = require("./auth") as typeof import("./auth");
  await auth.startAuth(() => {});
  return auth;
}

beforeEach(() => {
  jest.spyOn(console, "warn").mockImplementation(() => {});
  global.fetch = platform.mockReset() as unknown as typeof fetch;
  mockStored.clear();
});

test("whoever signed in once opens the app without a network", async () => {
  const first = await startApp();
  expect(first.authState.get().status).toBe("signedOut");
  platform.mockResolvedValue(Response.json({ ...tokens, principal: aline }));
  await first.signInSpace(credentials, "fr");
  const [, request] = platform.mock.calls[0]!;
  expect(JSON.parse(String(request?.body))).toEqual({ ...credentials, deviceName: "T".repeat(80), locale: "fr" });

  platform.mockRejectedValue(new Error("no network"));
  const second = await startApp();
  const expected = { status: "signedIn", principal: aline, principalKey: "aline", sessionKind: "space_user" };
  expect(second.authState.get()).toMatchObject(expected);
});

test("a session without a known person waits for the platform to name them", async () => {
  const stored = { ...tokens, expiresAt: Date.now() + 900_000, subdomain: "kivu", login: "aline" };
  mockStored.set("tembra.spaceSession", JSON.stringify(stored));
  platform.mockRejectedValue(new Error("no network"));
  const { authState, refreshPrincipal } = await startApp();
  expect(authState.get()).toMatchObject({ status: "error", principalKey: "aline", error: { code: "network" } });
  platform.mockResolvedValue(refusal(500));
  await expect(refreshPrincipal()).rejects.toMatchObject({ status: 500 });
  expect(authState.get()).toMatchObject({ status: "error", error: { status: 500 } });
  platform.mockResolvedValue(Response.json(aline));
  await refreshPrincipal();
  expect(authState.get()).toMatchObject({ status: "signedIn", principal: aline, error: null });
});

test("what names nobody is no person, neither from the network nor from the phone", async () => {
  const stored = { ...tokens, expiresAt: Date.now() + 900_000, subdomain: "kivu", login: "aline" };
  mockStored.set("tembra.spaceSession", JSON.stringify(stored));
  mockStored.set("tembra.principal", JSON.stringify({ key: "aline", principal: {} }));
  platform.mockResolvedValueOnce(Response.json({})).mockResolvedValueOnce(Response.json(aline));
  const { authState, refreshPrincipal } = await startApp();
  expect(authState.get()).toMatchObject({ status: "error", principal: null, error: { status: 502 } });
  await refreshPrincipal();
  platform.mockResolvedValue(Response.json({ kind: "space_user" }));
  await expect(refreshPrincipal()).rejects.toMatchObject({ status: 502 });
  expect(authState.get()).toMatchObject({ status: "signedIn", principal: aline });
});

test.each<[string, "signedIn" | "signedOut", Response]>([
  ["500", "signedIn", refusal(500)],
  ["403 by a gateway's page", "signedIn", new Response("<html>Forbidden</html>", { status: 403 })],
  ["200 without tokens", "signedIn", Response.json({})],
  ["403", "signedOut", refusal(403)],
  ["401 session_revoked", "signedOut", refusal(401, "session_revoked")],
])("a renewal answered %s leaves the employee %s", async (_, state, answer) => {
  const { signInSpace, sessions, authState } = await startApp();
  platform.mockResolvedValue(Response.json({ ...tokens, expiresIn: 29, principal: aline }));
  await signInSpace(credentials, "fr");
  platform.mockResolvedValue(answer);
  await sessions.token().catch(() => undefined);
  expect(authState.get().status).toBe(state);
  expect(mockStored.has("tembra.spaceSession")).toBe(state === "signedIn");
});

test("a refused sign-in changes nothing and tells why", async () => {
  const { signInSpace, authState } = await startApp();
  platform.mockResolvedValue(refusal(401, "invalid_credentials"));
  await expect(signInSpace(credentials, "fr")).rejects.toMatchObject({ code: "invalid_credentials" });
  expect(authState.get().status).toBe("signedOut");
});
