import type { CaisseOrderInput } from "@/contract/caisse";
import type { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import type { Outbox } from "@/offline/outbox/outbox";
import type { JournalEntry } from "@/offline/outbox/records";
import { placeOf, toOrderLines } from "./cart";
import { cartOfScope, saleScope } from "./cartsKey";
import type { createCarts } from "./createCarts";

export { saleScope };

/** "sending": its answer may still come. "unknown": the space can't tell; the cashier must look. */
export type PendingSale = { entry: JournalEntry; state: "sending" | "unknown" };
/**
 * closed: the cart is empty, and the sale no longer noted. kept: the phone could not store the empty cart, so the sale
 * stays noted. changed: the cart holds another sale by now. refused: the cart may be corrected.
 */
export type SaleResult = "closed" | "kept" | "changed" | "refused" | "unknown";

export const isUnknownSale = ({ outcome }: JournalEntry): boolean =>
  outcome?.status === "failed" && outcome.error.code === "idempotency_write_unknown";

const isPending = (entry: JournalEntry): boolean => !entry.outcome || isUnknownSale(entry);
const asPending = (entry: JournalEntry): PendingSale => ({ entry, state: entry.outcome ? "unknown" : "sending" });

export function pendingSaleOf(inflight: JournalEntry[], cartKey: string): PendingSale | null {
  const scope = saleScope(cartKey);
  const entry = inflight.find((each) => each.scope === scope && isPending(each));
  return entry ? asPending(entry) : null;
}

/** The sales of a counter that were left without an answer: its next customers have other carts. */
export function formerSalesOf(inflight: JournalEntry[], counter: string) {
  const left = inflight.filter(({ scope, live }) => scope && !live && placeOf(cartOfScope(scope)) === counter);
  return { pending: left.filter(isPending).map(asPending), done: left.filter((entry) => !isPending(entry)) };
}

/** Usually one. More when the phone refused to store what became of the one before. */
export function doneSalesOf(inflight: JournalEntry[], cartKey: string): JournalEntry[] {
  const scope = saleScope(cartKey);
  return inflight.filter((each) => each.scope === scope && each.outcome && !isUnknownSale(each));
}

/** A sale of this cart, or of its order in another one, has no outcome yet or wasn't applied. */
export const isOnItsWay = (inflight: JournalEntry[], cartKey: string, orderId: number): boolean =>
  inflight.some(
    ({ scope, request }) =>
      scope === saleScope(cartKey) || (!!scope && !!orderId && (request.body as CaisseOrderInput).orderId === orderId),
  );

type Ports = {
  outbox: Pick<Outbox, "snapshot" | "endDirect" | "leaveDirect" | "flushDirect" | "claimDirectOutcome">;
  carts: Pick<ReturnType<typeof createCarts>, "cart" | "cartsReady" | "getCart" | "saveCarts" | "onSaved">;
};

/** Ties the sales that the outbox notes to the carts that they came from. */
export function createSaleOutcome({ outbox, carts }: Ports) {
  const { endDirect, leaveDirect, flushDirect, claimDirectOutcome } = outbox;
  const { cart, cartsReady, getCart, saveCarts } = carts;
  const inflight = () => outbox.snapshot.get().inflight;
  let unstored = new Set<string>(); // sales made whose empty cart the phone refused to store

  // Let go unsaved, a cart comes back with its sale: that must stay noted, or it would be charged again.
  carts.onSaved((isStored) => {
    if (!isStored) unstored = new Set();
    for (const id of unstored) void endDirect(id);
    unstored.clear();
  });

  /** The sale is made: first the empty cart is stored, then the sale forgotten, so that no stop in between charges it again. */
  async function closeSale(cartKey: string, id: string): Promise<"closed" | "kept"> {
    // Noted for somebody else: the answer came after a new sign-in, and the cart under this key is theirs.
    if (!inflight().some((entry) => entry.id === id)) return "kept";
    cart.clear(cartKey);
    const mine = unstored; // another one by then, if the carts were let go meanwhile
    if (await saveCarts()) {
      await endDirect(id);
      return "closed";
    }
    mine.add(id);
    await leaveDirect(id);
    void flushDirect();
    return "kept";
  }

  /** Does the cart still hold what was sent? Table, guests and payments don't count. */
  function sameSale(cartKey: string, body: Partial<CaisseOrderInput> | undefined): boolean {
    const now = getCart(cartKey);
    return (
      JSON.stringify(toOrderLines(now)) === JSON.stringify(body?.lines ?? []) &&
      (now.partner?.id ?? null) === (body?.partnerId ?? null) &&
      (now.orderId ?? null) === (body?.orderId ?? null)
    );
  }

  /** What became of a sale, applied to its cart once. Undefined: nothing to apply, or not yet. `isLeft`: nobody waits for it. */
  async function applySaleOutcome(
    entry: JournalEntry,
    cartKey: string,
    isLeft = false,
  ): Promise<SaleResult | undefined> {
    if (isUnknownSale(entry)) return "unknown";
    const claimed = cartsReady() ? claimDirectOutcome(entry.id) : null;
    if (!claimed) return undefined;
    const { id, outcome, request } = claimed;
    if (outcome?.status === "failed") {
      cart.giveBack(cartKey, isLeft ? "refused" : undefined);
      if (isLeft) await saveCarts(); // a stop in between would put it into the next customer's hand
      void endDirect(id); // the cashier hears of it before it is forgotten
      return "refused";
    }
    if (!getCart(cartKey).lines.length || sameSale(cartKey, request.body as CaisseOrderInput))
      return closeSale(cartKey, id);
    if (isLeft) cart.giveBack(cartKey, "unsure");
    await endDirect(id);
    return "changed";
  }

  /** The cashier has looked into the space. What is charged next is a new sale, under a new key. */
  async function confirmVerified({ id, scope }: JournalEntry, keys?: IntentKeyHolder): Promise<void> {
    keys?.forget();
    if (scope && inflight().some((entry) => entry.id === id)) {
      cart.giveBack(cartOfScope(scope), keys ? undefined : "unsure"); // with keys it is being charged right now
      if (!keys) await saveCarts();
    }
    await endDirect(id);
  }

  return { closeSale, sameSale, applySaleOutcome, confirmVerified };
}
