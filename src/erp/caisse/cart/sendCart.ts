import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseOrder, CaisseOrderInput } from "@/contract/caisse";
import { fate } from "@/offline/outbox/fate";
import type { IntentKeys } from "@/offline/outbox/phoneOutbox";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { refreshCaisse, submitOrder } from "../requests";
import { toOrderLines } from "./cart";
import { cart, getCart, saveCarts } from "./carts";
import { closeSale, saleScope } from "./saleOutcome";

type Order = Pick<CaisseOrderInput, "sessionId" | "payments" | "draft"> & { tableId: number | null };

/**
 * Sends a cart to the space: paid, or to be kept at its table. The outbox notes it before it leaves; when the answer is
 * lost, the cart stays locked until its fate is known, so that nothing is ordered or charged twice. Only an order that
 * stands at its table already is sent only once: later it would undo what colleagues have put to it by then. It is left to
 * the person, and its next reading shows what arrived.
 * Undefined: the space had it already, and what it made of it was never heard.
 */
export async function sendCart(
  space: string,
  cartKey: string,
  { sessionId, payments, tableId, draft }: Order,
  label: string, // among the pending sends
  keys: IntentKeys,
): Promise<CaisseOrder | undefined> {
  const earlier = getCart(cartKey).sent;
  cart.noteSent(cartKey);
  cart.setLocked(cartKey, true);
  const now = getCart(cartKey);
  const once = !!(draft && now.orderId);
  if (once) await saveCarts(); // after a stop, what was sent tells apart what arrived from what a colleague did
  const body: CaisseOrderInput = {
    sessionId,
    lines: toOrderLines(now),
    payments,
    partnerId: now.partner?.id ?? null,
    tableId: now.tableId ?? tableId,
    customerCount: now.customerCount,
    orderId: now.orderId,
    draft,
  };
  let order: CaisseOrder | undefined;
  try {
    const result = await submitOrder(space, body, keys, { label, scope: saleScope(cartKey), once });
    await closeSale(cartKey, result.id);
    if (result.status === "sent") order = result.data;
    if (order) putAnswer(caisseKeys.order(space, order.id), order);
    return order;
  } catch (failure) {
    if (fate(failure) === "refused") cart.forgetSent(cartKey, earlier);
    throw failure;
  } finally {
    keys.forget(); // the journal finishes what had no answer, and the cart stays locked until then
    cart.setLocked(cartKey, false);
    void refreshCaisse(queryClient, space, order);
  }
}
