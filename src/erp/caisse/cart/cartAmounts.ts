import type { CaisseCatalog } from "@/contract/caisse";
import { type CaisseTotals, caisseOfflineTotals } from "@/contract/caisseTaxes";
import { round } from "@/core/round";
import type { CaisseCart, CaisseCartLine } from "./cart";

type Amounts = { lines: number[]; total: number };

/**
 * What a cart comes to, as the register shows prices. The price shown is rounded: a hundred of an article come to what the
 * tax engine says, as far as the phone has the catalogue. What is due the space says.
 */
export function cartAmounts({ lines }: CaisseCart, catalog?: CaisseCatalog): Amounts {
  const totals = totalsOf(lines, catalog);
  if (catalog && totals) {
    const shown = catalog.taxIncluded ? "total" : "untaxed";
    return { lines: totals.lines.map((line) => line[shown]), total: totals[shown] };
  }
  const amounts = lines.map(({ price, qty, discount = 0 }) => price * qty * (1 - discount / 100));
  const total = amounts.reduce((sum, amount) => sum + amount, 0);
  return { lines: amounts, total: round(total, 2) };
}

/** As the orders show it, taxes included. */
export const saleTotal = (cart: CaisseCart, catalog?: CaisseCatalog): number =>
  totalsOf(cart.lines, catalog)?.total ?? cartAmounts(cart).total;

/** Also of what is sold only with a network. Undefined: the phone lacks one of the articles. */
export function totalsOf(lines: CaisseCartLine[], catalog?: CaisseCatalog): CaisseTotals | undefined {
  if (!catalog) return undefined;
  const isInCart = ({ id }: { id: number }) => lines.some(({ productId }) => productId === id);
  const products = catalog.products.filter(isInCart).map((product) => ({ ...product, offlineSellable: true }));
  const totals = caisseOfflineTotals({ ...catalog, products }, lines);
  return totals.ok ? totals : undefined;
}
