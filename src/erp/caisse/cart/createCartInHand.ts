import type { JournalEntry } from "@/offline/outbox/records";
import { type CaisseCart, isAtCounter, isBlank, nextCartKey, placeOf } from "./cart";
import { saleScope } from "./cartsKey";

type Ports = { keys(): string[]; getCart(key: string): CaisseCart; inflight(): JournalEntry[] };

/**
 * Which cart a table or a counter sells into. A table has one. At the counter the next customer gets a cart of their own
 * while a sale is on its way. One that comes back waits until somebody takes it up: no more than one is ever begun.
 */
export function createCartInHand({ keys, getCart, inflight }: Ports) {
  /** Its sale was left without an answer, or has one that the cart doesn't know yet. */
  const isAway = (key: string) => inflight().some(({ scope, live }) => scope === saleScope(key) && !live);
  const filledAt = (place: string) =>
    keys().filter((key) => placeOf(key) === place && !isBlank(getCart(key)) && !isAway(key));

  function cartInHand(place: string): string {
    if (!isAtCounter(place)) return place;
    const begun = filledAt(place).find((key) => !getCart(key).returned);
    if (begun) return begun;
    let free = place;
    for (let number = 2; isAway(free) || !isBlank(getCart(free)); number++) free = nextCartKey(place, number);
    return free;
  }
  return {
    cartInHand,
    /** Those that came back to a counter. */
    returnedCarts: (place: string): string[] =>
      isAtCounter(place) ? filledAt(place).filter((key) => key !== cartInHand(place)) : [],
  };
}
