import type { CaisseOrder } from "@/contract/caisse";
import { type Clock, serial } from "@/core/async";
import type { SignOutNotice } from "@/core/auth/session";
import type { OutboxSnapshot } from "@/offline/outbox/records";
import type { Store } from "@/offline/outbox/storage";
import {
  type CaisseCart,
  type CaisseCartLine,
  type CartProduct,
  cartFingerprint,
  EMPTY_CART,
  guestsOf,
  isAtCounter,
  isBlank,
  type PaymentLine,
  placeOf,
  withLine,
  withListPrices,
  withoutMark,
  withProduct,
  withQty,
} from "./cart";
import { cartOfOrder, type ListPrices } from "./cartOfOrder";
import { cartsKeyOf } from "./cartsKey";
import { createCartInHand } from "./createCartInHand";
import { pendingSaleOf } from "./createSaleOutcome";
import { eraseCarts, readCarts } from "./eraseCarts";
import { mergedCart, wholeCart } from "./mergedCart";

type Ports = {
  store: Store;
  outbox: {
    outboxKey(): string | null;
    getOutbox(): Pick<OutboxSnapshot, "ready" | "pending" | "failed" | "inflight">;
    wasSentLocked(id: string): boolean;
  };
  clock: Clock;
};
type Kept = { cart: CaisseCart; at: number }; // at: its last change

export const CART_MAX_AGE = 7 * 86_400_000;
const SAVE_DELAY = 250;
const SAVE_RETRY = 5000;
const READ_PAUSE = 500;

const numberOf = ({ key }: CaisseCartLine) => Number(key.slice(1)) || 0;

/**
 * The carts of the person whose outbox is attached. A cart whose sale is on its way is locked; one that is becoming an
 * offline sale is marked with that sale's key, so that a phone that dies meanwhile neither loses nor doubles it.
 */
export function createCarts({ store, outbox, clock }: Ports) {
  const inTurn = serial(); // the last write asked for must be the one that stays
  const locked = new Set<string>(); // being sent or stored right now
  const committing = new Set<string>();
  const touched = new Set<string>(); // changed since this person's carts began to load
  const followers = new Map<string, Set<() => void>>();
  const refusals = new Set<(key: string) => void>();
  const savings = new Set<(isStored: boolean) => void>();
  const sales = new Map<string, number>(); // that each cart has seen out
  let owner: string | null = null;
  let isLoaded = false;
  let carts = new Map<string, Kept>();
  let lastLine = 0;
  let stopTimer: (() => void) | undefined;

  const newLineKey = () => `l${++lastLine}`;
  const getCart = (key: string): CaisseCart => carts.get(key)?.cart ?? EMPTY_CART;
  const { cartInHand, returnedCarts } = createCartInHand({
    keys: () => [...carts.keys()],
    getCart,
    inflight: () => outbox.getOutbox().inflight,
  });
  const tell = (key: string) => {
    for (const follow of [...(followers.get(key) ?? [])]) follow();
  };
  const tellAll = () => {
    for (const key of [...followers.keys()]) tell(key);
  };

  /** Another one once the cart was charged, kept at its table or emptied. */
  const saleOf = (key: string): number => sales.get(key) ?? 0;
  const endSale = (key: string) => void sales.set(key, saleOf(key) + 1);

  function schedule(delay = SAVE_DELAY): void {
    stopTimer ??= clock.after(delay, () => void saveCarts());
  }
  function disarm(): boolean {
    const wasArmed = !!stopTimer;
    stopTimer?.();
    stopTimer = undefined;
    return wasArmed;
  }

  function put(key: string, cart: CaisseCart | undefined): void {
    if (cart) carts.set(key, { cart, at: clock.now() });
    else carts.delete(key);
    touched.add(key);
    tell(key);
    if (key !== placeOf(key)) tell(placeOf(key)); // another cart may come into hand there
    schedule();
  }

  /** Its sale is on its way, or may still come through. */
  const isCartLocked = (key: string) => locked.has(key) || !!pendingSaleOf(outbox.getOutbox().inflight, key);
  const isCartMarked = (key: string) => !!getCart(key).queuedSale && !committing.has(key);
  /** What a person does to a cart. Refused while its sale is on its way. */
  function change(key: string, next: (cart: CaisseCart) => CaisseCart): void {
    if (isCartLocked(key) || isCartMarked(key)) for (const hear of [...refusals]) hear(key);
    else put(key, next(getCart(key)));
  }

  /** Writes all carts as they are now. False: the phone doesn't hold them, or they are no longer this person's. */
  async function saveCarts(): Promise<boolean> {
    disarm();
    const key = owner;
    if (!key || !isLoaded) return false;
    const record = Object.fromEntries([...carts].filter(([, { cart }]) => !isBlank(cart)));
    try {
      await inTurn(() => store.putJSON(cartsKeyOf(key), record));
    } catch {
      console.warn("[caisse] panier non gardé sur le téléphone");
      if (owner === key) schedule(SAVE_RETRY);
      return false;
    }
    if (owner !== key) return false;
    for (const hear of [...savings]) hear(true);
    return true;
  }

  function startAnew(next: string | null): void {
    for (const key of carts.keys()) endSale(key);
    owner = next;
    isLoaded = false;
    carts = new Map();
    touched.clear();
    for (const hear of [...savings]) hear(false);
    tellAll();
  }

  async function load(key: string, mine: typeof carts, now: number): Promise<void> {
    let stored: Awaited<ReturnType<typeof readCarts<Kept>>>;
    try {
      stored = await inTurn(() => readCarts<Kept>(store, key));
    } catch {
      // Unreadable is not empty: these may be sales. Nothing is written over them, and they are read again.
      clock.after(READ_PAUSE, () => void (carts === mine && load(key, mine, now)));
      return;
    }
    if (carts !== mine) return; // somebody else's by now
    const filled = stored.carts.filter(([, kept]) => Array.isArray(kept?.cart?.lines) && !isBlank(kept.cart));
    // Of two that are begun at a counter, the one changed last is in hand: the other may have been left.
    for (const [place, kept] of filled.sort(([, a], [, b]) => b.at - a.at)) {
      // A sale may be money taken: until it is known to be made, its cart is never too old.
      const isOld = now - kept.at > CART_MAX_AGE;
      if (isOld && !stored.isKept(place)) continue;
      if (touched.has(place) && !kept.cart.queuedSale) continue; // half a sale goes before a cart changed meanwhile
      carts.set(place, isOld ? { ...kept, at: now } : kept); // refused, it stays as a cart like any other
      if (isOld) touched.add(place);
      const { lines, held } = kept.cart;
      lastLine = Math.max(lastLine, ...[...lines, ...(held?.lines ?? [])].map(numberOf));
    }
    isLoaded = true;
    tellAll();
    reconcileQueuedCarts();
    if (touched.size) schedule();
  }

  /** Follows the outbox to whoever is signed in. */
  function syncCarts(now = clock.now()): void {
    const key = outbox.outboxKey();
    if (key === owner) return;
    if (stopTimer) void saveCarts();
    startAnew(key);
    if (key) void load(key, carts, now);
  }

  /** Empties the carts whose offline sale reached the outbox. Gives those where it was cut short before. */
  function reconcileQueuedCarts(): string[] {
    const { ready, pending, failed } = outbox.getOutbox();
    if (!isLoaded || !ready || owner !== outbox.outboxKey()) return [];
    const cutShort: string[] = [];
    for (const [key, { cart }] of [...carts]) {
      const { queuedSale } = cart;
      if (!queuedSale || committing.has(key)) continue;
      const isTaken = [...pending, ...failed].some(({ id }) => id === queuedSale) || outbox.wasSentLocked(queuedSale);
      if (isTaken) put(key, undefined);
      else cutShort.push(key);
    }
    // Two are begun at a counter, where the phone couldn't store that one came back: it waits.
    for (const key of [...carts.keys()])
      if (!getCart(key).returned && returnedCarts(placeOf(key)).includes(key)) cart.giveBack(key, "unsure");
    return cutShort;
  }

  /** Changes typed last outlive a session that the server ended; one's own sign-out takes the carts off the phone. */
  async function forgetCarts({ reason, principalKey }: Pick<SignOutNotice, "reason" | "principalKey">): Promise<void> {
    if (reason === "server" && stopTimer) await saveCarts();
    disarm();
    locked.clear();
    startAnew(null);
    if (reason === "user" && principalKey) await inTurn(() => eraseCarts(store, principalKey)).catch(() => undefined);
  }

  const cart = {
    /** Gives the key of the line that the product went to. `priced`: its price was typed in. */
    add(key: string, product: CartProduct, quantity = 1, priced = false): string {
      const added = withProduct(getCart(key), product, quantity, priced, newLineKey);
      change(key, () => added.cart);
      return added.key;
    },
    setQty: (key: string, line: string, quantity: number) => change(key, (now) => withQty(now, line, quantity)),
    /** Null: the list price again. */
    setPrice: (key: string, line: string, price: number | null, listPrice: number) =>
      change(key, (now) => withLine(now, line, { price: price ?? listPrice, priceSet: price !== null })),
    update: (key: string, line: string, fields: Partial<Pick<CaisseCartLine, "note" | "discount">>) =>
      change(key, (now) => withLine(now, line, fields)),
    setPartner: (key: string, partner: CaisseCart["partner"]) => change(key, (now) => ({ ...now, partner })),
    setCustomers: (key: string, count: number) => change(key, (now) => ({ ...now, customerCount: guestsOf(count) })),
    /** What was changed here of this very order stays. */
    load: (key: string, order: CaisseOrder, prices?: ListPrices) =>
      change(key, (now) => {
        const draft = cartOfOrder(order, prices, newLineKey);
        return now.orderId === order.id && now.lines.length ? mergedCart(now, draft) : draft;
      }),
    noteShare: (key: string, isShare: CaisseCart["isShare"]) => change(key, (now) => ({ ...now, isShare })),
    /** A share that wasn't charged: what was taken off comes back. Gives that. */
    loadWhole(key: string, order: CaisseOrder, prices?: ListPrices): CaisseCartLine[] {
      const whole = wholeCart(getCart(key), cartOfOrder(order, prices, newLineKey));
      change(key, () => whole.cart);
      return whole.back;
    },
    /** The register's prices have changed. A sale on its way stays as it was sent. */
    reprice(key: string, prices: Map<number, number>): void {
      if (!isCartLocked(key) && !isCartMarked(key)) put(key, withListPrices(getCart(key), prices));
    },
    reset: (key: string, tableId: number | null) =>
      change(key, () => {
        endSale(key);
        return { ...EMPTY_CART, tableId };
      }),

    // Whatever the cart's lock or mark says: for those who settle a sale.
    clear(key: string): void {
      endSale(key);
      put(key, undefined);
    },
    markQueued: (key: string, clientKey: string, held: CaisseCart) =>
      put(key, { ...EMPTY_CART, queuedSale: clientKey, held: withoutMark(held) }),
    restore: (key: string, held: CaisseCart) => put(key, withoutMark(held)),
    /** Charged so, or only chosen. At a table the next to pay may be another guest. */
    notePayment(key: string, payment: PaymentLine[], isCharged: boolean): void {
      if (!isAtCounter(key)) return;
      const { lines, ...now } = getCart(key);
      put(key, { ...now, payment, lines: isCharged ? lines.map((line) => ({ ...line, charged: true })) : lines });
    },
    noteSent: (key: string) => put(key, { ...getCart(key), sent: cartFingerprint(getCart(key)) }),
    /** What left last was refused: it never arrived. `earlier`: what had left before, and may have. */
    forgetSent: (key: string, earlier?: string) => put(key, { ...getCart(key), sent: earlier }),
    /** Its sale was refused, or nobody can say what became of it: it can be charged again. `returned`: after it was left. */
    giveBack(key: string, returned?: CaisseCart["returned"]): void {
      const cart = getCart(key);
      const waits = isAtCounter(key) && cart.lines.length > 0;
      carts.delete(key); // behind what was begun meanwhile
      put(key, { ...cart, sent: undefined, returned: waits ? returned : undefined });
    },
    /** It comes into hand, unless another one is begun. */
    takeUp(key: string): void {
      if (isBlank(getCart(cartInHand(placeOf(key))))) put(key, { ...getCart(key), returned: undefined });
    },
    setLocked(key: string, isOn: boolean): void {
      if (isOn) locked.add(key);
      else if (locked.delete(key)) tell(key); // who waited for it looks again
    },
  };

  return {
    cart,
    getCart,
    cartsReady: () => isLoaded,
    cartsOwner: () => owner,
    changedAt: (key: string): number => carts.get(key)?.at ?? 0,
    cartInHand,
    returnedCarts,
    saleOf,
    /** For what the space answers late. False: the cart is the next customer's by now, or another order's. */
    saleInHand(key: string): () => boolean {
      const [mine, sale, { orderId }] = [carts, saleOf(key), getCart(key)];
      // One empty cart may give way to another: the customer is the same.
      const isTheirs = (inHand: string) => inHand === key || [inHand, key].every((each) => isBlank(getCart(each)));
      return () =>
        carts === mine &&
        isTheirs(cartInHand(placeOf(key))) &&
        saleOf(key) === sale &&
        getCart(key).orderId === orderId;
    },
    isCartLocked,
    isCartMarked,
    beginQueuedSale: (key: string) => void committing.add(key),
    endQueuedSale: (key: string) => void committing.delete(key),
    isQueuedSaleCommitting: (key: string) => committing.has(key),
    saveCarts,
    saveIfChanged: () => (stopTimer ? saveCarts() : undefined),
    syncCarts,
    reconcileQueuedCarts,
    forgetCarts,
    /** Called after each change of this cart, and when another person's carts come. */
    followCart(key: string, follow: () => void): () => void {
      const mine = followers.get(key) ?? new Set();
      followers.set(key, mine.add(follow));
      return () => {
        mine.delete(follow);
        if (!mine.size && followers.get(key) === mine) followers.delete(key);
      };
    },
    /** Told whenever the phone has taken all carts, or they were let go without it. */
    onSaved: (hear: (isStored: boolean) => void) => void savings.add(hear),
    /** Told when a change was refused, with the cart's key. */
    onLockedWrite(hear: (key: string) => void): () => void {
      refusals.add(hear);
      return () => void refusals.delete(hear);
    },
  };
}
