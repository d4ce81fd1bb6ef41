import { isOpenSale, type JournalEntry } from "@/offline/outbox/records";
import { journalKey, type Store } from "@/offline/outbox/storage";
import { type CaisseCart, cartFingerprint } from "./cart";
import { cartsKeyOf, saleScope } from "./cartsKey";

/** `isKept`: its sale was charged and isn't known to be made, so nothing else knows what was sold. */
export async function readCarts<Kept extends { cart: CaisseCart }>(store: Store, owner: string) {
  const carts = ((await store.readJSON(cartsKeyOf(owner))) ?? {}) as Record<string, Kept>;
  const journal = ((await store.readJSON(journalKey(owner))) ?? []) as JournalEntry[];
  const charged = (key: string) => journal.filter(({ scope }) => scope === saleScope(key));
  const isKept = (key: string) => !!carts[key]?.cart.queuedSale || charged(key).some(isOpenSale);
  const isMade = (key: string) => charged(key).length > 0 && !isKept(key); // and the cart doesn't know it yet
  return { carts: Object.entries(carts), isKept, isMade };
}

/** One's own sign-out takes the carts off the phone, but for those of a sale not known to be made. What can't be read stays. */
export async function eraseCarts(store: Store, owner: string): Promise<void> {
  const { carts, isKept } = await readCarts(store, owner);
  const kept = carts.filter(([key]) => isKept(key));
  await (kept.length ? store.putJSON(cartsKeyOf(owner), Object.fromEntries(kept)) : store.takeOut(cartsKeyOf(owner)));
}

/** How many of those that it takes hold what neither a sale nor a table's order holds: one that was refused, say. */
export async function countUnsold(store: Store, owner: string): Promise<number> {
  const { carts, isKept, isMade } = await readCarts(store, owner);
  const isUnsold = (cart: CaisseCart) => cart.lines.length > 0 && cart.kept !== cartFingerprint(cart);
  return carts.filter(([key, { cart }]) => !isKept(key) && !isMade(key) && isUnsold(cart)).length;
}
