import type { CaisseCatalog, CaisseOrder } from "@/contract/caisse";
import { type CaisseCart, EMPTY_CART } from "../cart/cart";
import { printOf } from "../cart/cartOfOrder";
import { type Opening, openOrder } from "./openOrder";

const orderLine = (qty: number) => ({ productId: 1, name: "Thé", qty, discount: null, note: null, unitPrice: 2 });
const order = (id: number, qty = 1, state = "draft") =>
  ({ id, state, partner: null, table: { id: 5 }, customerCount: 0, lines: [orderLine(qty)] }) as unknown as CaisseOrder;
const cart = (fields: Partial<CaisseCart> = {}): CaisseCart => ({ ...EMPTY_CART, tableId: 5, ...fields });
const lines = [{ key: "l1", productId: 1, name: "Thé", price: 2, qty: 1 }];
/** Order 42 as it was taken up, and with one more that only this phone knows. */
const seen = cart({ orderId: 42, lines, kept: printOf(order(42)) });
const grown = { ...seen, lines: [{ ...lines[0]!, qty: 2 }] };

const catalog = { taxIncluded: true, products: [] } as unknown as CaisseCatalog;
const at42 = { newOrder: false, orderId: 42, tableId: 5, online: true, isSettling: false, catalog };
const none = { ...at42, orderId: 0 };
const fresh = { ...none, newOrder: true };
const away = { ...at42, online: false };
const read = order(42);
const asked = (cart: CaisseCart, wanted: object): Opening | "load" => {
  const next = openOrder(cart, { ...at42, isCatalogMissing: false, ...wanted });
  return typeof next === "object" ? "load" : next;
};

test.each<[string, CaisseCart, object, Opening | "load"]>([
  ["no order: the table's own cart goes on", cart({ lines }), none, "open"],
  ["no order: an empty cart learns its table", cart({ tableId: null }), none, "reset"],
  ["a new order keeps what was begun", cart({ lines }), fresh, "open"],
  ["a new order takes the place of one only looked at", seen, fresh, "reset"],
  ["a new order would lose unsent lines", grown, fresh, "ask"],

  ["until it is read, nothing is sold from an old copy", seen, { copy: read }, "loading"],
  ["nor when it can't be read", seen, { copy: read, read: "failed" }, "failed"],
  ["what was kept replaces what was looked at", seen, { read: order(42, 3) }, "load"],
  ["an order comes with its prices", cart(), { read, catalog: undefined }, "loading"],
  ["or without, once the catalogue has failed", cart(), { read, catalog: undefined, isCatalogMissing: true }, "load"],
  ["a sale of this cart comes first", cart({ lines }), { read, isSettling: true }, "loading"],
  ["what this opening took up is no news", seen, { read, taken: read }, "open"],
  ["nor does it close while it is read again after a blink of the network", grown, { taken: read }, "open"],
  ["a cart emptied since stays empty", cart(), { read, taken: read }, "open"],

  ["unsent lines go on with their order", grown, { read }, "open"],
  ["and take up what a colleague changed of it", grown, { read: order(42, 3) }, "load"],
  ["of which nothing is left in an emptied cart", cart({ orderId: 42, kept: seen.kept }), { read }, "load"],
  ["another order would lose them", { ...grown, orderId: 41 }, { read }, "ask"],
  ["so would a colleague's order for lines of none", cart({ lines }), { read }, "ask"],
  [
    "another order that was only looked at gives way",
    { ...seen, orderId: 41, kept: printOf(order(41)) },
    { read },
    "load",
  ],

  ["charged elsewhere, with unsent lines here", grown, { read: order(42, 1, "paid") }, "closed"],
  [
    "charged elsewhere, with a note for the kitchen here",
    { ...seen, lines: [{ ...lines[0]!, note: "chaud" }] },
    { read: order(42, 1, "paid") },
    "reset",
  ],
  ["cancelled elsewhere, with none", seen, { read: order(42, 1, "cancel") }, "reset"],
  ["it no longer exists", seen, { read: "gone" }, "reset"],
  ["a paid order isn't taken up", cart(), { read: order(42, 1, "paid") }, "open"],

  ["without the network it goes on", grown, away, "offline"],
  ["as the phone knows it", cart(), { ...away, copy: read }, "load"],
  ["which it doesn't", cart(), away, "unread"],
])("%s", (_name, now, wanted, expected) => {
  expect(asked(now, wanted)).toBe(expected);
});
