import { ApiError } from "@/core/apiError";
import type { Clock } from "@/core/async";
import type { KindOfSession, Tokens, Vault } from "@/core/auth/session";
import { createLocalStore } from "@/core/createLocalStore";
import { createServerClock } from "@/core/createServerClock";
import type { Random, Time } from "@/offline/outbox/testing/time";
import { type Faults, FURTHEST } from "./faults";
import type { Space } from "./space";

/** What outlives the app: its key-value store, its secure store and its files. */
export type Phone = { records: Map<string, string>; vault: Map<string, string>; files: Map<string, string> };

const never = new Promise<never>(() => {});

/** One run of the app on the phone. Once it is stopped, nothing that it started goes on. */
export function createProcess(time: Time, { random, chance }: Random, faults: Faults, phone: Phone, space: Space) {
  const life = { isAlive: true };
  const clock: Clock = {
    now: () => time.now() + faults.clock,
    after: (ms, run) => time.after(ms, () => life.isAlive && run()),
  };

  async function disk<T>(refusal: number, work: () => T): Promise<T> {
    if (chance(0.3)) await new Promise<void>((resolve) => clock.after(random() * 200, resolve));
    if (!life.isAlive) return never;
    if (chance(faults.kill)) {
      if (chance(0.5)) work(); // stopped just before or just after
      life.isAlive = false;
      return never;
    }
    if (chance(refusal)) throw new Error("disk");
    return work();
  }

  const store = createLocalStore({
    get: (key) => disk(faults.read, () => phone.records.get(key) ?? null),
    set: (key, text) => disk(faults.write, () => void phone.records.set(key, text)),
    remove: (key) => disk(faults.write, () => void phone.records.delete(key)),
    removeByPrefix: () => never, // the outbox removes nothing so
  });

  const vault: Vault = {
    get: (key) => disk(0, () => phone.vault.get(key) ?? null),
    set: (key, text) => disk(0, () => void phone.vault.set(key, text)),
    remove: (key) => disk(0, () => void phone.vault.delete(key)),
  };

  const files = {
    uriOf: (path: string) => path,
    exists: async (uri: string) => phone.files.has(uri),
    copy: (uri: string, path: string) =>
      disk(faults.write, () => {
        const content = phone.files.get(uri);
        if (content === undefined) throw new Error("no such file");
        phone.files.set(path, uri === path ? "" : content); // a file copied onto itself is emptied
      }),
    async remove(folder: string): Promise<void> {
      if (!life.isAlive) return;
      for (const uri of [...phone.files.keys()]) if (uri.startsWith(`${folder}/`)) phone.files.delete(uri);
    },
  };

  const getJSON = async (key: string) => JSON.parse(phone.records.get(key) ?? "null"); // without it, nobody knows a write's age
  const { noteServerTime, clockNow } = createServerClock({ store: { ...store, getJSON }, now: clock.now });

  /** To the platform and back. Either way can fail, and the app gives up after `limit`: what hasn't arrived then never does. */
  const travel = <T>(limit: number, work: () => Promise<T> | T): Promise<T> =>
    new Promise<T>((resolve, reject) => {
      let isOver = false;
      const finish = (run: () => void) => {
        if (isOver || !life.isAlive) return;
        isOver = true;
        run();
      };
      const fail = () => finish(() => reject(new ApiError(0, "network")));
      const delay = () => (chance(faults.slow) ? random() * 100_000 : random() * 500);
      clock.after(limit, fail);
      if (!faults.online || Math.abs(faults.clock) > FURTHEST || chance(faults.drop / 2))
        return void clock.after(random() * 2000, fail);
      time.after(delay(), async () => {
        if (isOver || !life.isAlive) return;
        const answer = await work();
        if (!faults.online || chance(faults.drop)) clock.after(random() * 3000, fail);
        else
          clock.after(delay(), () =>
            finish(() => {
              void noteServerTime(time.now());
              resolve(answer);
            }),
          );
      });
    });

  /** A token says how long it lives; the phone counts that by its own clock. */
  const byPhone = <T extends Tokens | null>(tokens: T): T =>
    tokens && { ...tokens, expiresAt: tokens.expiresAt + faults.clock };

  const kinds = (["space_user", "account"] as const).map(
    (kind): KindOfSession => ({
      kind,
      storeKey: kind === "account" ? "tembra.session" : "tembra.spaceSession",
      fallbackKey: () => "?",
      renew: ({ refreshToken }) => travel(20_000, () => space.renew(refreshToken!)).then(byPhone),
      revoke: ({ accessToken }, current) =>
        travel(8000, () => space.revoke(current ?? accessToken)).catch(() => undefined),
    }),
  );

  return { life, clock, store, vault, files, travel, kinds, byPhone, clockNow };
}
export type Process = ReturnType<typeof createProcess>;
