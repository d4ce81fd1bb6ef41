import { serial } from "./async";

// The platform's time, which a change of the phone's clock doesn't move back. Offline sales are dated with it.
type ClockRecord = { seen: number; offset: number | null }; // seen: the highest time handed out; offset: platform less phone
type Ports = {
  store: { getJSON(key: string): Promise<unknown>; setJSON(key: string, value: unknown): Promise<void> };
  now(): number; // the phone's
};

const KEY = "tembra.caisse.clock";
const MARGIN = 2000;
const DAY = 86_400_000;
const AGREEMENT = 60_000;

const isRecord = (stored: unknown): stored is ClockRecord => typeof (stored as ClockRecord | null)?.seen === "number";

const isFar = (a: number, b: number | null | undefined, distance: number) =>
  typeof b !== "number" || Math.abs(a - b) > distance;

export function createServerClock({ store, now }: Ports) {
  const inTurn = serial();
  let held: ClockRecord | undefined;
  let candidate: number | undefined; // a jump of more than a day, until a second answer confirms it

  async function record(): Promise<ClockRecord> {
    if (held) return held;
    const stored = await store.getJSON(KEY);
    held = isRecord(stored) ? stored : { seen: typeof stored === "number" ? stored : 0, offset: null };
    return held;
  }

  async function keep(next: ClockRecord): Promise<void> {
    held = next;
    await store.setJSON(KEY, next);
  }

  /** One answer's date. A jump of more than a day waits for a second answer that agrees. */
  async function noteServerTime(serverTime: number, phoneTime = now()): Promise<void> {
    if (!Number.isFinite(serverTime) || serverTime <= 0) return;
    await inTurn(async () => {
      const { seen, offset } = await record();
      const found = serverTime - phoneTime;
      if (Math.abs(found) > DAY && isFar(found, offset, DAY) && isFar(found, candidate, AGREEMENT)) {
        candidate = found;
        return;
      }
      candidate = undefined;
      const hasMoved = offset === null || Math.abs(found - offset) >= MARGIN;
      const ranAhead = seen > serverTime + MARGIN;
      if (hasMoved || ranAhead)
        await keep({ seen: ranAhead ? serverTime : Math.max(seen, serverTime), offset: hasMoved ? found : offset });
    });
  }

  /** `phone`: the corrected time of the phone's clock; `now`: the same, but never lower than a time handed out before. */
  const clockRead = (phoneTime = now()): Promise<{ now: number; phone: number }> =>
    inTurn(async () => {
      const { seen, offset } = await record();
      const phone = phoneTime + (offset ?? 0);
      if (phone > seen) await keep({ seen: phone, offset });
      return { now: Math.max(phone, seen), phone };
    });

  return {
    noteServerTime,
    clockRead,
    clockNow: async (phoneTime = now()): Promise<number> => (await clockRead(phoneTime)).now,
    /** Forgets what is held in memory, as a new start of the app does. */
    __resetClock(): void {
      held = undefined;
      candidate = undefined;
    },
  };
}
