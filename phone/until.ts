import { setTimeout as sleep } from "node:timers/promises";

const LIMIT_MS = 20_000; // a busy machine; what comes at all comes within a second

/** Waits for a state, as long as it takes, and gives what was found. `found` may throw: the last failure is told. */
export async function until<T>(what: string, found: () => T | Promise<T>, limitMs = LIMIT_MS): Promise<NonNullable<T>> {
  const endsAt = Date.now() + limitMs;
  let failure: unknown;
  while (Date.now() < endsAt) {
    try {
      const value = await found();
      if (value) return value as NonNullable<T>;
    } catch (thrown) {
      failure = thrown;
    }
    await sleep(10);
  }
  throw new Error(`Not within ${limitMs / 1000} s: ${what}`, { cause: failure });
}
