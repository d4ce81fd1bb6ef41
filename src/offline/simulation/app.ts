import { IDEMPOTENCY_HEADER } from "@/contract/fields";
import type { Principal, SpaceSummary } from "@/contract/mobile";
import type { ApiOptions } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { createSessions, type Session, type Tokens } from "@/core/auth/session";
import { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import { createOutbox } from "@/offline/outbox/outbox";
import { createSend } from "@/offline/outbox/send";
import { journalKey, queueKey } from "@/offline/outbox/storage";
import { createWrites } from "@/offline/outbox/writes";
import type { SessionEndNotice } from "@/offline/sessionEndNotice";
import type { Faults } from "./faults";
import type { Inspection } from "./inspection";
import type { Judge } from "./judge";
import { createProcess, type Phone } from "./phone";
import type { Body, Person, Space } from "./space";
import type { Random, Time } from "./time";

export type World = {
  time: Time;
  random: Random;
  faults: Faults;
  phone: Phone;
  onPhone: Inspection;
  space: Space;
  judge: Judge;
  people: Person[];
  uidsFrom: number; // the platform of earlier days gave no `uid`
  newId(): string;
};

const RENEWED = ["unauthenticated", "invalid_token", "token_expired"];
const ENDED = [...RENEWED, "session_revoked", "session_expired"];
const PRINCIPAL = "tembra.principal";
const NOTICE = "tembra.outboxNotice";
const shop = { id: "7", subdomain: "shop" } as SpaceSummary;

/** One run of the app: its own session, outbox and write modules on this phone, wired as the app wires them. */
export function startApp({ time, random, faults, phone, space, judge, people, uidsFrom, newId }: World) {
  const { life, clock, store, vault, files, travel, kinds } = createProcess(time, random, faults, phone, space);
  const isOnline = () => faults.online;
  let shown: { key: string; principal: Principal | null } | undefined; // what the screens know of who is signed in

  function principalOf({ key }: Session): Principal {
    const uid = people.findIndex(({ name }) => name === key.split("/")[0]) + 1;
    const { name, kind } = people[uid - 1]!;
    if (kind === "account") return { kind, id: name, name, email: "", roles: [], isTeam: false, spaces: [] };
    return { kind, name, login: name, space: shop, ...(time.now() > uidsFrom && { uid }) };
  }
  async function loadPrincipal(key: string): Promise<Principal | null> {
    const cached = (await store.readJSON(PRINCIPAL).catch(() => null)) as typeof shown | null;
    return cached?.key === key ? cached.principal : null;
  }

  function show(next: typeof shown): void {
    shown = next;
    clock.after(random.random() * 50, () => outbox.followSession(shown?.key ?? null, shown?.principal ?? null));
  }
  async function enter(session: Session, principal: Principal): Promise<void> {
    session.principal = principal;
    await store.putJSON(PRINCIPAL, { key: session.key, principal }).catch(() => undefined);
    if (session.alive) show({ key: session.key, principal });
  }
  /** Asks the platform until it answers. Whose session it is may stay unknown meanwhile. */
  async function refreshPrincipal(session: Session): Promise<void> {
    while (session.alive) {
      await new Promise<void>((resolve) => clock.after(random.random() * 5000, resolve));
      if (!session.alive) return;
      if (isOnline()) return enter(session, principalOf(session));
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
      show(undefined);
    },
    async clearPrincipal(key) {
      if (await loadPrincipal(key)) await store.takeOut(PRINCIPAL).catch(() => undefined);
    },
  });

  /** The app's own `api` needs a phone; this one treats the session as it does. */
  async function api(path: string, { body, headers = {}, timeoutMs = 75_000 }: ApiOptions): Promise<unknown> {
    const made = judge.intentOf(body);
    const key = headers[IDEMPOTENCY_HEADER]!;
    const attempt = (token: string | null) =>
      travel(timeoutMs, async () => {
        const answer = await space.handle(token, key, body as Body);
        judge.say(`   ${path} #${made.n} with ${key} as ${token}: ${answer.status} ${answer.code ?? ""}`);
        return answer;
      });
    judge.leaves(made, key);
    let token = await sessions.token();
    let answer = await attempt(token);
    if (answer.status === 401 && token && RENEWED.includes(answer.code!)) {
      const renewed = await sessions.token({ force: true, rejected: token });
      if (renewed) answer = await attempt((token = renewed));
    }
    if (answer.status < 300) return answer.data;
    const isHeardNow = outbox.snapshot.get().inflight.some(({ id, live }) => id === key && live);
    if ([403, 422].includes(answer.status)) judge.refused(made, key, isHeardNow);
    if (answer.status === 401 && ENDED.includes(answer.code!)) sessions.unauthorised(answer.code!, token);
    throw new ApiError(answer.status, answer.code!);
  }

  let notice: SessionEndNotice | null = null;
  const toldOf = new Set<string>(); // principal keys whose owner read that writes are kept
  const sendRequest = createSend({
    api,
    session: sessions.current,
    clockNow: async () => time.now(),
    exists: files.exists,
    formDataOf: async ([file], fields) => ({ ...fields, photo: phone.files.get(file!.uri) }),
  });
  const outbox = createOutbox({
    store,
    clock,
    random: random.random,
    newId,
    isOnline,
    session: sessions.current,
    sendRequest,
    files,
    invalidate() {},
    notices: {
      async load() {
        const stored = (await store.readJSON(NOTICE).catch(() => null)) as SessionEndNotice | null;
        notice ??= stored;
      },
      get: () => notice,
      async set(next) {
        notice = next;
        if (next?.kind === "kept") toldOf.add(next.key);
        await (next ? store.putJSON(NOTICE, next) : store.takeOut(NOTICE)).catch(() => undefined);
      },
    },
    loadPrincipal,
  });
  outbox.snapshot.subscribe(() => judge.queueShows(outbox.snapshot.get()));

  sessions.onSignOut("after", async (end) => {
    judge.excuseUntold();
    await outbox.endSession(end);
    const key = end.principalKey!;
    const left = `${phone.records.get(queueKey(key))} ${phone.records.get(journalKey(key))}`;
    const hasMoney = [...judge.owed].some(([id, made]) => !judge.isApplied(made) && left.includes(`"id":"${id}"`));
    const isBack = sessions.current()?.key === key;
    if (hasMoney && !isBack && !toldOf.delete(key)) judge.accuse("money kept, and nobody was told");
  });
  sessions.onSignOut("after", () => new Promise((resolve) => clock.after(random.random() * 9000, resolve))); // others may hang

  const newKeys = () => new IntentKeyHolder(newId, time.now);
  return {
    life,
    store,
    travel,
    sessions,
    outbox,
    isOnline,
    newKeys,
    writes: createWrites({ outbox, sendRequest, session: sessions.current, isOnline, newKeys }),
    notice: () => notice,
    /** Who the screens greet; without them nobody can write. */
    person: () => (sessions.current() ? shown?.principal : null) ?? null,
    isReady: () => life.isAlive && outbox.snapshot.get().ready && sessions.current()?.key === outbox.outboxKey(),
    async start(): Promise<void> {
      void outbox.pruneKeptOutboxes();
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
export type App = ReturnType<typeof startApp>;
