// The till's own modules are put to the test here, not copies of them: nothing else below the domains may import one.
import { ApiError } from "@/core/apiError";
import type { Clock } from "@/core/async";
import type { SignOutNotice } from "@/core/auth/session";
import { cartKey, toOrderLines } from "@/erp/caisse/cart/cart";
import { cartOfScope } from "@/erp/caisse/cart/cartsKey";
import { createCarts } from "@/erp/caisse/cart/createCarts";
import { createSaleOutcome, formerSalesOf, saleScope } from "@/erp/caisse/cart/createSaleOutcome";
import { createCommit } from "@/erp/caisse/offline/createCommit";
import type { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import type { Outbox } from "@/offline/outbox/outbox";
import type { JournalEntry, WriteRequest } from "@/offline/outbox/records";
import type { Store } from "@/offline/outbox/storage";
import type { createWrites } from "@/offline/outbox/writes";

type Ports = {
  outbox: Outbox;
  store: Store;
  clock: Clock;
  writes: ReturnType<typeof createWrites>;
  newKeys(): IntentKeyHolder;
  newId(): string;
  isOnline(): boolean;
  isReady(): boolean;
  chance(probability: number): boolean;
  /** Is this sale in the space's own list? Only a look `now` sees what came since the last one. */
  isInSpace(n: number, now: boolean): boolean;
  newSale(): number;
  request(n: number): WriteRequest;
  hear(n: number, what: string, key?: string): void;
};

export const SHOP = "lac";
const COUNTER = cartKey(SHOP, 1);

export const reasonOf = (failure: unknown): string =>
  `failed ${failure instanceof ApiError ? failure.code : (failure as Error).stack}`;

/**
 * A cashier at one counter. Sale n is a cart with product n. It is charged until the app says that it is made, exactly as
 * far as it can tell, and the cashier looks into the space when the app can't. Meanwhile the next customers are served.
 */
export function createTill(ports: Ports) {
  const { outbox, store, clock, writes, newKeys, newId, isOnline, isReady, chance, isInSpace, newSale, request, hear } =
    ports;
  const carts = createCarts({
    store,
    outbox: { outboxKey: outbox.outboxKey, getOutbox: outbox.snapshot.get, wasSentLocked: outbox.wasSentLocked },
    clock,
  });
  const { cart, getCart, cartInHand, returnedCarts, cartsReady, cartsOwner } = carts;
  const { applySaleOutcome, closeSale, confirmVerified } = createSaleOutcome({ outbox, carts });
  const commit = createCommit({
    carts,
    enqueue: (_, body, label) =>
      outbox.enqueue({
        id: body.clientKey,
        request: { method: "POST", path: `/erp/${SHOP}/offline-orders`, body },
        label,
        kind: "caisse_sale",
      }),
  });
  let keys = newKeys();
  let isBusy = false;

  const follow = () => {
    carts.syncCarts();
    carts.reconcileQueuedCarts();
  };
  follow();
  outbox.snapshot.subscribe(follow);

  const isMine = () => isReady() && cartsReady() && cartsOwner() === outbox.outboxKey();
  const inflight = () => outbox.snapshot.get().inflight;
  const saleIn = ({ request: { body } }: JournalEntry) => (body as { n: number }).n;

  /** What the sale screen does with a sale that ended in the background. */
  async function applyOutcome(entry: JournalEntry): Promise<void> {
    const result = await applySaleOutcome(entry, cartOfScope(entry.scope!), true);
    if (result) hear(saleIn(entry), result === "refused" ? "refused" : "made", entry.id);
  }

  async function verify(entry: JournalEntry): Promise<void> {
    const n = saleIn(entry);
    const key = cartOfScope(entry.scope!);
    const isMade = isInSpace(n, true);
    hear(n, isMade ? "made" : "refused", entry.id);
    await confirmVerified(entry);
    if (isMade && getCart(key).lines[0]?.productId === n) cart.clear(key);
  }

  async function chargeOnline(key: string, n: number): Promise<void> {
    const journal = { label: `#${n}`, scope: saleScope(key) };
    const { body, ...sale } = request(n);
    const order = { ...(body as object), lines: toOrderLines(getCart(key)), partnerId: null, orderId: null };
    cart.setLocked(key, true);
    try {
      const result = await writes.onlineWrite({ ...sale, body: order }, keys, { journal });
      hear(n, result.status, result.id);
      await closeSale(key, result.id);
    } catch (failure) {
      hear(n, reasonOf(failure));
    }
    cart.setLocked(key, false);
  }

  async function chargeOffline(key: string, n: number): Promise<void> {
    const clientKey = newId();
    const body = { ...(request(n).body as object), clientKey } as unknown as Parameters<typeof commit>[2];
    await commit(SHOP, key, body, `#${n}`).then(
      () => hear(n, "queued", clientKey),
      (failure) => hear(n, reasonOf(failure)),
    );
  }

  async function sell(): Promise<void> {
    if (!isMine()) return;
    const { done, pending } = formerSalesOf(inflight(), COUNTER);
    for (const entry of done) await applyOutcome(entry);
    for (const { entry, state } of pending) if (state === "unknown") await verify(entry);
    if (done.length || !isMine()) return;

    const [back] = returnedCarts(COUNTER);
    if (back && chance(0.5)) cart.takeUp(back);
    const key = cartInHand(COUNTER);
    const { queuedSale, held, lines } = getCart(key);
    if (queuedSale && held) {
      const isThere = isInSpace(held.lines[0]!.productId, true);
      return isThere ? cart.clear(key) : cart.restore(key, held);
    }
    let n = lines[0]?.productId;
    if (n && isInSpace(n, false)) return cart.clear(key);
    if (!n) {
      n = newSale();
      cart.add(key, { id: n, name: `#${n}`, price: 1 });
    }
    if (chance(0.3)) keys = newKeys(); // the payment screen was opened anew
    await (isOnline() ? chargeOnline(key, n) : chargeOffline(key, n));
  }

  return {
    async sell(): Promise<void> {
      if (isBusy) return;
      isBusy = true;
      await sell().finally(() => {
        isBusy = false;
      });
    },
    signedOut: (notice: SignOutNotice): Promise<void> => carts.forgetCarts(notice),
  };
}
