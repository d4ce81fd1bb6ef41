import { createHash, randomFillSync } from "node:crypto";

const mockSecure = new Map<string, string>();
jest.mock("@/core/device/secure", () => ({
  secureStorage: {
    get: async (key: string) => mockSecure.get(key) ?? null,
    set: async (key: string, text: string) => void mockSecure.set(key, text),
    remove: async (key: string) => void mockSecure.delete(key),
  },
}));
jest.mock("@/core/config", () => ({
  config: {
    apiUrl: "https://platform/api",
    oidcIssuer: "https://provider",
    oidcClientId: "app",
    oidcRetourOrigine: "https://tembra.example",
  },
}));
const mockSha256 = (text: string, encoding: "base64" | "base64url") =>
  createHash("sha256").update(text).digest(encoding);
const mockRandom = (bytes: Uint8Array) => randomFillSync(bytes);
jest.mock("expo-crypto", () => ({
  getRandomValues: mockRandom,
  digestStringAsync: async (_: string, text: string) => mockSha256(text, "base64"),
  CryptoDigestAlgorithm: {},
  CryptoEncoding: {},
}));
const mockBrowser = jest.fn();
jest.mock("expo-web-browser", () => ({ openAuthSessionAsync: mockBrowser }));

const BACK = "https://tembra.example/app/retour/connexion";
const OWNER = { kind: "account", id: "1", name: "Bea", email: "bea@exemple.cd", roles: [], isTeam: false, spaces: [] };
const ADDRESSES = {
  authorization_endpoint: "https://provider/auth",
  token_endpoint: "https://provider/token",
  revocation_endpoint: "https://provider/revocation",
  end_session_endpoint: "https://provider/end",
};

let asked: URL; // the page that the browser was sent to
let tokenAnswer: object;
let exchanges: number;

/** The provider gives tokens only to whoever holds the verifier of the request, at the address that was asked for. */
function exchange(body: URLSearchParams) {
  exchanges++;
  const isSameApp =
    mockSha256(body.get("code_verifier") ?? "", "base64url") === asked.searchParams.get("code_challenge") &&
    body.get("redirect_uri") === asked.searchParams.get("redirect_uri");
  return isSameApp ? tokenAnswer : { error: "invalid_grant" };
}

beforeEach(() => {
  mockSecure.clear();
  exchanges = 0;
  tokenAnswer = { access_token: "access", refresh_token: "refresh", id_token: "id", expires_in: 300 };
  global.fetch = jest.fn(async (address: string, { body }: RequestInit = {}) => {
    if (address.endsWith("/openid-configuration")) return Response.json(ADDRESSES);
    if (address.endsWith("/token")) return Response.json(exchange(new URLSearchParams(String(body))));
    return Response.json(OWNER);
  }) as typeof fetch;
});

/** One run of the app; the secure store outlives it. */
async function startApp() {
  jest.resetModules();
  const { authState, startAuth, signOut } = require("./auth") as typeof import("./auth");
  const { connecter, achever, issueMontreeParTentative } =
    require("./accountSignIn") as typeof import("./accountSignIn");
  await startAuth(() => {});
  const signIn = (register = false) => connecter({ register, locale: "fr", estConnecte: () => false });
  return { authState, signIn, signOut, achever, issueMontreeParTentative };
}

/** The browser shows the provider's page; `answer` is its way back. */
function openBrowser() {
  let close: (result: { type: string; url?: string }) => void = () => {};
  const opened = new Promise<void>((isOpen) =>
    mockBrowser.mockImplementationOnce((address: string) => {
      asked = new URL(address);
      isOpen();
      return new Promise((resolve) => (close = resolve));
    }),
  );
  const answer = (query: string) => `${BACK}?${query}&state=${asked.searchParams.get("state")}`;
  return { opened, answer, close: (result: { type: string; url?: string }) => close(result) };
}

test("the browser's result and the link that opens the app share one exchange", async () => {
  const app = await startApp();
  const browser = openBrowser();
  const attempt = app.signIn();
  await browser.opened;
  const link = browser.answer("code=c1");
  expect(app.issueMontreeParTentative(link)).toBe(true);
  const byLink = app.achever(link);
  browser.close({ type: "success", url: link });
  expect([await attempt, await byLink, await app.achever(link)]).toEqual(Array(3).fill({ k: "connecte" }));
  expect(exchanges).toBe(1);
  expect(app.authState.get()).toMatchObject({ status: "signedIn", sessionKind: "account", principal: OWNER });
  expect([...mockSecure.keys()]).toEqual(["tembra.session"]);
  expect(asked.searchParams.get("scope")).toBe("openid profile email offline_access");
});

test("an answer that comes after the app was closed still signs in", async () => {
  const browser = openBrowser();
  void (await startApp()).signIn(true);
  await browser.opened;
  expect(asked.pathname).toBe("/registrations");
  const app = await startApp();
  expect(await app.achever({ code: "c1", state: asked.searchParams.get("state") })).toEqual({ k: "connecte" });
  expect(app.authState.get().status).toBe("signedIn");
});

test("a sign-in right after a sign-out waits until the provider's end page is closed", async () => {
  const app = await startApp();
  const first = openBrowser();
  const signedIn = app.signIn();
  await first.opened;
  first.close({ type: "success", url: first.answer("code=c1") });
  await signedIn;

  const end = openBrowser();
  const signedOut = app.signOut();
  await end.opened;
  const second = openBrowser();
  const attempt = app.signIn();
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(asked.pathname).toBe("/end");
  end.close({ type: "dismiss" });
  await second.opened;
  expect(asked.pathname).toBe("/auth");
  expect(asked.searchParams.get("prompt")).toBe("login"); // the browser may not have been signed out
  second.close({ type: "success", url: second.answer("code=c2") });
  expect(await attempt).toEqual({ k: "connecte" });
  await signedOut;
});

test.each([
  ["the person refuses", "error=access_denied", {}, "refuse", false],
  ["the provider refuses the code", "code=c1", { error: "invalid_grant" }, "echec", false],
  ["the provider is in trouble and says so in JSON", "code=c1", { message: "unavailable" }, "echec", false],
  ["another request is answered", "code=c1&state=other", {}, "expiree", true],
])("%s", async (_, query, answered, outcome, keepsRequest) => {
  tokenAnswer = answered;
  const app = await startApp();
  const browser = openBrowser();
  const attempt = app.signIn();
  await browser.opened;
  browser.close({ type: "success", url: browser.answer(query) });
  expect(await attempt).toEqual({ k: outcome });
  expect(app.authState.get().status).toBe("signedOut");
  expect(mockSecure.has("tembra.connexion.demande")).toBe(keepsRequest);
  expect(mockSecure.has("tembra.session")).toBe(false);
});
