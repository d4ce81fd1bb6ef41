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

  function cartInHand(place: string): string {
    if (!isAtCounter(place)) return place;
    const last = inHand.get(place) ?? place;
    const isBegun = (key: string) => !isBlank(getCart(key)) && !isAway(key);
    const begun = isBegun(last) ? last : keys().find((key) => placeOf(key) === place && isBegun(key));
    let next = begun ?? last;
    for (let number = 1; isAway(next); number++) next = number === 1 ? place : nextCartKey(place, number);
    inHand.set(place, next);
    return next;
  }
  return {
    cartInHand,
    isInHand: (key: string): boolean => cartInHand(placeOf(key)) === key,
    /** As the phone kept it. */
    takeInHand: (key: string) => void inHand.set(placeOf(key), key),
    forgetHands: () => inHand.clear(),
  };
}
