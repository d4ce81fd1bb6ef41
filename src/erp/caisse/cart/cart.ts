import type { CaisseLineInput } from "@/contract/caisse";
import { round } from "@/core/round";

export type CaisseCartLine = {
  key: string; // unique among all lines of this phone
  productId: number;
  name: string;
  price: number; // of one, before the discount, as the register shows prices
  qty: number;
  priceSet?: boolean; // typed in: sent with the order
  note?: string; // for the kitchen
  discount?: number; // per cent
  charged?: true; // it was in the cart when that was charged last
};
/** One for each method in use. Null: whatever is left to pay. */
export type PaymentLine = { methodId: number; amount: number | null };
/** Never changed in place. */
export type CaisseCart = {
  lines: CaisseCartLine[];
  partner: { id: number; name: string } | null;
  tableId: number | null;
  orderId: number | null; // the draft that the cart goes on with
  customerCount: number;
  kept?: string; // the print of the draft as it was taken up: while it is the cart's, nobody changed it on this phone
  unlisted?: number[]; // products that the phone's catalogue lacked then: their prices may have been typed in
  sent?: string; // its print when it last left: where nobody can say whether it arrived, the draft shows it
  payment?: PaymentLine[]; // at the counter, as it was charged last: refused, it is charged so again
  returned?: "refused" | "unsure"; // at the counter, until somebody takes it up: what became of its sale
  isShare?: true | "seen"; // of its order, whose rest was taken off. True: it was asked about, and comes back unless the share is charged
  queuedSale?: string; // the key of the offline sale that the cart is just becoming
  held?: CaisseCart; // with it: the cart as it was
};
export type CartProduct = { id: number; name: string; price: number };

export const EMPTY_CART: CaisseCart = { lines: [], partner: null, tableId: null, orderId: null, customerCount: 0 };
const SAME_PRICE = 0.005;

const COUNTER = "comptoir";
/** One cart for each register and table, or the first of its counter. */
export const cartKey = (space: string, config: number, table?: number | null): string =>
  `${space}:${config}:${table ?? COUNTER}`;
/** The counter has further carts, see `createCartInHand`. */
export const nextCartKey = (place: string, number: number): string => `${place}:${number}`;
/** The table or counter of a cart, by the key of its first. */
export const placeOf = (key: string): string => key.split(":").slice(0, 3).join(":");
export const isAtCounter = (key: string): boolean => placeOf(key).endsWith(`:${COUNTER}`);

export const lineOf = (cart: CaisseCart, productId: number) => cart.lines.find((line) => line.productId === productId);
export const cartCount = ({ lines }: CaisseCart): number => lines.reduce((sum, { qty }) => sum + qty, 0);
export const cartQty = ({ lines }: CaisseCart, productId: number): number =>
  round(cartCount({ lines: lines.filter((line) => line.productId === productId) } as CaisseCart), 3);

/** Nothing in it that the phone must keep. A cart that only knows its table or its customer counts as such. */
export const isBlank = ({ lines, orderId, customerCount, queuedSale }: CaisseCart): boolean =>
  !lines.length && !orderId && !customerCount && !queuedSale;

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
  if (target) return { cart: withLine(cart, target.key, { qty: round(target.qty + qty, 3) }), key: target.key };
  const { id, name, price } = product;
  const line = { key: newKey(), productId: id, name, price, qty, ...(isPriced && { priceSet: true }) };
  return { cart: { ...cart, lines: [...cart.lines, line] }, key: line.key };
}

export const withLine = (cart: CaisseCart, key: string, changes: Partial<CaisseCartLine>): CaisseCart => ({
  ...cart,
  lines: cart.lines.map((line) => (line.key === key ? { ...line, ...changes } : line)),
});

/**
 * The last line takes how they paid with it, and the customer unless they have an order: what comes next is somebody else's.
 * In a cart that was charged it is the last line of then: what was added since is somebody else's too.
 */
export function withQty(cart: CaisseCart, key: string, qty: number): CaisseCart {
  if (round(qty, 3) > 0) return withLine(cart, key, { qty: round(qty, 3) });
  const lines = cart.lines.filter((line) => line.key !== key);
  const { orderId, partner, payment } = cart;
  const isTheirs = lines.some(({ charged }) => charged || !payment);
  return { ...cart, lines, partner: isTheirs || orderId ? partner : null, payment: isTheirs ? payment : undefined };
}

/** A price that was typed in stays. */
export const withListPrices = (cart: CaisseCart, prices: Map<number, number>): CaisseCart => ({
  ...cart,
  lines: cart.lines.map((line) =>
    line.priceSet ? line : { ...line, price: prices.get(line.productId) ?? line.price },
  ),
});

export const guestsOf = (count: number): number => Math.min(999, Math.max(0, Math.round(count) || 0));

/** A line without a price is sold at the register's. */
export const toOrderLines = ({ lines }: CaisseCart): CaisseLineInput[] =>
  lines.map(({ productId, qty, discount, note, priceSet, price }) => ({
    productId,
    qty,
    ...(discount && { discount }),
    ...(note && { note }),
    ...(priceSet && { price }),
  }));

type LinePrint = [productId: number, qty: number, discount: number, note: string, price: number | null];
export type CartPrint = [
  orderId: number | null,
  tableId: number | null,
  partnerId: number | null,
  customerCount: number,
  lines: LinePrint[],
];

export const linePrint = ({ productId, qty, discount, note, priceSet, price }: CaisseCartLine): LinePrint => [
  productId,
  qty,
  discount ?? 0,
  note ?? "",
  priceSet ? price : null,
];
/** The same for two carts exactly when they would be the same sale. */
export const cartFingerprint = ({ orderId, tableId, partner, customerCount, lines }: CaisseCart): string =>
  JSON.stringify([
    orderId ?? null,
    tableId ?? null,
    partner?.id ?? null,
    customerCount,
    lines.map(linePrint),
  ] satisfies CartPrint);
