import type { CaisseOrderInput } from "@/contract/caisse";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { saleScope } from "./cart/createSaleOutcome";
import { offlineSalesOf, stuckSalesOf } from "./offline/offlineSale";

/**
 * How many offline sales this phone still holds: on their way, or stuck. `session`: of one session only. `sending`: orders
 * sent with a network whose answer was lost; a session closed meanwhile would refuse them.
 */
export function useHeldSales(space: string, session?: number) {
  const { items, failed, inflight } = useOutbox();
  const held = { pending: items, failed };
  return {
    waiting: offlineSalesOf(held, space, session).length,
    stuck: stuckSalesOf(held, space, session).length,
    sending: inflight.filter(
      ({ scope, outcome, request }) =>
        scope?.startsWith(saleScope(`${space}:`)) &&
        !outcome &&
        (!session || (request.body as CaisseOrderInput).sessionId === session),
    ).length,
  };
}
