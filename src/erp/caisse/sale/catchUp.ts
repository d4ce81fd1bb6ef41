import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaisseOrder, CaisseOrderLine } from "@/contract/caisse";
import { phoneClock, within } from "@/core/async";
import { isOnline } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { type ListPrices, listPricesOf } from "../cart/cartOfOrder";
import { cart, getCart } from "../cart/carts";
import { readOrder } from "../requests";

const PATIENCE = 4000; // milliseconds that a table waits for its dishes' prices

/** The cart takes up its order as it is now. True: others have changed it since. */
export function takeUp(cartKey: string, order: CaisseOrder, prices?: ListPrices): boolean {
  const { kept, sent } = getCart(cartKey);
  cart.load(cartKey, order, prices);
  return ![kept, sent].includes(getCart(cartKey).kept);
}

/**
 * A dish may be newer than the phone's catalogue: only its list price tells whether the order's was typed in. True: the
 * catalogue was asked for, and the order may have changed meanwhile.
 */
export async function learnDishes(space: string, configId: number, { lines }: CaisseOrder): Promise<boolean> {
  const queryKey = caisseKeys.catalog(space, configId);
  const catalog = queryClient.getQueryData<CaisseCatalog>(queryKey);
  const isNew = ({ productId }: CaisseOrderLine) => !catalog?.products.some(({ id }) => id === productId);
  if (!catalog || catalog.truncated || !lines.some(isNew)) return false;
  await within(phoneClock, PATIENCE, queryClient.refetchQueries({ queryKey }, { cancelRefetch: false }));
  return true;
}

/**
 * Just before a table's order is kept or charged: the cart takes up what others have changed of it since this phone read
 * it last. True: they did, and nobody here has seen the new total yet. What can't be read isn't sent: it would undo theirs.
 */
export async function catchUp(space: string, configId: number, cartKey: string): Promise<boolean> {
  const { orderId } = getCart(cartKey);
  if (!orderId || !isOnline()) return false;
  let order = await readOrder(space, orderId);
  if (await learnDishes(space, configId, order)) order = await readOrder(space, orderId);
  if (getCart(cartKey).orderId !== orderId) return true; // emptied meanwhile
  if (order.state !== "draft") return false; // the space refuses it, and says why
  const catalog = queryClient.getQueryData<CaisseCatalog>(caisseKeys.catalog(space, configId));
  putAnswer(caisseKeys.order(space, orderId), order);
  return takeUp(cartKey, order, catalog && listPricesOf(catalog));
}
