import { ATTENTE_RETOUR_CONNEXION_MS } from "@/core/auth/signInReturn";

// A page in the phone's browser answers the app with a link: as the result of the browser, as a link that opens a screen,
// or both. Each answer reaches whoever waits for it, once.

export type ReturnChannel = "jeton" | "retour" | "lecture";
type Waiter = { received: string | null; accepts: (query: string) => boolean; wake: () => void };
type Listener = (query: string) => void;

const waiters = new Map<ReturnChannel, Waiter>();
const listeners = new Map<ReturnChannel, Listener>();
const delivered = new Set<string>();

export const requeteDe = (address: string): string => /^[^?]*\?([^#]*)/.exec(address)?.[1] ?? "";

/** False for a code that was delivered before; an answer without one always counts. */
function takeCode(channel: ReturnChannel, query: string): boolean {
  const code = new URLSearchParams(query).get("code");
  if (!code) return true;
  const name = `${channel}:${code}`;
  if (delivered.has(name)) return false;
  delivered.add(name);
  return true;
}

/** Opens the browser and waits for its answer, by whichever way; null: none came. */
export async function attendreRetour(
  channel: ReturnChannel,
  open: () => Promise<string | null | undefined>,
  accepts: (query: string) => boolean = () => true,
): Promise<string | null> {
  const waiter: Waiter = { received: null, accepts, wake: () => undefined };
  waiters.set(channel, waiter); // before the browser opens: a link may come first
  const address = await open().catch(() => null);
  if (address && waiter.received === null) {
    const query = requeteDe(address);
    if (accepts(query) && takeCode(channel, query)) waiter.received = query;
  }
  if (waiter.received === null) {
    await new Promise<void>((done) => {
      waiter.wake = done;
      setTimeout(done, ATTENTE_RETOUR_CONNEXION_MS);
    });
  }
  if (waiters.get(channel) === waiter) waiters.delete(channel);
  return waiter.received;
}

/** A link that came to the app. Nobody waits or listens: it is dropped. */
export function signalerLien(channel: ReturnChannel, query: string): void {
  const waiter = waiters.get(channel);
  if (waiter) {
    if (!waiter.accepts(query) || waiter.received !== null || !takeCode(channel, query)) return;
    waiter.received = query;
    waiter.wake();
    return;
  }
  const listener = listeners.get(channel);
  if (listener && takeCode(channel, query)) listener(query);
}

export function ecouterLiens(channel: ReturnChannel, listener: Listener): () => void {
  listeners.set(channel, listener);
  return () => {
    if (listeners.get(channel) === listener) listeners.delete(channel);
  };
}
