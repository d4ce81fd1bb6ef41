import type { Principal } from "@/contract/mobile";
import { type Clock, serial, shared, within } from "@/core/async";

export type SessionKind = "account" | "space_user";
export type Tokens = { accessToken: string; refreshToken: string | null; expiresAt: number };

/** All that differs between the two ways to sign in. */
export type KindOfSession<T extends Tokens = Tokens> = {
  kind: SessionKind;
  storeKey: "tembra.session" | "tembra.spaceSession";
  /** The principal key when the access token names nobody. Carts, cache and outbox lie under it: it must name one person. */
  fallbackKey(tokens: T): string;
  /** New tokens, or null when refused. Any other failure is thrown and ends nothing. */
  renew(tokens: T): Promise<T | null>;
  /** At the server, best effort. */
  revoke(tokens: T, accessToken: string | null): Promise<void>;
};

/** One sign-in. What completes after it is over changes nothing. */
export type Session = {
  readonly kind: SessionKind;
  readonly key: string; // the principal key
  readonly alive: boolean;
  principal: Principal | null; // null until it is fetched; here, so that no end can name another session's person
};

export type SignOutNotice = {
  principal: Principal | null;
  principalKey: string | null;
  reason: "user" | "server";
  sessionKind: SessionKind;
  code?: string;
  accessToken?: string;
};
export type SignOutPhase = "before" | "after";
export type SignOutHook = (notice: SignOutNotice) => Promise<void> | void;

export type Vault = {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
};

type Ports = {
  kinds: KindOfSession[];
  vault: Vault;
  clock: Clock;
  subject(accessToken: string): string | undefined;
  changed(session: Session | null): void; // shows it, clears the query cache
  clearPrincipal(key: string): Promise<void>; // the cached one, if it is this key's
};

type Held = Session & {
  alive: boolean;
  of: KindOfSession;
  tokens: Tokens;
  issued: Set<string>; // every access token of this session
  renew(): Promise<void>;
  leave(): Promise<void>;
};

const MARGIN = 30_000;
const HOOK_LIMIT = 6000; // for what a sign-out waits for, one by one

/** Is the access token good for at least half a minute more? */
export const isFresh = ({ expiresAt }: Tokens, now = Date.now()) => expiresAt - MARGIN > now;

export function createSessions({ kinds, vault, clock, subject, changed, clearPrincipal }: Ports) {
  const inVault = serial();
  const hooks = { before: new Set<SignOutHook>(), after: new Set<SignOutHook>() };
  let current: Held | null = null;
  let wasChosen = false; // somebody signed in: what was stored before is over

  /** Only a session that isn't over writes what is stored; a secure store that refuses ends nothing. */
  const store = (session: Held) =>
    inVault(async () => {
      if (session.alive) await vault.set(session.of.storeKey, JSON.stringify(session.tokens));
    }).catch(() => undefined);

  /** In the order asked for: a later sign-in is stored after it. */
  const forget = (which: KindOfSession[]) =>
    inVault(async () => {
      for (const { storeKey } of which) await vault.remove(storeKey);
    }).catch(() => undefined);

  function create(of: KindOfSession, tokens: Tokens, principal: Principal | null = null): Held {
    const session: Held = {
      of,
      kind: of.kind,
      key: subject(tokens.accessToken) || of.fallbackKey(tokens),
      principal,
      tokens,
      issued: new Set([tokens.accessToken]),
      alive: true,
      renew: shared(async () => {
        const { tokens: sent } = session;
        const renewed = await of.renew(sent);
        if (!session.alive) return;
        if (!renewed) return end(session, { reason: "server", code: "refresh_refused", accessToken: sent.accessToken });
        session.tokens = renewed;
        session.issued.add(renewed.accessToken);
        await store(session);
      }),
      leave: shared(async () => {
        await run("before", { ...about(session), reason: "user" });
        const toRevoke = session.kind === "space_user" ? await within(clock, HOOK_LIMIT, tokenOf(session)) : null;
        await end(session, { reason: "user" });
        await of.revoke(session.tokens, toRevoke ?? null);
      }),
    };
    return session;
  }

  const about = ({ principal, key, kind }: Session) => ({ principal, principalKey: key, sessionKind: kind });

  const run = (phase: SignOutPhase, notice: SignOutNotice) =>
    Promise.all(
      [...hooks[phase]].map((hook) =>
        within(
          clock,
          HOOK_LIMIT,
          Promise.resolve().then(() => hook(notice)),
        ),
      ),
    );

  async function end(session: Held, why: Pick<SignOutNotice, "reason" | "code" | "accessToken">): Promise<void> {
    if (!session.alive) return;
    session.alive = false;
    current = null;
    const removed = forget(kinds); // the phone holds one session at most, so an end forgets every kind
    changed(null);
    await removed;
    await run("after", { ...about(session), ...why });
    const isBack = (current as Held | null)?.key === session.key; // the same person may have signed in again already
    if (!isBack) await clearPrincipal(session.key);
  }

  /** The token provider of `api`: a request gets tokens of the session that it started under, or none. */
  async function token({ rejected }: { force?: true; rejected?: string } = {}): Promise<string | null> {
    return current && (!rejected || current.issued.has(rejected)) ? tokenOf(current, rejected) : null;
  }

  /** Null once the session is over. */
  async function tokenOf(session: Held, rejected?: string): Promise<string | null> {
    if (!session.alive) return null;
    const mustRenew = rejected ? rejected === session.tokens.accessToken : !isFresh(session.tokens, clock.now());
    if (mustRenew) await session.renew();
    return session.alive ? session.tokens.accessToken : null;
  }

  return {
    token,
    /** The unauthorised hook of `api`. A request that carried no token, or an old one, ends nothing. */
    unauthorised(code: string, accessToken: string | null) {
      if (current && accessToken === current.tokens.accessToken)
        void end(current, { reason: "server", code, accessToken });
    },
    current: (): Session | null => current,
    onSignOut(phase: SignOutPhase, hook: SignOutHook) {
      hooks[phase].add(hook);
      return () => void hooks[phase].delete(hook);
    },
    /** At start; an employee's session goes before an account's. A store that fails counts as signed out. */
    async restore(): Promise<Session | null> {
      for (const of of [...kinds].sort((one) => (one.kind === "space_user" ? -1 : 1))) {
        const tokens = await vault
          .get(of.storeKey)
          .then((text) => JSON.parse(text ?? "null") as Tokens | null)
          .catch(() => null);
        if (tokens && !current && !wasChosen) changed((current = create(of, tokens)));
      }
      return current;
    },
    /** A sign-in that succeeded. */
    async start<T extends Tokens>(of: KindOfSession<T>, tokens: T, principal?: Principal): Promise<Session> {
      wasChosen = true;
      if (current) {
        current.alive = false;
        changed(null); // the old screens must go before anything leaves in the next name
      }
      const kind = of as unknown as KindOfSession;
      const session = (current = create(kind, tokens, principal));
      await forget(kinds.filter((other) => other !== kind));
      await store(session);
      if (session.alive) changed(session);
      return session;
    },
    signOut: async () => current?.leave(),
  };
}
