import { serial } from "./async";
import { localStore } from "./localStore";

// The platform's time, which a change of the phone's clock doesn't move back. Offline sales are dated with it.
type ClockRecord = { seen: number; offset: number | null }; // seen: the highest time handed out; offset: platform less phone

const KEY = "tembra.caisse.clock";
const MARGIN = 2000;
const DAY = 86_400_000;
const AGREEMENT = 60_000;

const inTurn = serial();
let held: ClockRecord | undefined;
let candidate: number | undefined; // a jump of more than a day, until a second answer confirms it

const isRecord = (stored: unknown): stored is ClockRecord => typeof (stored as ClockRecord | null)?.seen === "number";

async function record(): Promise<ClockRecord> {
  if (held) return held;
  const stored = await localStore.getJSON<unknown>(KEY);
  held = isRecord(stored) ? stored : { seen: typeof stored === "number" ? stored : 0, offset: null };
  return held;
}

async function keep(next: ClockRecord): Promise<void> {
  held = next;
  await localStore.setJSON(KEY, next);
}

const isFar = (a: number, b: number | null | undefined, distance: number) =>
  typeof b !== "number" || Math.abs(a - b) > distance;

export const serverTimeOf = (headers: Headers): number => Date.parse(headers.get("date") ?? "");

/** One answer's date. A jump of more than a day waits for a second answer that agrees. */
export async function noteServerTime(serverTime: number, phoneTime = Date.now()): Promise<void> {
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
export const clockRead = (phoneTime = Date.now()): Promise<{ now: number; phone: number }> =>
  inTurn(async () => {
    const { seen, offset } = await record();
    const phone = phoneTime + (offset ?? 0);
    if (phone > seen) await keep({ seen: phone, offset });
    return { now: Math.max(phone, seen), phone };
  });

export const clockNow = async (phoneTime = Date.now()): Promise<number> => (await clockRead(phoneTime)).now;

/** Forgets what is held in memory, as a new start of the app does. */
export function __resetClock(): void {
  held = undefined;
  candidate = undefined;
}
