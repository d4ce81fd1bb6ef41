import { serial } from "@/core/async";
import { sessions } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";

/** A write that must not be made a second time while nobody knows whether it was made: a payment. */
export type HeldWrite = { key: string; body?: unknown; intent?: string; sentAt: number };

const MAX_AGE = 7 * 86_400_000;

const inTurn = serial();
const storeKey = () => `tembra.heldWrites.${sessions.current()?.key ?? ""}`;

async function change(place: string, write: HeldWrite | undefined): Promise<void> {
  const key = storeKey();
  await inTurn(async () => {
    const { [place]: _former, ...others } = (await localStore.getJSON<Record<string, HeldWrite>>(key)) ?? {};
    const recent = Object.entries(others).filter(([, { sentAt }]) => Date.now() - sentAt < MAX_AGE);
    await localStore.setJSON(key, { ...Object.fromEntries(recent), ...(write && { [place]: write }) });
  });
}

/** Noted before it leaves, so that an app that is killed meanwhile still knows. */
export const hold = (place: string, write: HeldWrite): Promise<void> => change(place, write);
export const release = (place: string): Promise<void> => change(place, undefined);

export const heldAt = (place: string): Promise<HeldWrite | undefined> =>
  inTurn(async () => (await localStore.getJSON<Record<string, HeldWrite>>(storeKey()))?.[place]);
