import type { CaisseOfflineOrder } from "@/contract/caisseOffline";
import type { CaisseTotals } from "@/contract/caisseTaxes";
import type { CaisseCart } from "../cart/cart";

type Issuer = { company: string; configName: string; cashier: string };
/** The ticket of an offline sale, as the phone keeps it until the space has made its own. */
export type OfflineTicketView = Issuer &
  Pick<CaisseOfflineOrder, "clientKey" | "reference" | "soldAt" | "currency" | "total"> & {
    lines: { name: string; qty: number; price: number; discount: number; total: number }[];
    untaxed: number;
    tax: number;
    received: number;
    change: number;
    partner: string | null;
    rate: CaisseOfflineOrder["rate"];
  };

/** Outside the till's prefix: refreshing the till never drops a ticket. */
export const offlineTicketsKey = (space: string) => ["erp", space, "caisse-ticket"];
export const offlineTicketKey = (space: string, clientKey: string) => [...offlineTicketsKey(space), clientKey];
/** As tickets and notices show it: without the session. */
export const shortTicket = (reference: string): string => reference.split("-").slice(1).join("-");

export function offlineTicketOf(
  { clientKey, reference, soldAt, currency, total, cash, rate }: CaisseOfflineOrder,
  cart: CaisseCart,
  totals: CaisseTotals,
  issuer: Issuer,
): OfflineTicketView {
  const lines = cart.lines.map(({ name, qty, price, discount = 0 }, index) => {
    return { name, qty, price, discount, total: totals.lines[index]!.total };
  });
  const { untaxed, tax } = totals;
  const { received, change } = cash;
  const partner = cart.partner?.name ?? null;
  return {
    ...issuer,
    clientKey,
    reference,
    soldAt,
    lines,
    untaxed,
    tax,
    total,
    currency,
    received,
    change,
    partner,
    rate,
  };
}
