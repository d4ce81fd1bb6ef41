import { openAuthSessionAsync } from "expo-web-browser";
import { ApiError } from "@/core/apiError";
import { type AccountSession, accountSessions, refresh } from "./accountSession";

jest.mock("expo-web-browser", () => ({ openAuthSessionAsync: jest.fn(async () => ({ type: "dismiss" })) }));
jest.mock("@/core/config", () => ({
  config: { oidcIssuer: "https://provider", oidcClientId: "app", oidcRetourOrigine: "https://tembra.example" },
}));

const session: AccountSession = { accessToken: "a1", refreshToken: "r1", idToken: "i1", expiresAt: 0 };
const ADDRESSES = {
  authorization_endpoint: "https://provider/auth",
  token_endpoint: "https://provider/token",
  revocation_endpoint: "https://provider/revocation",
  end_session_endpoint: "https://provider/end",
};

const calls: string[] = [];
const provider = (answer: () => object) => {
  global.fetch = jest.fn(async (address: string) => {
    calls.push(address);
    return Response.json(address.endsWith("/openid-configuration") ? ADDRESSES : answer());
  }) as typeof fetch;
};

test("the provider's addresses are asked for again after an error page", async () => {
  global.fetch = jest.fn(async () => Response.json({ message: "unavailable" }, { status: 503 })) as typeof fetch;
  await expect(refresh(session)).rejects.toMatchObject({ status: 0, code: "network" });
  provider(() => ({ access_token: "a2" }));
  expect(await refresh(session)).toMatchObject({ accessToken: "a2" });
});

test("a renewal keeps the tokens that the answer leaves out, and lasts five minutes unless told", async () => {
  provider(() => ({ access_token: "a2" }));
  const renewed = await refresh(session);
  expect(renewed).toMatchObject({ accessToken: "a2", refreshToken: "r1", idToken: "i1" });
  expect(Math.round((renewed!.expiresAt - Date.now()) / 1000)).toBe(300);
});

test("only a refusal of the refresh token ends the session", async () => {
  provider(() => ({ error: "invalid_grant" }));
  expect(await refresh(session)).toBeNull();
  for (const trouble of [{ error: "temporarily_unavailable" }, { message: "unavailable" }]) {
    provider(() => trouble);
    await expect(refresh(session)).rejects.toBeInstanceOf(ApiError);
  }
});

test.each([
  ["with an id token the browser is signed out too", session, 1],
  ["without one no page opens", { ...session, idToken: null }, 0],
])("sign-out withdraws the refresh token; %s", async (_, ended, pages) => {
  provider(() => ({}));
  calls.length = 0;
  jest.mocked(openAuthSessionAsync).mockClear();
  await accountSessions.revoke(ended, null);
  expect(calls).toEqual(["https://provider/revocation"]);
  const back = encodeURIComponent("https://tembra.example/app/retour/connexion");
  const page = `https://provider/end?client_id=app&id_token_hint=i1&post_logout_redirect_uri=${back}`;
  expect(jest.mocked(openAuthSessionAsync).mock.calls.map(([address]) => address)).toEqual(Array(pages).fill(page));
});
