/**
 * Runs the registration, token and sign-in code against an in-memory store, a fake push module and
 * a fake fetch that logs push requests in `sent`. A second startApp plays a restart: modules begin
 * anew, while the stored values stay. The tests then compare `sent` and pushState with what should
 * have happened.
 */
const mockStored = new Map<string, string>();
/**
 * Both storage modules stand on this one map, so a single clear empties them.
 */
const mockStore = {
  get: async (key: string) => mockStored.get(key) ?? null,
  set: async (key: string, text: string) => void mockStored.set(key, text),
  remove: async (key: string) => void mockStored.delete(key),
};
const mockPush = { getToken: jest.fn<Promise<string | null>, []>(), setChannels: jest.fn() };
jest.mock("@/core/device/secure", () => ({ secureStorage: mockStore }));
jest.mock("@/core/device/kv", () => ({ kv: mockStore }));
jest.mock("@/core/device/push", () => ({ push: mockPush }));
jest.mock("@/core/config", () => ({ config: { apiUrl: "" } }));
jest.mock("expo-device", () => ({}));

const HOUR = 3600; // seconds
const inAnHour = () => Math.floor(Date.now() / 1000) + HOUR;
/**
 * A JWT keeps its claims in the middle of three parts; the x on either side merely fills the place
 * of header and signature.
 */
const tokenOf = (sub: string, exp: number) => `x.${btoa(JSON.stringify({ sub, exp }))}.x`;

let hold: Promise<void> | null; // how long the platform keeps a registration waiting
let sent: string[];

/** One run of the app, with Aline signed in; what the phone stores outlives it. */
async function startApp(exp = inAnHour()) {
  // Without the reset, a second start would get the same modules back, with the device token
  // already worked out, and would never ask the push service again. The requires must therefore
  // follow it.
  jest.resetModules();
  const auth = require("@/core/auth/auth") as typeof import("@/core/auth/auth");
  const { register } = require("./registration") as typeof import("./registration");
  const { pushState } = require("./pushState") as typeof import("./pushState");
  await auth.startAuth(() => {});
  const signIn = async () => {
    mockToken = tokenOf("aline", exp);
    await auth.signInSpace({ space: "kivu", login: "aline", password: "" }, "fr");
    // Drops what an earlier run or sign-out logged, so that assertions see only the requests since
    // this sign-in.
    sent = [];
  };
  await signIn();
  return { ...auth, register, pushState, signIn };
}
let mockToken = "";

async function platform(path: string, { method, signal, headers }: RequestInit = {}): Promise<Response> {
  // A push request without the current bearer token is logged with " by nobody", so the expected
  // strings also check who sent it.
  const isMine = new Headers(headers).get("Authorization") === `Bearer ${mockToken}`;
  if (path.startsWith("/push")) sent.push(`${method} ${decodeURIComponent(path)}${isMine ? "" : " by nobody"}`);
  if (path === "/push/devices" && hold)
    await Promise.race([hold, new Promise((_, fail) => signal?.addEventListener("abort", fail))]);
  const principal = { kind: "space_user", name: "Aline", login: "aline", space: { subdomain: "kivu" } };
  return Response.json({ accessToken: mockToken, refreshToken: "refresh", expiresIn: HOUR, principal });
}

beforeEach(() => {
  hold = null;
  sent = [];
  mockStored.clear();
  // The reset also drops the call count, on which the "asked once" check depends.
  mockPush.getToken.mockReset().mockResolvedValue("ExpoPushToken[a]");
  global.fetch = platform as unknown as typeof fetch;
  jest.spyOn(console, "warn").mockImplementation(() => {});
});

const REGISTERED = "POST /push/devices";
const removed = (token: string) => `DELETE /push/devices/${token}`;

// The key is person|language|token. The second call finds aline|fr|ExpoPushToken[a] already there
// and sends nothing; "en" changes the key. Signing out clears it, hence the new POST for the same
// three.
test("the platform is told once for each person, language and token", async () => {
  const { register, signOut, signIn } = await startApp();
  await register("aline", "fr");
  await register("aline", "fr");
  expect(sent).toEqual([REGISTERED]);
  await register("aline", "en");
  expect(sent).toEqual([REGISTERED, REGISTERED]);
  await signOut();
  expect(sent.at(-1)).toBe(removed("ExpoPushToken[a]"));
  await signIn();
  await register("aline", "en");
  expect(sent).toEqual([REGISTERED]);
  expect(mockPush.getToken).toHaveBeenCalledTimes(1); // the person was asked once
});

test.each([
  ["no service, or a refusal", () => mockPush.getToken.mockResolvedValue(null)],
  ["a service that fails", () => mockPush.getToken.mockRejectedValue(new Error("no Play services"))],
])("%s: the phone is known by its installation, the same after a restart", async (_, prepare) => {
  prepare();
  // This id can't fit the pattern below, so the test passes only if another one takes its place
  // and survives the restart.
  mockStored.set("tembra.installation", JSON.stringify("a b c d e f"));
  const first = await startApp();
  await first.register("aline", "fr");
  const { token, simulated } = first.pushState.get();
  expect(token).toMatch(/^simulated:[\w-]{36}$/);
  expect(simulated).toBe(true);
  const second = await startApp();
  await second.register("aline", "fr");
  expect(second.pushState.get().token).toBe(token);
});

test.each([
  ["fails", () => Promise.reject(new Error("SERVICE_NOT_AVAILABLE"))],
  ["says nothing", () => new Promise<never>(() => {})],
])(
  "a push service that %s at this start: whoever is signed in takes over the token of an earlier one",
  async (_, answer) => {
    const { register } = await startApp();
    await register("aline", "fr");
    mockPush.getToken.mockImplementation(answer);
    const next = await startApp();
    // The earlier token limits the wait to 20 seconds. The fake clock must be in place before
    // register starts waiting, or the silent service would hold the test for real.
    jest.useFakeTimers();
    const registering = next.register("bahati", "fr");
    await jest.advanceTimersByTimeAsync(20_000);
    jest.useRealTimers();
    await registering;
    expect(next.pushState.get().token).toBe("ExpoPushToken[a]");
    await next.signOut();
    // The registered token and the stored one are the same, and the Set merges them into one
    // removal.
    expect(sent).toEqual([REGISTERED, removed("ExpoPushToken[a]")]);
  },
);

test("a sign-out also removes the token of an earlier start, when the permission was withdrawn since", async () => {
  const { register } = await startApp();
  await register("aline", "fr");
  mockPush.getToken.mockResolvedValue(null);
  const next = await startApp();
  await next.register("aline", "fr");
  const { token } = next.pushState.get();
  await next.signOut();
  // Null is an answer, so the simulated token is registered, but the stored real one isn't erased.
  // The sign-out finds both.
  expect(sent).toEqual([REGISTERED, removed(token!), removed("ExpoPushToken[a]")]);
});

test("a registration under way at the sign-out ends before the removal, and counts for nothing", async () => {
  const { register, signOut, signIn, pushState } = await startApp();
  hold = new Promise(() => {});
  const running = register("aline", "fr");
  // Lets the awaits ahead of the POST finish, so that the sign-out meets a request already held by
  // the platform.
  await new Promise((done) => setTimeout(done, 0));
  const leaving = signOut();
  await running;
  // This call has a fresh signal, so the abort doesn't stop it: the check on the leaving session
  // does.
  await register("aline", "fr"); // the network came back just now
  await leaving;
  expect(sent).toEqual([REGISTERED, removed("ExpoPushToken[a]")]);
  expect(pushState.get()).toMatchObject({ token: null, registeredFor: null });
  hold = null;
  await signIn();
  await register("aline", "fr");
  expect(sent).toEqual([REGISTERED]);
});

// An exp of 1 is long past, as 1 * 1000 <= Date.now(), and no removal is sent with such a token.
test.each([
  ["still good", inAnHour(), [removed("ExpoPushToken[a]")]],
  ["expired", 1, []],
])("the platform ends the session, whose token is %s", async (_, exp, expected) => {
  const { register, sessions, pushState } = await startApp(exp);
  await register("aline", "fr");
  pushState.set({ pending: { route: "/activite", kind: "", channelId: null } });
  sent = [];
  sessions.unauthorised("session_revoked", mockToken);
  // Gives the asynchronous sign-out handlers time to run, and an unwanted removal time to show up.
  await new Promise((done) => setTimeout(done, 20));
  expect(sent).toEqual(expected);
  expect(pushState.get()).toMatchObject({ registeredFor: null, pending: null });
});
