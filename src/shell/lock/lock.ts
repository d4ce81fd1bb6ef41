import { onSignOut } from "@/core/auth";
import { type PhoneAnswer, type PromptTexts, phoneLock } from "@/core/device/phoneLock";
import { secureStorage } from "@/core/device/secure";
import { observable } from "@/core/observable";
import { steadyNow } from "@/core/steadyNow";

export type LockState = {
  ready: boolean; // read once
  enabled: boolean;
  available: boolean; // the phone has a fingerprint, a face or a code to ask for
  locked: boolean;
  covered: boolean; // hidden from the phone's list of recent apps
  authenticating: boolean;
  error: "lockout" | "failed" | null;
};

const KEY = "tembra.lock";
export const RELOCK_AFTER_MS = 120_000;
const PROMPT_SHOWS = 3000; // milliseconds, on a slow phone

const store = observable<LockState>({
  ready: false,
  enabled: false,
  available: false,
  locked: false,
  covered: false,
  authenticating: false,
  error: null,
});
let leftAt: Instant | undefined;
let question: { message: string; askedAt: number; answer: Promise<PhoneAnswer> } | undefined; // open
let loading: Promise<void> | undefined;

export const getLock = store.get;
export const subscribeLock = store.subscribe;
export const useLock = store.useValue;
export const lockActive = ({ enabled, available }: LockState = getLock()): boolean => enabled && available;

const isAvailable = () => phoneLock.isSet().catch(() => false);

/** Reads the lock once a run; `lockNow` closes it at a cold start. */
export function loadLock(lockNow: boolean): Promise<void> {
  loading ??= (async () => {
    const [enabled, available] = await Promise.all([
      secureStorage.get(KEY).then(
        (flag) => flag === "1",
        () => false,
      ),
      isAvailable(),
    ]);
    store.set({ ready: true, enabled, available, locked: lockNow && enabled && available });
  })();
  return loading;
}

export async function refreshAvailability(): Promise<void> {
  const available = await isAvailable();
  store.set(available ? { available } : { available, locked: false });
}

/**
 * The phone's question lies over the app. Whoever can touch the app has yet to see it, or never will: Android drops it
 * without an answer when they leave the app just then. So a second tap joins a new question, and replaces an older one.
 * An answer to another question counts for nothing: whoever opens the app doesn't turn its lock off.
 */
function ask(texts: PromptTexts): Promise<PhoneAnswer> {
  const { message } = texts;
  if (question?.message === message && steadyNow() - question.askedAt < PROMPT_SHOWS) return question.answer;
  const answer: Promise<PhoneAnswer> = phoneLock
    .ask(texts)
    .catch(() => "failed" as const)
    .then((given) => {
      if (question && question.answer !== answer) return question.message === message ? question.answer : given;
      question = undefined;
      store.set({ authenticating: false });
      if (given === "success" && leftAt) leftAt = now(); // they may be leaving: a power button can read fingerprints
      return given;
    });
  question = { message, askedAt: steadyNow(), answer };
  store.set({ authenticating: true });
  return answer;
}

/** One try to open the app. A phone that has lost its own lock lets its owner in. */
export async function unlock(texts: PromptTexts): Promise<boolean> {
  const answer = await ask(texts);
  if (answer === "success") store.set({ locked: false, error: null });
  else if (answer === "unavailable") store.set({ available: false, locked: false, error: null });
  else store.set({ error: answer === "cancel" ? null : answer });
  return !getLock().locked;
}

export async function setLockEnabled(enabled: boolean, texts: PromptTexts): Promise<boolean> {
  const { enabled: isEnabled, available } = getLock();
  if (enabled === isEnabled) return true;
  if (enabled && !available) return false;
  if (available && (await ask(texts)) !== "success") return false;
  try {
    await (enabled ? secureStorage.set(KEY, "1") : secureStorage.remove(KEY));
  } catch {
    return false;
  }
  store.set({ enabled, locked: false, error: null });
  return true;
}

/** The phone's clock can be set back; the other can't, but may stand still while the phone sleeps. */
type Instant = { clock: number; steady: number };
const now = (): Instant => ({ clock: Date.now(), steady: steadyNow() });

function wasAwayLong(since: Instant): boolean {
  const { clock, steady } = now();
  const away = clock - since.clock;
  return away < 0 || Math.max(away, steady - since.steady) >= RELOCK_AFTER_MS;
}

/** Follows the app to the background and back. The phone's own question may take it there too: its answer counts. */
export function onAppStateChange(state: string): void {
  if (state === "background" || state === "inactive") {
    if (state === "background") {
      leftAt ??= now();
      if (question) question.askedAt = Number.NEGATIVE_INFINITY; // Android may have dropped it
    }
    if (lockActive()) store.set({ covered: true });
  } else if (state === "active") {
    const isDue = leftAt !== undefined && wasAwayLong(leftAt);
    leftAt = undefined;
    store.set({ covered: false, locked: getLock().locked || (lockActive() && isDue) });
    void refreshAvailability();
  }
}

/** At the end of a session: the next person starts without a lock. */
export async function forgetLock(): Promise<void> {
  await secureStorage.remove(KEY).catch(() => undefined);
  store.set({ enabled: false, locked: false, covered: false, error: null });
}
onSignOut("after", forgetLock);
