import type { CaisseOrderInput, CaissePaymentMethod } from "@/contract/caisse";
import type { JournalEntry } from "@/offline/outbox/records";
import { say } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useCaisseCatalog, useCaisseConfig } from "../data";
import type { CaisseCart } from "./cart";
import { saleTotal } from "./cartAmounts";

/**
 * By what a cashier knows a sale again: its total, as the orders show it, and because two may come to the same, the customer
 * and what was paid with besides cash. Without its lines, what was received.
 */
export function useSaleAmount(space: string, configId: number) {
  const { format } = useMoneyFormat();
  const { data: config } = useCaisseConfig(space, configId);
  const { data: catalog } = useCaisseCatalog(space, configId);
  return (cart: CaisseCart, sent?: JournalEntry): string => {
    const { payments = [] } = (sent?.request.body ?? {}) as Partial<CaisseOrderInput>;
    const received = payments.reduce((sum, { amount }) => sum + amount, 0);
    const total = format(saleTotal(cart, catalog) || received, catalog?.currency ?? config?.currency ?? "USD");
    const isNamed = ({ id, isCash }: CaissePaymentMethod) =>
      !isCash && cart.payment?.some(({ methodId }) => methodId === id);
    const methods = config?.paymentMethods.filter(isNamed).map(({ name }) => name) ?? [];
    const details = say(cart.partner?.name, ...methods);
    return details ? `${total} (${details})` : total;
  };
}
