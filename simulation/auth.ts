import type { Principal, SpaceSummary } from "@/contract/mobile";
import { createSessions, type Session, type Tokens } from "@/core/auth/session";
import type { World } from "./app";
import type { Process } from "./phone";
import type { Person } from "./space";

type Shown = { key: string; principal: Principal | null };

const KEY = "tembra.principal";
const shop = { id: "7", subdomain: "shop" } as SpaceSummary;

/** The real sessions, with the principal fetched and remembered as the app does it. `follow` is what its screens run a moment later. */
export function createAuth(
  { clock, store, vault, kinds }: Process,
  { time, random, faults, judge, people, uidsFrom }: World,
  follow: (shown?: Shown) => void,
) {
  let shown: Shown | undefined; // what the screens know of who is signed in

  function show(next?: Shown): void {
    shown = next;
    clock.after(random.random() * 50, () => follow(shown));
  }
  async function loadPrincipal(key: string): Promise<Principal | null> {
    const cached = (await store.readJSON(KEY).catch(() => null)) as Shown | null;
    return cached?.key === key ? cached.principal : null;
  }

  function principalOf({ key }: Session): Principal {
    const uid = people.findIndex(({ name }) => name === key.split("/")[0]) + 1;
    const { name, kind } = people[uid - 1]!;
    if (kind === "account") return { kind, id: name, name, email: "", roles: [], isTeam: false, spaces: [] };
    return { kind, name, login: name, space: shop, ...(time.now() > uidsFrom && { uid }) };
  }
  async function enter(session: Session, principal: Principal): Promise<void> {
    session.principal = principal;
    await store.putJSON(KEY, { key: session.key, principal }).catch(() => undefined);
    if (session.alive) show({ key: session.key, principal });
  }
  /** Asks the platform until it answers. Whose session it is may stay unknown meanwhile. */
  async function refreshPrincipal(session: Session): Promise<void> {
    while (session.alive) {
      await new Promise<void>((resolve) => clock.after(random.random() * 5000, resolve));
      if (!session.alive) return;
      if (faults.online) return enter(session, principalOf(session));
      if (!session.principal) show({ key: session.key, principal: null });
    }
  }

  const sessions = createSessions({
    kinds,
    vault,
    clock,
    subject: (accessToken) => accessToken.split("|")[0],
    changed(session) {
      judge.say(session ? `${session.key} is signed in` : "signed out");
      if (session) return;
      judge.forgetUnclear();
      show();
    },
    async clearPrincipal(key) {
      if (await loadPrincipal(key)) await store.takeOut(KEY).catch(() => undefined);
    },
  });

  return {
    sessions,
    loadPrincipal,
    /** Who the screens greet; without them nobody can write. */
    person: () => (sessions.current() ? shown?.principal : null) ?? null,
    async restore(): Promise<void> {
      const session = await sessions.restore();
      if (!session) return;
      session.principal = await loadPrincipal(session.key);
      if (session.alive && session.principal) show({ key: session.key, principal: session.principal });
      await refreshPrincipal(session);
    },
    /** An employee's sign-in tells who it is; an account's doesn't. */
    async signIn({ kind }: Person, tokens: Tokens): Promise<void> {
      const session = await sessions.start(kinds.find((each) => each.kind === kind)!, tokens);
      if (!session.alive) return;
      await (kind === "account" ? refreshPrincipal(session) : enter(session, principalOf(session)));
    },
  };
}
