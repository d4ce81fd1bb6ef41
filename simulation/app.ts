import { IDEMPOTENCY_HEADER } from "@/contract/fields";
import type { ApiOptions } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import { createOutbox } from "@/offline/outbox/outbox";
import { createSend } from "@/offline/outbox/send";
import type { Random, Time } from "@/offline/outbox/testing/time";
import { createWrites } from "@/offline/outbox/writes";
import type { SessionEndNotice } from "@/offline/sessionEndNotice";
import { createAuth } from "./auth";
import type { Faults } from "./faults";
import type { Inspection } from "./inspection";
import type { Judge } from "./judge";
import { createProcess, type Phone } from "./phone";
import type { Body, Person, Space } from "./space";

export type World = {
  time: Time;
  random: Random;
  faults: Faults;
  phone: Phone;
  onPhone: Inspection;
  space: Space;
  judge: Judge;
  people: readonly Person[];
  uidsFrom: number; // the platform of earlier days gave no `uid`
  newId(): string;
};

const RENEWED = ["unauthenticated", "invalid_token", "token_expired"];
const ENDED = [...RENEWED, "session_revoked", "session_expired"];
const NOTICE = "tembra.outboxNotice";

/** One run of the app: its own session, outbox and write modules on this phone, wired as the app wires them. */
export function startApp(world: World) {
  const { time, random, faults, phone, space, judge, newId } = world;
  const process = createProcess(time, random, faults, phone, space);
  const { life, clock, store, files, travel, byPhone, clockNow } = process;
  const auth = createAuth(process, world, (shown) =>
    outbox.followSession(shown?.key ?? null, shown?.principal ?? null),
  );
  const { sessions } = auth;
  const session = sessions.current;
  const isOnline = () => faults.online;

  /** The app's own `api` needs a phone; this one treats the session as it does. */
  async function api(path: string, { body, headers = {}, timeoutMs = 75_000 }: ApiOptions): Promise<unknown> {
    const made = judge.intentOf(body);
    const key = headers[IDEMPOTENCY_HEADER]!;
    const attempt = (token: string | null) =>
      travel(timeoutMs, async () => {
        const answer = await space.handle(token, key, path, body as Body);
        judge.say(`   ${path} #${made.n} with ${key} as ${token}: ${answer.status} ${answer.code ?? ""}`);
        return answer;
      });
    judge.leaves(made, key, clock.now());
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
  let lastNotice: SessionEndNotice | null = null; // it may be read at once
  const notices = {
    async load() {
      const stored = (await store.readJSON(NOTICE).catch(() => null)) as SessionEndNotice | null;
      notice ??= stored;
    },
    get: () => notice,
    async set(next: SessionEndNotice | null) {
      notice = next;
      lastNotice = next ?? lastNotice;
      await (next ? store.putJSON(NOTICE, next) : store.takeOut(NOTICE)).catch(() => undefined);
    },
  };

  const sendRequest = createSend({
    api,
    session,
    clockNow,
    exists: files.exists,
    formDataOf: async ([file], fields) => ({ ...fields, photo: phone.files.get(file!.uri) }),
  });
  const outbox = createOutbox({
    store,
    clock,
    clockNow,
    random: random.random,
    newId,
    isOnline,
    session,
    sendRequest,
    files,
    invalidate() {},
    notices,
    loadPrincipal: auth.loadPrincipal,
  });
  outbox.snapshot.subscribe(() => judge.queueShows(outbox.snapshot.get()));

  sessions.onSignOut("after", async (end) => {
    await outbox.endSession(end);
    const key = end.principalKey!;
    if (session()?.key !== key) judge.sessionEnded(key, lastNotice);
  });
  sessions.onSignOut("after", () => new Promise((resolve) => clock.after(random.random() * 9000, resolve))); // others may hang

  const newKeys = (key?: string) => new IntentKeyHolder(() => key ?? newId(), clock.now);
  return {
    ...auth,
    life,
    clock,
    store,
    travel,
    byPhone,
    outbox,
    notices,
    isOnline,
    newKeys,
    writes: createWrites({ outbox, sendRequest, session, isOnline, newKeys, now: clock.now }),
    isReady: () => life.isAlive && outbox.snapshot.get().ready && session()?.key === outbox.outboxKey(),
    start(): void {
      void notices.load();
      void outbox.pruneKeptOutboxes();
      void auth.restore();
    },
  };
}
export type App = ReturnType<typeof startApp>;
