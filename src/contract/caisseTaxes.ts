// The amounts of a sale, as the ERP computes them: a phone without a network must ask for the same cents.
// The order of the operations is part of the result.
import type { CaisseCatalog, CaisseProduct, CaisseTax } from "./caisse";

export const CAISSE_TAX_AMOUNT_TYPES = ["percent", "fixed"] as const;
export const CAISSE_TAX_ROUNDINGS = ["round_per_line", "round_globally"] as const;
export const CAISSE_ROUNDING_METHODS = ["UP", "DOWN", "HALF-UP"] as const;
type RoundingMethod = (typeof CAISSE_ROUNDING_METHODS)[number];

type SaleLine = { productId: number; qty: number; discount?: number; price?: number }; // price: set at the register, as shown
type TotalledLine = Required<SaleLine> & { unitPrice: number; untaxed: number; total: number };
export type CaisseTotals = {
  ok: true;
  currency: string;
  lines: TotalledLine[];
  untaxed: number;
  tax: number;
  total: number;
  due: number; // in cash
};
export type CaisseTotalsRefusal = { ok: false; reason: "unknown_product" | "not_sellable"; productId: number };

const LARGE = 1e6;
const SLACK = 1e-9; // binary noise of a price typed in cents

/** To a multiple of `precision`. Values whose binary form lies just beside a tie round as their decimals say. */
export function caisseFloatRound(value: number, precision: number, method: RoundingMethod = "HALF-UP"): number {
  if (!precision || !value) return 0;
  const steps = value / precision;
  const sign = steps < 0 ? -1 : 1;
  const lastPlace = 2 ** (Math.log2(Math.abs(steps)) - 52);
  if (method === "UP") return Math.ceil(Math.abs(steps - sign * lastPlace)) * sign * precision;
  if (method === "DOWN") return Math.floor(Math.abs(steps + sign * lastPlace)) * sign * precision;
  const mended = steps + sign * lastPlace;
  return Math.sign(mended) * Math.floor(Math.abs(mended) + 0.5) * precision;
}

/** One line with its taxes. The last tax included in the price takes what rounding leaves. */
export function caisseComputeAll(
  taxes: Pick<CaisseTax, "amount" | "amountType" | "priceInclude">[],
  unitPrice: number,
  qty: number,
  rounding: number,
  taxRounding?: CaisseCatalog["taxRounding"],
): { totalExcluded: number; totalIncluded: number } {
  const precision = taxRounding === "round_globally" ? rounding * 0.00001 : rounding;
  const base = caisseFloatRound(unitPrice * qty, rounding);
  const included = taxes.filter(({ priceInclude }) => priceInclude);
  const checkpoint = included.findLast(({ amount }) => amount !== 0);
  const sumOf = (type: CaisseTax["amountType"]) =>
    included.filter(({ amountType }) => amountType === type).reduce((sum, { amount }) => sum + amount, 0);
  const fixed = Math.abs(qty) * sumOf("fixed");
  const totalExcluded = caisseFloatRound((base - fixed) / (1 + sumOf("percent") / 100), rounding);

  let total = totalExcluded;
  let carried = 0;
  for (const tax of taxes) {
    const { amount, amountType, priceInclude } = tax;
    const raw =
      tax === checkpoint
        ? base - (totalExcluded + carried)
        : amountType === "fixed"
          ? qty * amount
          : (totalExcluded * amount) / 100;
    const rounded = caisseFloatRound(caisseFloatRound(raw, precision), precision);
    if (tax === checkpoint) carried = 0;
    else if (priceInclude) carried += rounded;
    total += rounded;
  }
  return { totalExcluded, totalIncluded: caisseFloatRound(total, rounding) };
}

type PriceTerms = Pick<CaisseCatalog, "currencyRounding" | "taxRounding" | "taxIncluded">;

/** The unit price that shows as this price: the shown price is a straight line of it, measured at two points. */
export function caisseDisplayToUnit(
  shownPrice: number,
  taxes: CaisseTax[],
  { currencyRounding, taxRounding, taxIncluded }: PriceTerms,
): number {
  if (!taxes.length) return shownPrice;
  const shownAt = (unitPrice: number) => {
    const line = caisseComputeAll(taxes, unitPrice, 1, currencyRounding, taxRounding);
    return taxIncluded ? line.totalIncluded : line.totalExcluded;
  };
  const offset = shownAt(0);
  const slope = (shownAt(LARGE) - offset) / LARGE;
  return slope ? Math.round(((shownPrice - offset) / slope) * 1e6) / 1e6 : shownPrice;
}

/** A whole sale, or the first line that can't be sold without the space. */
export function caisseOfflineTotals(catalog: CaisseCatalog, lines: SaleLine[]): CaisseTotals | CaisseTotalsRefusal {
  const step = catalog.currencyRounding || 0.01;
  const products = new Map(catalog.products.map((product) => [product.id, product]));
  const taxById = new Map(catalog.taxes.map((tax) => [tax.id, tax]));
  const clean = cleaner(step);
  const totalled: TotalledLine[] = [];
  let included = 0;
  let excluded = 0;
  for (const line of lines) {
    const { productId, qty, discount = 0 } = line;
    const product = products.get(productId);
    if (!product) return { ok: false, reason: "unknown_product", productId };
    const taxes = product.taxIds.flatMap((taxId) => taxById.get(taxId) ?? []);
    if (!product.offlineSellable || taxes.length < product.taxIds.length)
      return { ok: false, reason: "not_sellable", productId };
    const price = line.price ?? product.price.amount;
    const unitPrice = unitPriceOf(product, price, taxes, { ...catalog, currencyRounding: step });
    const net = unitPrice * (1 - discount / 100);
    const { totalIncluded, totalExcluded } = caisseComputeAll(taxes, net, qty, step, catalog.taxRounding);
    included += totalIncluded;
    excluded += totalExcluded;
    const amounts = { untaxed: clean(totalExcluded), total: clean(totalIncluded) };
    totalled.push({ productId, qty, discount, price, unitPrice, ...amounts });
  }
  const total = caisseFloatRound(included, step);
  const { cashRounding } = catalog;
  const due = cashRounding?.rounding
    ? caisseFloatRound(caisseFloatRound(total, cashRounding.rounding, cashRounding.method), step)
    : total;
  return {
    ok: true,
    currency: catalog.currency,
    lines: totalled,
    untaxed: clean(caisseFloatRound(excluded, step)),
    tax: clean(caisseFloatRound(included - excluded, step)),
    total: clean(total),
    due: clean(due),
  };
}

const unitPriceOf = (product: CaisseProduct, price: number, taxes: CaisseTax[], terms: PriceTerms) =>
  Math.abs(price - product.price.amount) <= terms.currencyRounding / 2 + SLACK
    ? product.unitPrice
    : caisseDisplayToUnit(price, taxes, terms);

/** Takes the binary noise off multiples of the currency's step. */
function cleaner(step: number) {
  const scales = [1, 10, 100, 1e3, 1e4, 1e5, 1e6];
  const scale = scales.find((each) => Math.abs(step * each - Math.round(step * each)) < SLACK) ?? 1e6;
  return (value: number) => (Math.sign(value) * Math.round(Math.abs(value) * scale)) / scale || 0;
}
