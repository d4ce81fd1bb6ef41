import type { Clock } from "@/core/async";

type Timer = { at: number; order: number; run(): void };

/** Random numbers from 0 up to 1, the same ones for the same seed. */
export function createRandom(seed: number) {
  let state = seed >>> 0;
  function random(): number {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }
  return {
    random,
    chance: (probability: number): boolean => random() < probability,
    pick: <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)]!,
    pickWeighted<T>(list: readonly [weight: number, T][]): T {
      let left = random() * list.reduce((sum, [weight]) => sum + weight, 0);
      return list.find(([weight]) => (left -= weight) < 0)![1];
    },
    /** Each step has numbers of its own, so that leaving one out leaves the others as they were. */
    startStep(step: number): void {
      state = Math.imul(seed + 1, 0x9e3779b1) ^ Math.imul(step + 1, 0x85ebca6b);
    },
  };
}
export type Random = ReturnType<typeof createRandom>;

const promisesRest = () => new Promise<void>((resolve) => setImmediate(resolve));

/** Time that moves only when told; between two timers all promises come to rest. */
export function createTime() {
  const start = 1_800_000_000_000;
  const timers = new Set<Timer>();
  let now = start;
  let order = 0;

  function nextUntil(until: number): Timer | undefined {
    let next: Timer | undefined;
    for (const timer of timers)
      if (timer.at <= until && (!next || timer.at < next.at || (timer.at === next.at && timer.order < next.order)))
        next = timer;
    return next;
  }

  return {
    now: () => now,
    seconds: () => (now - start) / 1000,
    after(ms: number, run: () => void) {
      const timer = { at: now + Math.max(0, ms), order: order++, run };
      timers.add(timer);
      return () => void timers.delete(timer);
    },
    async pass(ms: number): Promise<void> {
      const until = now + ms;
      await promisesRest();
      for (let next = nextUntil(until); next; next = nextUntil(until)) {
        timers.delete(next);
        now = Math.max(now, next.at);
        next.run();
        await promisesRest();
      }
      now = until;
    },
  } satisfies Clock & Record<string, unknown>;
}
export type Time = ReturnType<typeof createTime>;
