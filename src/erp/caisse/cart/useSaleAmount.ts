import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaisseOrderInput } from "@/contract/caisse";
import type { JournalEntry } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { totalsOf } from "./cartAmounts";
import { getCart } from "./carts";
import { cartOfScope } from "./cartsKey";

/** By what a cashier knows a sale again: its total, as the orders show it. Without its lines, what was received. */
export function useSaleAmount(space: string, configId: number) {
  const { format } = useMoneyFormat();
  return ({ scope = "", request }: JournalEntry): string => {
    const catalog = queryClient.getQueryData<CaisseCatalog>(caisseKeys.catalog(space, configId));
    const { payments = [] } = request.body as CaisseOrderInput;
    const received = payments.reduce((sum, { amount }) => sum + amount, 0);
    return format(totalsOf(getCart(cartOfScope(scope)).lines, catalog)?.total || received, catalog?.currency ?? "USD");
  };
}
