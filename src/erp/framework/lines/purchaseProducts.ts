import type { PurchaseProduct } from "@/contract/achats";
import type { Money } from "@/contract/fields";
import { cents } from "@/core/round";
import { fetchAnswer, queryString } from "@/offline/reads";
import type { EditorLine, LineProduct } from "./lineValues";
import type { ProductSource } from "./products";

export type Buying = { vendor?: number; currency: string; cdfRate?: number | null };

/** What a vendor sells, at its prices: searched in the space, for bills and purchases. */
export function purchaseProducts(space: string, { vendor, currency, cdfRate }: Buying): ProductSource {
  const lineProduct = (product: PurchaseProduct): LineProduct => ({
    id: product.id,
    label: product.name,
    code: product.code ?? undefined,
    barcode: product.barcode ?? undefined,
    price: priceIn(currency, product.price, cdfRate),
    offer: product.price,
    uom: null,
    uomLabel: product.uom ?? undefined,
    taxPercent: product.taxPercent,
  });
  return {
    of: `${vendor ?? 0} ${currency} ${cdfRate ?? 0}`,
    search: async (q) => {
      const path = `/erp/${encodeURIComponent(space)}/achats/products${queryString({ q, vendor })}`;
      return (await fetchAnswer<PurchaseProduct[]>(path, {})).map(lineProduct);
    },
  };
}

/** Between dollars and francs at the company's rate. Any other price has to be typed: it comes as 0. */
export function priceIn(currency: string, { amount, currency: own }: Money, cdfRate?: number | null): number {
  if (own === currency) return amount;
  if (!cdfRate) return 0;
  if (own === "USD" && currency === "CDF") return Math.round(amount * cdfRate);
  return own === "CDF" && currency === "USD" ? cents(amount / cdfRate) : 0;
}

/**
 * The lines once their document has another currency: what was priced by its vendor follows, what was written stays. Without
 * a rate, a price that the space has keeps its number.
 */
export const linesIn = (currency: string, lines: EditorLine[], cdfRate?: number | null): EditorLine[] =>
  lines.map((line) => {
    if (!line.offer) return line;
    const listPrice = priceIn(currency, line.offer, cdfRate) || (line.id ? line.offer.amount : 0);
    return { ...line, listPrice, priceUnit: line.priceSet ? line.priceUnit : listPrice };
  });
