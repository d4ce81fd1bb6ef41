import { isOpenSale, type JournalEntry } from "@/offline/outbox/records";
import { journalKey, type Store } from "@/offline/outbox/storage";
import type { CaisseCart } from "./cart";
import { cartsKeyOf, saleScope } from "./cartsKey";

type Stored = Record<string, { cart: CaisseCart }>;

/**
 * One's own sign-out takes the carts off the phone, but for those whose sale was charged and isn't known to be made:
 * nothing else knows what was sold. What can't be read stays.
 */
export async function eraseCarts(store: Store, owner: string): Promise<void> {
  const carts = ((await store.readJSON(cartsKeyOf(owner))) ?? {}) as Stored;
  const journal = ((await store.readJSON(journalKey(owner))) ?? []) as JournalEntry[];
  const scopes = journal.filter(isOpenSale).map(({ scope }) => scope);
  const kept = Object.entries(carts).filter(([key, { cart }]) => cart.queuedSale || scopes.includes(saleScope(key)));
  await (kept.length ? store.putJSON(cartsKeyOf(owner), Object.fromEntries(kept)) : store.takeOut(cartsKeyOf(owner)));
}
