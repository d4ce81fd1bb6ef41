import type { CaisseCatalog, CaisseOrder } from "@/contract/caisse";
import { type CaisseCart, cartFingerprint, EMPTY_CART } from "./cart";
import { openOrder } from "./openOrder";

const cart = (fields: Partial<CaisseCart> = {}): CaisseCart => ({ ...EMPTY_CART, tableId: 5, ...fields });
const lines = [{ key: "l1", productId: 1, name: "Thé", price: 2, qty: 1 }];
const draft = { id: 42, state: "draft" } as CaisseOrder;
const catalog = { taxIncluded: true, products: [] } as unknown as CaisseCatalog;
const asked = { newOrder: false, orderId: 0, tableId: 5, isCatalogMissing: false };

test.each([
  ["a new order empties the cart of the former one", cart({ orderId: 41, lines }), { newOrder: true }, "reset"],
  ["a new order keeps what was begun", cart({ lines }), { newOrder: true }, "keep"],
  ["the table's own cart goes on", cart({ lines }), {}, "keep"],
  ["an empty cart learns its table", cart({ tableId: null }), {}, "reset"],
  ["changes to the same order stay", cart({ orderId: 42, lines }), { orderId: 42, order: draft, catalog }, "keep"],
  ["an order needs its prices", cart(), { orderId: 42, order: draft }, "wait"],
  ["an order that was paid meanwhile", cart(), { orderId: 42, order: { ...draft, state: "paid" }, catalog }, "keep"],
] as const)("%s", (_name, now, wanted, expected) => {
  expect(openOrder(now, { ...asked, ...(wanted as object) })).toBe(expected);
});

test("an order that was only looked at is taken up anew: a colleague may have added to it, or charged it", () => {
  const seen = cart({ orderId: 42, lines });
  const untouched = { ...seen, kept: cartFingerprint(seen) };
  const opening = { ...asked, orderId: 42, catalog };
  expect(openOrder(untouched, opening)).toBe("wait");
  expect(openOrder(untouched, { ...opening, order: draft })).toMatchObject({ order: draft });
  expect(openOrder(untouched, { ...opening, order: { ...draft, state: "paid" } })).toBe("reset");
  expect(openOrder({ ...untouched, customerCount: 2 }, { ...opening, order: draft })).toBe("keep");
});

test("an open order takes the cart, without the catalogue too once that failed", () => {
  const opening = { ...asked, orderId: 42, order: draft };
  expect(openOrder(cart({ orderId: 41, lines }), { ...opening, catalog })).toMatchObject({ order: draft });
  expect(openOrder(cart(), { ...opening, isCatalogMissing: true })).toEqual({ order: draft, prices: undefined });
});
