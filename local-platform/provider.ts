// The sign-in provider of accounts: one page with a link for each person, no passwords.

import { generateKeyPairSync } from "node:crypto";
import type { FastifyInstance } from "fastify";
import { createLocalJWKSet, jwtVerify } from "jose";
import Provider, { type Adapter, type AdapterPayload, type ClientMetadata } from "oidc-provider";
import { now } from "./clock";
import { accountChoices, choicePage } from "./pages";
import { people } from "./people";
import { refuse } from "./refusals";

const AUDIENCE = "urn:tembra:api";
const stored = new Map<string, AdapterPayload>();
const issued = new Map<string, string>(); // access tokens that still hold, by their jti: whose they are

let readToken: (token: string) => Promise<string | undefined> = async () => undefined;
/** Whose access token it is; undefined if it is no account's, or if the sign-in has ended. */
export const accountOf = (token: string) => readToken(token);

export const hasSignIn = (accountId: string) => [...issued.values()].includes(accountId);
/** Of one account, or of all. */
export function forgetSignIns(accountId?: string) {
  for (const [key, one] of stored) if (!accountId || one.accountId === accountId) stored.delete(key);
  for (const [jti, owner] of issued) if (!accountId || owner === accountId) issued.delete(jti);
}
class Memory implements Adapter {
  constructor(private kind: string) {}
  private at = (id: string) => `${this.kind}:${id}`;
  private by = async (member: "uid" | "userCode", value: string) =>
    [...stored.values()].find((one) => one.kind === this.kind && one[member] === value);
  upsert = async (id: string, payload: AdapterPayload) => void stored.set(this.at(id), payload);
  find = async (id: string) => stored.get(this.at(id));
  findByUid = (uid: string) => this.by("uid", uid);
  findByUserCode = (code: string) => this.by("userCode", code);
  consume = async (id: string) =>
    void Object.assign(stored.get(this.at(id)) ?? {}, { consumed: Math.floor(Date.now() / 1000) });
  destroy = async (id: string) => void stored.delete(this.at(id));
  revokeByGrantId = async (grantId: string) => {
    for (const [key, one] of stored) if (one.grantId === grantId) stored.delete(key);
  };
}

export async function signInProvider(app: FastifyInstance, origin: string) {
  const jwk = {
    ...generateKeyPairSync("rsa", { modulusLength: 2048 }).privateKey.export({ format: "jwk" }),
    use: "sig",
    alg: "RS256",
    kid: "local",
  };
  const pages = [origin, "http://localhost:8081", "https://tembra.cd"]; // the app's development server, and phones
  const back = pages.flatMap((page) => [`${page}/app/retour/connexion`, `${page}/app/retour/jeton`]);
  const client = (client_id: string): ClientMetadata => ({
    client_id,
    token_endpoint_auth_method: "none",
    application_type: "native", // "native" allows tembra:// and plain http on localhost
    grant_types: ["authorization_code", "refresh_token"],
    response_types: ["code"],
    redirect_uris: [...back, "tembra://auth"],
    post_logout_redirect_uris: back,
  });
  const provider = new Provider(`${origin}/oidc`, {
    clients: [client("tembra-app"), client("tembra-mv")],
    jwks: { keys: [jwk] } as never,
    cookies: { keys: ["local"] },
    adapter: Memory,
    interactions: { url: (_, { uid }) => `/oidc/interaction/${uid}` },
    pkce: { required: () => true },
    clientBasedCORS: () => true,
    claims: { openid: ["sub"], email: ["email"], profile: ["name"] },
    findAccount: async (_, sub) => ({
      accountId: sub,
      claims: async () => ({ sub, name: people.accounts.get(sub)?.name, email: `${sub}@exemple.cd` }),
    }),
    issueRefreshToken: async () => true, // the app sends no prompt=consent
    expiresWithSession: async () => false,
    ttl: { AccessToken: 300, IdToken: 3600, RefreshToken: 1209600, Session: 86400, Grant: 1209600, Interaction: 3600 },
    features: {
      devInteractions: { enabled: false },
      revocation: { enabled: true, allowedPolicy: () => true } as never,
      resourceIndicators: {
        enabled: true,
        defaultResource: () => AUDIENCE,
        useGrantedResource: () => true, // the way to access tokens that are JWTs
        getResourceServerInfo: () => ({
          scope: "",
          audience: AUDIENCE,
          accessTokenFormat: "jwt",
          accessTokenTTL: 300,
          jwt: { sign: { alg: "RS256" } },
        }),
      },
      rpInitiatedLogout: {
        enabled: true,
        logoutSource: async (ctx, form) => {
          // no question, straight back
          ctx.body = `<body>${form.replace("</form>", '<input type="hidden" name="logout" value="yes"></form>')}<script>document.forms[0].submit()</script>`;
        },
      },
    },
  });
  const { d, p, q, dp, dq, qi, ...publicKey } = jwk as Record<string, unknown>,
    keySet = createLocalJWKSet({ keys: [publicKey as never] });
  provider.on("access_token.issued", ({ jti, accountId }) => issued.set(jti, accountId));
  readToken = async (token) => {
    const read = await jwtVerify(token, keySet, { audience: AUDIENCE, currentDate: now() }).catch((error) => {
      if (error.code === "ERR_JWT_EXPIRED") refuse("token_expired", undefined, 401); // the app renews it
    });
    return issued.get(read?.payload.jti ?? "");
  };

  const answer = provider.callback();
  await app.register(
    async (oidc) => {
      oidc.removeAllContentTypeParsers();
      oidc.addContentTypeParser("*", (_request, _payload, done) => done(null)); // the provider reads the body itself
      oidc.get("/registrations", (request, reply) => reply.redirect(request.url.replace("/registrations", "/auth")));
      oidc.get<{ Params: { uid: string } }>("/interaction/:uid", ({ params }, reply) => {
        const at = (answer: string) => `/oidc/interaction/${params.uid}/${answer}`;
        return choicePage(reply, "Connexion", [...accountChoices(at), ["Refuser", at("-")]]);
      });
      oidc.get<{ Params: { user: string } }>("/interaction/:uid/:user", async ({ raw, params: { user } }, reply) => {
        reply.hijack();
        if (user === "-") return provider.interactionFinished(raw, reply.raw, { error: "access_denied" });
        const { params } = await provider.interactionDetails(raw, reply.raw),
          grant = new provider.Grant({ accountId: user, clientId: String(params.client_id) });
        grant.addOIDCScope("openid profile email offline_access");
        await provider.interactionFinished(raw, reply.raw, {
          login: { accountId: user },
          consent: { grantId: await grant.save() },
        });
      });
      oidc.all("/*", (request, reply) => {
        reply.hijack();
        Object.assign(request.raw, { originalUrl: request.raw.url, url: request.raw.url!.replace(/^\/oidc/, "") });
        void answer(request.raw, reply.raw);
      });
    },
    { prefix: "/oidc" },
  );
}
