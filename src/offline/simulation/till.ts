import { ApiError } from "@/core/apiError";
import type { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import type { Outbox } from "@/offline/outbox/outbox";
import type { JournalEntry, WriteRequest } from "@/offline/outbox/records";
import type { Store } from "@/offline/outbox/storage";
import type { createWrites } from "@/offline/outbox/writes";

type Cart = { n: number; queuedSale?: string };

type Ports = {
  outbox: Outbox;
  store: Store;
  writes: ReturnType<typeof createWrites>;
  newKeys(): IntentKeyHolder;
  newId(): string;
  isOnline(): boolean;
  isReady(): boolean;
  chance(probability: number): boolean;
  /** Is this sale in the space's own list? Only a look `now` sees what came since the last one. */
  isInSpace(n: number, now: boolean): boolean;
  newSale(): number;
  request(n: number, path: string): WriteRequest;
  hear(n: number, what: string, key?: string): void;
};

const SCOPE = "caisse:1";

export const reasonOf = (failure: unknown): string =>
  `failed ${failure instanceof ApiError ? failure.code : (failure as Error).stack}`;

const isUnknown = ({ outcome }: JournalEntry) =>
  outcome?.status === "failed" && outcome.error.code === "idempotency_write_unknown";

/**
 * A point of sale with one cart, kept on the phone under the outbox's key. It charges the cart until the app says that
 * the sale is made, exactly as far as it can tell, and looks into the space when the app can't.
 */
export function createTill(ports: Ports) {
  const { outbox, store, writes, newKeys, newId, isOnline, isReady, chance, isInSpace, newSale, request, hear } = ports;
  const notClosed = new Set<string>(); // sales whose cart the phone refused to store closed: applied at the next start
  let cart: Cart | undefined;
  let owner: string | null = null; // the principal key that the cart lies under
  let keys = newKeys();
  let isBusy = false;

  const isMine = () => isReady() && outbox.outboxKey() === owner;

  async function put(next: Cart | undefined): Promise<boolean> {
    const key = owner;
    cart = next;
    if (!key) return false;
    return store.putJSON(`tembra.carts.${key}`, cart ?? null).then(
      () => outbox.outboxKey() === key,
      () => false,
    );
  }

  async function load(): Promise<void> {
    const key = outbox.outboxKey();
    const stored = await store.readJSON(`tembra.carts.${key}`).catch(() => null);
    if (outbox.outboxKey() !== key) return;
    cart = (stored as Cart | null) ?? undefined;
    owner = key;
  }

  async function close(id: string): Promise<void> {
    if (await put(undefined)) return outbox.endDirect(id);
    notClosed.add(id);
    await outbox.leaveDirect(id);
    void outbox.flushDirect();
  }

  async function applyOutcome(entry: JournalEntry): Promise<void> {
    const { n } = entry.request.body as { n: number };
    const outcome = outbox.claimDirectOutcome(entry.id)?.outcome;
    if (!outcome) return notClosed.has(entry.id) ? undefined : hear(n, "Error: an outcome that nobody can claim");
    const isMade = outcome.status !== "failed";
    hear(n, isMade ? "made" : "refused", entry.id);
    return isMade && (!cart || cart.n === n) ? close(entry.id) : outbox.endDirect(entry.id);
  }

  /** The cashier looks into the space, then says what became of it. */
  async function verify(entry: JournalEntry): Promise<void> {
    const { n } = entry.request.body as { n: number };
    keys.forget();
    hear(n, isInSpace(n, true) ? "made" : "refused", entry.id);
    await outbox.endDirect(entry.id);
  }

  /** A cart that was being queued when the app stopped. */
  async function reconcile({ n, queuedSale = "" }: Cart): Promise<void> {
    const { pending, failed } = outbox.snapshot.get();
    const isTaken = [...pending, ...failed].some(({ id }) => id === queuedSale) || outbox.wasSentLocked(queuedSale);
    await put(isTaken || isInSpace(n, true) ? undefined : { n });
  }

  async function chargeOnline(n: number): Promise<void> {
    const mine = owner;
    const journal = { label: `#${n}`, scope: SCOPE };
    const result = await writes.onlineWrite(request(n, "/sale"), keys, { journal }).catch((failure) => {
      hear(n, reasonOf(failure));
    });
    if (!result) return;
    hear(n, result.status, result.id);
    if (owner === mine) await close(result.id);
  }

  async function chargeOffline(n: number): Promise<void> {
    const mine = owner;
    const id = newId();
    if (!(await put({ n, queuedSale: id }))) {
      if (owner === mine) await put({ n });
      return;
    }
    const sale = { id, request: request(n, "/offline-sale"), label: `#${n}`, kind: "caisse_sale" as const };
    const queued = await outbox.enqueue(sale).catch((failure) => hear(n, reasonOf(failure)));
    if (queued) hear(n, "queued", id);
    if (owner === mine) await put(queued ? undefined : { n });
  }

  async function sell(): Promise<void> {
    if (outbox.outboxKey() !== owner) await load();
    if (!isMine()) return;
    const sales = outbox.snapshot.get().inflight.filter(({ scope }) => scope === SCOPE);
    const known = sales.find((entry) => entry.outcome && !isUnknown(entry));
    const open = sales.find((entry) => !entry.outcome || isUnknown(entry));
    if (known) await applyOutcome(known);
    if (open?.outcome) await verify(open);
    if (known || open || !isMine()) return;

    if (cart?.queuedSale) return reconcile(cart);
    if (cart && isInSpace(cart.n, false)) return void (await put(undefined));
    if (!cart) await put({ n: newSale() });
    if (!isMine() || !cart) return;
    if (chance(0.3)) keys = newKeys(); // the payment screen was opened anew
    await (isOnline() ? chargeOnline(cart.n) : chargeOffline(cart.n));
  }

  return {
    async sell(): Promise<void> {
      if (isBusy) return;
      isBusy = true;
      await sell().finally(() => {
        isBusy = false;
      });
    },
    forget(): void {
      cart = undefined;
      owner = null;
    },
  };
}
