import type { JournalEntry } from "@/offline/outbox/records";
import { type CaisseCart, isAtCounter, isBlank, nextCartKey, placeOf } from "./cart";
import { saleScope } from "./cartsKey";

type Ports = { keys(): string[]; getCart(key: string): CaisseCart; inflight(): JournalEntry[] };

/**
 * Which cart a table or a counter sells into. A table has one. At the counter the next customer gets a cart of their own
 * while a sale is on its way. It stays in hand until it is empty; only then comes back what was refused meanwhile.
 */
export function createCartInHand({ keys, getCart, inflight }: Ports) {
  const inHand = new Map<string, string>(); // by the counter

  /** Its sale was left without an answer, or has one that the cart doesn't know yet. */
  const isAway = (key: string) => inflight().some(({ scope, live }) => scope === saleScope(key) && !live);

  const takeInHand = (key: string) => void inHand.set(placeOf(key), key);

  function freeCart(place: string): string {
    let key = place;
    for (let number = 2; isAway(key) || !isBlank(getCart(key)); number++) key = nextCartKey(place, number);
    return key;
  }

  function cartInHand(place: string): string {
    if (!isAtCounter(place)) return place;
    const last = inHand.get(place) ?? place;
    const isBegun = (key: string) => !isBlank(getCart(key)) && !isAway(key);
    const begun = isBegun(last) ? last : keys().find((key) => placeOf(key) === place && isBegun(key));
    const next = begun ?? (isAway(last) ? freeCart(place) : last);
    inHand.set(place, next);
    return next;
  }
  return {
    cartInHand,
    isInHand: (key: string): boolean => cartInHand(placeOf(key)) === key,
    takeInHand,
    freeCart,
    forgetHands: () => inHand.clear(),
  };
}
