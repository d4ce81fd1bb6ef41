// The lines of commercial documents: invoices, sales and purchase orders.
import { type Product, products, type Tax, taxes, units, vendorPrice } from "./domains/products";
import { cents, converted, moneyIn, sum } from "./money";
import type { Space } from "./people";
import { notFound } from "./refusals";

export type Line = {
  id: number; // within its document
  kind: "product" | "section" | "note";
  productId: number | null; // a priced line without one is a free line
  label: string;
  quantity: number;
  uomId: number | null;
  unitPrice: number;
  discount: number; // per cent
  taxIds: number[];
};
export type GivenLine = {
  id?: number;
  displayType?: "line_section" | "line_note";
  productId?: number;
  label?: string;
  quantity: number;
  uomId?: number;
  priceUnit?: number;
  discount?: number;
  taxIds?: number[];
};
/** What a document's lines are priced by. With a vendor, they are bought. */
export type Pricing = {
  currency: string;
  vendorId?: number;
  isAnew?: boolean; // a stored line that comes without its price is priced again
};

/** A line that is missing goes. One that comes with its id keeps what it leaves out, unless it became another product. */
export function mergedLines(space: Space, given: GivenLine[], pricing: Pricing, former: Line[] = []): Line[] {
  let lastId = Math.max(0, ...former.map(({ id }) => id));
  return given.map(({ id, displayType, productId, quantity, priceUnit, ...line }) => {
    const known = id ? (former.find((one) => one.id === id) ?? notFound()) : undefined;
    const kept = known?.productId === (productId ?? null) ? known : undefined;
    const own = { id: known?.id ?? ++lastId, productId: productId ?? null, quantity };
    const label = line.label ?? kept?.label;
    if (displayType) {
      const kind = displayType === "line_note" ? "note" : "section";
      return { ...own, kind, label: label ?? "", uomId: null, unitPrice: 0, discount: 0, taxIds: [] };
    }
    const product = productId ? products(space).get(productId) : undefined;
    return {
      ...own,
      kind: "product",
      label: label ?? product?.name ?? "",
      uomId: line.uomId ?? kept?.uomId ?? product?.uomId ?? null,
      unitPrice: priceUnit ?? (pricing.isAnew ? undefined : kept?.unitPrice) ?? priceOf(space, product, pricing),
      discount: line.discount ?? kept?.discount ?? 0,
      taxIds: line.taxIds ?? kept?.taxIds ?? usualTaxes(space, product, pricing).map((tax) => tax.id),
    };
  });
}

function priceOf(space: Space, product: Product | undefined, { currency, vendorId }: Pricing) {
  if (!product) return 0;
  const price = vendorId ? vendorPrice(product, vendorId) : product.price;
  return converted(space, price, space.currency, currency);
}

/** The product's own; a line without a product gets the first tax there is. */
function usualTaxes(space: Space, product: Product | undefined, { vendorId }: Pricing): Tax[] {
  const ofSale = (product?.taxIds ?? [1]).map((id) => taxes(space).get(id));
  if (!vendorId) return ofSale;
  return ofSale.flatMap(
    ({ percent }) => taxes(space).where((tax) => tax.use === "purchase" && tax.percent === percent)[0] ?? [],
  );
}

/** Each tax is rounded on each line, so that a document adds up to the cent. A tax inside the price lowers the subtotal. */
function amountsOf(space: Space, { quantity, unitPrice, discount, taxIds }: Line) {
  const price = cents(quantity * unitPrice * (1 - discount / 100));
  const own = taxIds.map((id) => taxes(space).get(id));
  const inside = own.filter((tax) => tax.priceInclude);
  const insidePercent = sum(inside, (tax) => tax.percent);
  const partInside = ({ percent }: Tax) => cents((price * percent) / (100 + insidePercent));
  const subtotal = cents(price - sum(inside, partInside));
  return {
    subtotal,
    taxes: own.map((tax) => ({
      name: tax.name,
      amount: tax.priceInclude ? partInside(tax) : cents((subtotal * tax.percent) / 100),
    })),
  };
}

export function totalsOf(space: Space, lines: Line[]) {
  const amounts = lines.map((line) => amountsOf(space, line));
  const taxRows = amounts.flatMap((line) => line.taxes);
  const untaxed = sum(amounts, (line) => line.subtotal);
  return { untaxed, taxRows, total: cents(untaxed + sum(taxRows, (tax) => tax.amount)) };
}

/** The members that every document's answer has. */
export function slip(space: Space, lines: Line[], currency: string) {
  const { untaxed, taxRows, total } = totalsOf(space, lines);
  const names = [...new Set(taxRows.map(({ name }) => name))];
  return {
    lines: lines.map((line) => {
      const uom = units(space).find(line.uomId)?.name ?? null;
      return {
        ...line,
        name: line.label,
        uom,
        detail: uom,
        subtotal: moneyIn(space, amountsOf(space, line).subtotal, currency),
        taxes: line.taxIds
          .map((id) => taxes(space).get(id))
          .map(({ id, name, percent, priceInclude }) => ({ id, label: name, percent, priceInclude })),
      };
    }),
    untaxed: moneyIn(space, untaxed, currency),
    taxes: names
      .map((name) => ({
        label: name,
        amount: sum(
          taxRows.filter((tax) => tax.name === name),
          (tax) => tax.amount,
        ),
      }))
      .filter(({ amount }) => amount)
      .map(({ label, amount }) => ({ label, amount: moneyIn(space, amount, currency) })),
    total: moneyIn(space, total, currency),
  };
}
