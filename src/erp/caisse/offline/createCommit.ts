import type { CaisseOfflineOrder } from "@/contract/caisseOffline";
import { ApiError } from "@/core/apiError";
import type { OutboxItem } from "@/offline/outbox/records";
import type { createCarts } from "../cart/createCarts";

type Ports = {
  carts: Pick<
    ReturnType<typeof createCarts>,
    "cart" | "getCart" | "saveCarts" | "cartsOwner" | "beginQueuedSale" | "endQueuedSale"
  >;
  enqueue(space: string, body: CaisseOfflineOrder, label: string): Promise<OutboxItem>;
};

/**
 * Moves a sale from its cart into the outbox. The phone may stop at any step: the marked cart is stored before the outbox
 * has the sale, and emptied only after, so the next start can tell which of the two holds it.
 */
export function createCommit({ carts, enqueue }: Ports) {
  const { cart, getCart, saveCarts, cartsOwner, beginQueuedSale, endQueuedSale } = carts;
  const running = new Map<string, Promise<OutboxItem>>();

  async function commit(space: string, cartKey: string, body: CaisseOfflineOrder, label: string): Promise<OutboxItem> {
    const held = getCart(cartKey);
    const owner = cartsOwner();
    const isMine = () => cartsOwner() === owner; // else the cart under this key is the next person's
    beginQueuedSale(cartKey);
    try {
      cart.markQueued(cartKey, body.clientKey, held);
      if (!(await saveCarts())) throw new ApiError(0, "outbox_not_saved", "Le téléphone n'a pas pu garder cette vente");
      const item = await enqueue(space, body, label);
      if (isMine()) {
        cart.clear(cartKey);
        await saveCarts();
      }
      return item;
    } catch (failure) {
      if (isMine()) {
        cart.restore(cartKey, held);
        await saveCarts();
      }
      throw failure;
    } finally {
      endQueuedSale(cartKey);
    }
  }

  /** A second call for the same cart joins the first. */
  return (space: string, cartKey: string, body: CaisseOfflineOrder, label: string): Promise<OutboxItem> => {
    const run = running.get(cartKey) ?? commit(space, cartKey, body, label).finally(() => running.delete(cartKey));
    running.set(cartKey, run);
    return run;
  };
}
