import type { Tokens } from "@/core/auth/session";
import type { Random, Time } from "@/offline/outbox/testing/time";
import type { Faults } from "./faults";

export type Person = { name: string; kind: "account" | "space_user" };
/** n: the intent that the write stands for. by: who made it. */
export type Body = { n: number; by: string; space: string; bad?: boolean; photo?: string };
export type Answer = { status: number; code?: string; data?: unknown };
export type Applied = Body & { who: string }; // who: in whose name it came

export type ServerSession = {
  id: number;
  person: Person;
  access: string;
  expires: number;
  refresh: string[];
  revoked?: true;
};

const MONEY = /sale|orders|payment/;

/** The platform: knows who is signed in, applies each key once, and answers as its faults say. */
export function createSpace(time: Time, { random, chance }: Random, faults: Faults, hasSteadyKeys: boolean) {
  const sessions: ServerSession[] = [];
  const applied: Applied[] = [];
  const doneKeys = new Map<string, number>(); // since when; those of ordinary writes are forgotten after a week
  const busyKeys = new Set<string>();
  const lostKeys = new Set<string>(); // the space can't tell what became of them
  const lifetime = chance(0.3) ? 45_000 : 900_000;
  let count = 0;

  function tokensOf(session: ServerSession): Tokens {
    const { person, id } = session;
    const subject = hasSteadyKeys || person.kind === "account" ? person.name : `${person.name}/${id}`;
    session.access = `${subject}|${++count}`;
    session.expires = time.now() + lifetime;
    session.refresh = [...session.refresh.slice(-1), `refresh${count}`]; // the former one works until this one was used
    return { accessToken: session.access, refreshToken: `refresh${count}`, expiresAt: session.expires };
  }

  const isForgotten = (key: string, path: string) =>
    !MONEY.test(path) && time.now() - (doneKeys.get(key) ?? time.now()) > 7 * 86_400_000;

  function refusal(token: string | null, key: string, path: string, body: Body): Answer | undefined {
    const session = sessions.find(({ access }) => access === token);
    if (!session) return { status: 401, code: "invalid_token" };
    if (session.revoked) return { status: 401, code: "session_revoked" };
    if (session.expires <= time.now()) return { status: 401, code: "token_expired" };
    if (chance(faults.server)) return { status: chance(0.7) ? 503 : 429, code: "error" };
    if (busyKeys.has(key)) return { status: 409, code: "idempotency_in_progress" };
    if (lostKeys.has(key)) return { status: 409, code: "idempotency_write_unknown" };
    if (doneKeys.has(key) && !isForgotten(key, path)) return { status: 409, code: "idempotency_write_done" };
    if (body.bad) return { status: 422, code: "validation_failed" };
    if (faults.closed === body.space) return { status: 403, code: "space_not_open" };
  }

  async function handle(token: string | null, key: string, path: string, body: Body): Promise<Answer> {
    const refused = refusal(token, key, path, body);
    if (refused) return refused;
    const who = sessions.find(({ access }) => access === token)!.person.name;
    busyKeys.add(key);
    await new Promise<void>((resolve) => time.after(chance(faults.slow) ? 90_000 * random() : 50, resolve));
    busyKeys.delete(key);
    if (chance(faults.unsure / 2)) {
      lostKeys.add(key); // stopped before it wrote
      return { status: 500, code: "error" };
    }
    applied.push({ ...body, who });
    doneKeys.set(key, time.now());
    if (chance(faults.unsure)) lostKeys.add(key);
    return chance(faults.server) ? { status: 500, code: "error" } : { status: 201, data: { n: body.n } };
  }

  return {
    applied,
    sessions,
    handle,
    signIn(person: Person): Tokens {
      const session: ServerSession = { id: ++count, person, access: "", expires: 0, refresh: [] };
      sessions.push(session);
      return tokensOf(session);
    },
    renew(refreshToken: string): Tokens | null {
      const session = sessions.find(({ refresh }) => refresh.includes(refreshToken));
      if (!session || session.revoked) return null;
      if (refreshToken === session.refresh.at(-1)) session.refresh = [refreshToken];
      return tokensOf(session);
    },
    revoke(accessToken: string): void {
      const session = sessions.find(({ access }) => access === accessToken);
      if (session) session.revoked = true;
    },
  };
}
export type Space = ReturnType<typeof createSpace>;
