import { type CaisseCatalog, type CaisseOrder, caisseShownUnitPrice } from "@/contract/caisse";
import { round } from "@/core/round";
import { type CaisseCart, type CaisseCartLine, cartFingerprint } from "./cart";

/** What the register's catalogue asks for its products, by their ids. */
export type ListPrices = { prices: Map<number, number>; taxIncluded: boolean; step?: number }; // the currency's smallest
export type PricedCatalog = Pick<CaisseCatalog, "taxIncluded" | "products" | "currencyRounding">;

const CENT = 0.01;
const SLACK = 1e-9; // what decimals leave

export const listPricesOf = ({ products, taxIncluded, currencyRounding }: PricedCatalog): ListPrices => ({
  prices: new Map(products.map(({ id, price }) => [id, price.amount])),
  taxIncluded,
  step: currencyRounding,
});

/**
 * The platform rounds a line's total: worked back from it, the price of a small part is off by a multiple of that. The list
 * price was rounded too.
 */
const roundedOff = ({ qty, discount }: CaisseOrder["lines"][number], step = CENT): number =>
  Math.max(CENT, step / Math.abs(qty * (1 - (discount ?? 0) / 100)) + step / 2) + SLACK;

/** An order that was kept at its table, to go on with. */
export function cartOfOrder(order: CaisseOrder, list: ListPrices | undefined, newKey: () => string): CaisseCart {
  const { id, partner, table, customerCount } = order;
  const lines = order.lines.map((line): CaisseCartLine => {
    const listPrice = list?.prices.get(line.productId);
    const shown = caisseShownUnitPrice(line, list?.taxIncluded ?? true) ?? listPrice ?? line.unitPrice;
    const isSet = listPrice !== undefined && Math.abs(round(shown, 2) - listPrice) > roundedOff(line, list?.step);
    const price = isSet || listPrice === undefined ? round(shown, 2) : listPrice;
    return {
      key: newKey(),
      productId: line.productId,
      name: line.name,
      price,
      qty: line.qty,
      ...(line.note && { note: line.note }),
      ...(line.discount && { discount: line.discount }),
      ...(isSet && { priceSet: true }),
    };
  });
  const unlisted = list && lines.map(({ productId }) => productId).filter((productId) => !list.prices.has(productId));
  const cart = { lines, partner, tableId: table?.id ?? null, orderId: id, customerCount, unlisted };
  return { ...cart, kept: cartFingerprint(cart) };
}

/** As `kept` holds it. */
export const printOf = (order: CaisseOrder, list?: ListPrices): string =>
  cartFingerprint(cartOfOrder(order, list, () => ""));

/** A draft that was only looked at here. Elsewhere it may have grown since. */
export const isAsKept = (cart: CaisseCart): boolean => cart.kept === cartFingerprint(cart);
