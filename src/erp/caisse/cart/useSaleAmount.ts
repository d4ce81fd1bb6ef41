import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaisseOrderInput } from "@/contract/caisse";
import type { JournalEntry } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useCaisseConfig } from "../data";
import { saleTotal } from "./cartAmounts";
import { getCart } from "./carts";
import { cartOfScope } from "./cartsKey";

/** By what a cashier knows a sale again: its total, as the orders show it. Without its lines, what was received. */
export function useSaleAmount(space: string, configId: number) {
  const { format } = useMoneyFormat();
  const { data: config } = useCaisseConfig(space, configId);
  return ({ scope = "", request }: JournalEntry): string => {
    const catalog = queryClient.getQueryData<CaisseCatalog>(caisseKeys.catalog(space, configId));
    const { payments = [] } = request.body as CaisseOrderInput;
    const received = payments.reduce((sum, { amount }) => sum + amount, 0);
    const total = saleTotal(getCart(cartOfScope(scope)), catalog);
    return format(total || received, catalog?.currency ?? config?.currency ?? "USD");
  };
}
