import { useOutbox } from "@/offline/outbox/useOutbox";
import { offlineSalesOf, stuckSalesOf } from "./sale/offlineSale";

/** How many offline sales this phone still holds: on their way, or stuck. `session`: of one session only. */
export function useHeldSales(space: string, session?: number) {
  const { items, failed } = useOutbox();
  const held = { pending: items, failed };
  return {
    waiting: offlineSalesOf(held, space, session).length,
    stuck: stuckSalesOf(held, space, session).length,
  };
}
