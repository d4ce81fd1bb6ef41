import { useEffect } from "react";
import type { Principal } from "@/contract/mobile";
import { localStore } from "@/core/localStore";
import { observable } from "@/core/observable";

// Who has seen the presentation on this phone. Not told by name: each person is a fingerprint.

type OnboardingRecord = { v: 1; seen: Record<string, number> }; // when they last left it
const KEY = "tembra.onboarding";
const MOST = 50; // people

const record = observable<{ held: OnboardingRecord | null }>({ held: null });
let reading: Promise<void> | undefined;

const isRecord = (value: unknown): value is OnboardingRecord => {
  const { v, seen } = (value ?? {}) as Partial<OnboardingRecord>;
  return v === 1 && typeof seen === "object" && seen !== null;
};

/** Read once; from then on what is held here is the truth. */
const load = (): Promise<void> =>
  (reading ??= localStore.getJSON(KEY).then((kept) => {
    record.set({ held: isRecord(kept) ? kept : { v: 1, seen: {} } });
  }));

/** An employee's login counts as typed in any case, and in one space only. */
export const personKey = (principal: Principal): string =>
  principal.kind === "account"
    ? `account:${principal.id}`
    : `space:${principal.space.id}:${principal.login.trim().toLowerCase()}`;

const hex = (value: number) => (value >>> 0).toString(16).padStart(8, "0");
/** Two 32-bit hashes of the text, as 16 hexadecimal digits. */
export function fingerprint(text: string): string {
  let first = 0x811c9dc5;
  let second = 0x5ad1e806;
  for (let at = 0; at < text.length; at++) {
    const unit = text.charCodeAt(at);
    first = Math.imul(first ^ unit, 0x01000193);
    second = Math.imul(second ^ unit, 0x5bd1e995) ^ (second >>> 15);
  }
  return hex(first) + hex(second);
}

/** Null until the record is read. */
export function useOnboardingSeen(principal: Principal | null): boolean | null {
  const held = record.useValue((state) => state.held);
  useEffect(() => void load(), []);
  if (!principal) return false;
  return held && fingerprint(personKey(principal)) in held.seen;
}

/** Never fails: at worst the person sees the presentation again. */
export async function markOnboardingSeen(principal: Principal): Promise<void> {
  await load();
  const all = { ...record.get().held?.seen, [fingerprint(personKey(principal))]: Date.now() };
  const newest = Object.entries(all).sort(([, a], [, b]) => b - a);
  const held: OnboardingRecord = { v: 1, seen: Object.fromEntries(newest.slice(0, MOST)) };
  record.set({ held });
  await localStore.setJSON(KEY, held);
}
