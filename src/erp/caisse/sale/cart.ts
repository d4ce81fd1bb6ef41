import { type CaisseLineInput, type CaisseOrder, caisseShownUnitPrice } from "@/contract/caisse";

export type CaisseCartLine = {
  key: string; // unique among all lines of this phone
  productId: number;
  name: string;
  price: number; // of one, before the discount, as the register shows prices
  qty: number;
  priceSet?: boolean; // typed in: sent with the order
  note?: string; // for the kitchen
  discount?: number; // per cent
};
/** Never changed in place. */
export type CaisseCart = {
  lines: CaisseCartLine[];
  partner: { id: number; name: string } | null;
  tableId: number | null;
  orderId: number | null; // the draft that the cart goes on with
  customerCount: number;
  kept?: string; // the print of the draft as it was taken up: while it is the cart's, nobody changed it on this phone
  queuedSale?: string; // the key of the offline sale that the cart is just becoming
  held?: CaisseCart; // with it: the cart as it was
};
export type CartProduct = { id: number; name: string; price: number };
/** What the register's catalogue asks for its products, by their ids. */
export type ListPrices = { prices: Map<number, number>; taxIncluded: boolean; step?: number }; // the currency's smallest

export const EMPTY_CART: CaisseCart = { lines: [], partner: null, tableId: null, orderId: null, customerCount: 0 };
const SAME_PRICE = 0.005;
const CENT = 0.01;
const SLACK = 1e-9; // what decimals leave

const rounded = (value: number, decimals: number) => Math.round(value * 10 ** decimals) / 10 ** decimals;

/** One cart for each register and table, or its counter. */
export const cartKey = (space: string, config: number, table?: number | null): string =>
  `${space}:${config}:${table ?? "comptoir"}`;

export const lineOf = (cart: CaisseCart, productId: number) => cart.lines.find((line) => line.productId === productId);
export const cartCount = ({ lines }: CaisseCart): number => lines.reduce((sum, { qty }) => sum + qty, 0);
export const lineTotal = ({ price, qty, discount = 0 }: Pick<CaisseCartLine, "price" | "qty" | "discount">): number =>
  price * qty * (1 - discount / 100);
/** As the register shows prices. What is due the space says, or the tax engine. */
export const cartTotal = ({ lines }: CaisseCart): number =>
  rounded(
    lines.reduce((sum, line) => sum + lineTotal(line), 0),
    2,
  );
export const cartQty = ({ lines }: CaisseCart, productId: number): number =>
  rounded(cartCount({ lines: lines.filter((line) => line.productId === productId) } as CaisseCart), 3);

/** Nothing in it that the phone must keep. A cart that only knows its table counts as such. */
export const isBlank = ({ lines, partner, orderId, customerCount, queuedSale }: CaisseCart): boolean =>
  !lines.length && !partner && !orderId && !customerCount && !queuedSale;

export const withoutMark = ({ queuedSale, held, ...cart }: CaisseCart): CaisseCart => cart;

/** The product joins its first line; with a price typed in, only a line that was typed in at the same price. */
export function withProduct(
  cart: CaisseCart,
  product: CartProduct,
  qty: number,
  isPriced: boolean,
  newKey: () => string,
): { cart: CaisseCart; key: string } {
  const fits = ({ productId, priceSet, price }: CaisseCartLine) =>
    productId === product.id && (!isPriced || (!!priceSet && Math.abs(price - product.price) < SAME_PRICE));
  const target = cart.lines.find(fits);
  if (target) return { cart: withLine(cart, target.key, { qty: rounded(target.qty + qty, 3) }), key: target.key };
  const { id, name, price } = product;
  const line = { key: newKey(), productId: id, name, price, qty, ...(isPriced && { priceSet: true }) };
  return { cart: { ...cart, lines: [...cart.lines, line] }, key: line.key };
}

export const withLine = (cart: CaisseCart, key: string, changes: Partial<CaisseCartLine>): CaisseCart => ({
  ...cart,
  lines: cart.lines.map((line) => (line.key === key ? { ...line, ...changes } : line)),
});

export const withQty = (cart: CaisseCart, key: string, qty: number): CaisseCart =>
  rounded(qty, 3) > 0
    ? withLine(cart, key, { qty: rounded(qty, 3) })
    : { ...cart, lines: cart.lines.filter((line) => line.key !== key) };

export const guestsOf = (count: number): number => Math.min(999, Math.max(0, Math.round(count) || 0));

/** The platform rounds a line's total. Worked back from it, the price of a small part is off by a multiple of that. */
const roundedOff = ({ qty, discount }: CaisseOrder["lines"][number], step = CENT): number =>
  Math.max(CENT, step / Math.abs(qty * (1 - (discount ?? 0) / 100))) + SLACK;

/** An order that was kept at its table, to go on with. */
export function cartOfOrder(order: CaisseOrder, list: ListPrices | undefined, newKey: () => string): CaisseCart {
  const { id, partner, table, customerCount } = order;
  const lines = order.lines.map((line): CaisseCartLine => {
    const listPrice = list?.prices.get(line.productId);
    const shown = caisseShownUnitPrice(line, list?.taxIncluded ?? true) ?? listPrice ?? line.unitPrice;
    const isSet = listPrice !== undefined && Math.abs(rounded(shown, 2) - listPrice) > roundedOff(line, list?.step);
    const price = isSet || listPrice === undefined ? rounded(shown, 2) : listPrice;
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
  const cart = { lines, partner, tableId: table?.id ?? null, orderId: id, customerCount };
  return { ...cart, kept: cartFingerprint(cart) };
}

/** As `kept` holds it. */
export const printOf = (order: CaisseOrder, list?: ListPrices): string =>
  cartFingerprint(cartOfOrder(order, list, () => ""));

/** A draft that was only looked at here. Elsewhere it may have grown since. */
export const isAsKept = (cart: CaisseCart): boolean => cart.kept === cartFingerprint(cart);

/** A line without a price is sold at the register's. */
export const toOrderLines = ({ lines }: CaisseCart): CaisseLineInput[] =>
  lines.map(({ productId, qty, discount, note, priceSet, price }) => ({
    productId,
    qty,
    ...(discount && { discount }),
    ...(note && { note }),
    ...(priceSet && { price }),
  }));

/** The same for two carts exactly when they would be the same sale. */
export const cartFingerprint = ({ orderId, tableId, partner, customerCount, lines }: CaisseCart): string =>
  JSON.stringify([
    orderId ?? null,
    tableId ?? null,
    partner?.id ?? null,
    customerCount,
    lines.map(({ productId, qty, discount, note, priceSet, price }) => [
      productId,
      qty,
      discount ?? 0,
      note ?? "",
      priceSet ? price : null,
    ]),
  ]);
