import type { CaisseCatalog, CaisseOrder } from "@/contract/caisse";
import type { CaisseOfflineOrder } from "@/contract/caisseOffline";
import type { JournalEntry } from "@/offline/outbox/records";
import type { Store } from "@/offline/outbox/storage";
import { createTime } from "@/offline/outbox/testing/time";
import { createCommit } from "../offline/createCommit";
import { type CaisseCart, cartFingerprint, EMPTY_CART, nextCartKey, toOrderLines } from "./cart";
import { cartAmounts } from "./cartAmounts";
import { cartOfScope } from "./cartsKey";
import { CART_MAX_AGE, createCarts } from "./createCarts";
import { createSaleOutcome, saleScope } from "./createSaleOutcome";
import { countUnsold } from "./eraseCarts";

// The simulated histories play what comes between carts and the outbox: stops of the phone, and weak networks.

const KEY = "lac:1:comptoir";
const RECORD = "tembra.carts.ana";
const soap = { id: 1, name: "Savon", price: 2.5 };
const aLine = { key: "l41", productId: 1, name: "Savon", price: 2.5, qty: 1 };
const aCart = { ...EMPTY_CART, lines: [aLine] };

/** Ana's carts on a phone that holds `stored`. */
async function aTill(stored: Record<string, unknown> = {}, isUnreadable = false, journal: object[] = []) {
  const time = createTime();
  const records = new Map<string, unknown>([
    [RECORD, stored],
    ["tembra.outboxDirect.ana", journal],
  ]);
  const phone = {
    key: "ana" as string | null,
    writes: 0,
    refuses: false,
    isUnreadable,
    inflight: journal as JournalEntry[],
  };
  const carts = createCarts({
    store: {
      async readJSON(key) {
        if (phone.isUnreadable) throw new Error("locked");
        return structuredClone(records.get(key) ?? null);
      },
      async putJSON(key, value) {
        phone.writes += 1;
        if (phone.refuses) throw new Error("disk full");
        records.set(key, structuredClone(value));
      },
      takeOut: async (key) => void records.delete(key),
    },
    outbox: {
      outboxKey: () => phone.key,
      getOutbox: () => ({ ready: true, pending: [], failed: [], inflight: phone.inflight }),
      wasSentLocked: () => false,
    },
    clock: time,
  });
  carts.syncCarts();
  return { ...carts, time, records, phone };
}
const start = createTime().now();

test("a product joins its line; a price typed in joins only the same price", async () => {
  const { cart, getCart } = await aTill();
  const add = (price: number, qty = 1, priced = true) => cart.add(KEY, { ...soap, price }, qty, priced);
  const shown = () => getCart(KEY).lines.map(({ price, qty, priceSet }) => [price, qty, priceSet]);
  add(2.5, 0.1, false);
  add(2.5, 0.2, false);
  expect(shown()).toEqual([[2.5, 0.3, undefined]]);
  add(2.5);
  add(2.504);
  const dear = add(2.51);
  add(2.5, 1, false);
  expect(shown()).toEqual([
    [2.5, 1.3, undefined],
    [2.5, 2, true],
    [2.51, 1, true],
  ]);
  cart.setQty(KEY, dear, 0);
  cart.update(KEY, getCart(KEY).lines[1]!.key, { discount: 10 });
  expect(cartAmounts(getCart(KEY)).total).toBe(7.75);
  expect(toOrderLines(getCart(KEY))).toEqual([
    { productId: 1, qty: 1.3 },
    { productId: 1, qty: 2, price: 2.5, discount: 10 },
  ]);
});

test("a hundred of an article cost what the space will ask, not a hundred times the rounded price", () => {
  const product = { id: 1, price: { amount: 9.69 }, unitPrice: 8.35, taxIds: [1], offlineSellable: false };
  const taxes = [{ id: 1, amount: 16, amountType: "percent", priceInclude: false }];
  const catalog = { currencyRounding: 0.01, taxIncluded: true, products: [product], taxes } as unknown as CaisseCatalog;
  const hundred = { ...aCart, lines: [{ ...aLine, price: 9.69, qty: 100 }] };
  expect(cartAmounts(hundred, catalog)).toEqual({ lines: [968.6], total: 968.6 });
  expect(cartAmounts(hundred)).toMatchObject({ total: 969 }); // until the catalogue is there
});

test.each([
  [1000, 999],
  [-3, 0],
  [2.5, 3],
])("%d guests are %d", async (given, kept) => {
  const { cart, getCart } = await aTill();
  cart.setCustomers(KEY, given);
  expect(getCart(KEY).customerCount).toBe(kept);
});

const SECOND = nextCartKey(KEY, 2);
const leftWithoutAnswer = (key: string) => ({ scope: saleScope(key), live: false });

type Returned = CaisseCart["returned"];
test.each<[string, Returned[], object[], string, string[]]>([
  ["nothing is begun", [], [], KEY, []],
  ["a sale is being sent, and the cashier waits", [undefined], [{ scope: saleScope(KEY), live: true }], KEY, []],
  ["it was left without an answer", [undefined], [leftWithoutAnswer(KEY)], SECOND, []],
  ["two were", [undefined, undefined], [leftWithoutAnswer(KEY), leftWithoutAnswer(SECOND)], nextCartKey(KEY, 3), []],
  ["it was refused while the next customer was served", ["refused", undefined], [], SECOND, [KEY]],
  ["and they have paid too", ["refused"], [], SECOND, [KEY]],
  ["the phone couldn't store that one had come back", [undefined, undefined], [], SECOND, [KEY]],
])("the counter's cart after a restart when %s", async (_, begun, journal, inHand, waiting) => {
  const stored = begun.map((returned, index) => {
    return [index ? nextCartKey(KEY, index + 1) : KEY, { cart: { ...aCart, returned }, at: start + index }];
  });
  const { cartInHand, returnedCarts, cart, phone, time } = await aTill(Object.fromEntries(stored), false, journal);
  await time.pass(0);
  expect([cartInHand(KEY), returnedCarts(KEY)]).toEqual([inHand, waiting]);
  expect(cartInHand("lac:1:7")).toBe("lac:1:7"); // a table's
  cart.add(inHand, soap);
  for (const { scope, live } of phone.inflight) if (!live) cart.giveBack(cartOfScope(scope!), "refused");
  phone.inflight = [];
  expect(cartInHand(KEY)).toBe(inHand); // whatever becomes of the others
  cart.clear(inHand);
  const others = returnedCarts(KEY);
  expect(others).not.toContain(cartInHand(KEY)); // none comes unasked
  for (const key of others) cart.takeUp(key);
  expect([cartInHand(KEY), returnedCarts(KEY)]).toEqual([others[0] ?? KEY, others.slice(1)]); // one at a time
});

test("an empty cart has nothing to wait with: the next customer's articles go into it", async () => {
  const { cart, cartInHand, returnedCarts } = await aTill();
  cart.giveBack(KEY, "unsure");
  cart.add(KEY, soap);
  expect([cartInHand(KEY), returnedCarts(KEY)]).toEqual([KEY, []]);
});

test.each<[string, Returned, string]>([
  ["refused under the cashier's eyes is in hand again", undefined, SECOND],
  ["refused after it was left waits with the others", "refused", nextCartKey(KEY, 3)],
])("a sale %s, whatever came back before", async (_, returned, inHand) => {
  const stored = {
    [KEY]: { cart: { ...aCart, returned: "refused" }, at: start },
    [SECOND]: { cart: aCart, at: start },
  };
  const { cart, cartInHand, phone, time } = await aTill(stored, false, [leftWithoutAnswer(SECOND)]);
  await time.pass(0);
  expect(cartInHand(KEY)).toBe(nextCartKey(KEY, 3));
  cart.giveBack(SECOND, returned);
  phone.inflight = [];
  expect(cartInHand(KEY)).toBe(inHand);
});

test("a sale refused at its payment, beneath the next customer's cart, doesn't take that one's place", async () => {
  const stored = { [KEY]: { cart: aCart, at: start }, [SECOND]: { cart: aCart, at: start } };
  const till = await aTill(stored, false, [leftWithoutAnswer(KEY)]);
  await till.time.pass(0);
  till.cart.giveBack(KEY);
  till.phone.inflight = [];
  till.reconcileQueuedCarts();
  expect([till.cartInHand(KEY), till.returnedCarts(KEY)]).toEqual([SECOND, [KEY]]);
  till.cart.clear(SECOND);
  expect(till.returnedCarts(KEY)).toEqual([KEY]);
});

test.each<[string, Partial<CaisseCart>, boolean]>([
  ["at the counter", {}, false],
  ["at a table", { tableId: 4 }, false],
  ["of an order that stands at its table", { tableId: 4, orderId: 9 }, true],
])("does the customer stay when the last article %s is removed", async (_, about, stays) => {
  const { cart, getCart } = await aTill();
  cart.restore(KEY, { ...aCart, ...about, lines: [aLine, { ...aLine, key: "l42" }], partner: { id: 7, name: "Ana" } });
  cart.notePayment(KEY, [{ methodId: 3, amount: null }], true); // refused
  cart.setQty(KEY, "l41", 0);
  expect(getCart(KEY).partner).not.toBeNull();
  cart.setQty(KEY, "l42", 0);
  expect(!!getCart(KEY).partner).toBe(stays);
  expect(getCart(KEY).payment).toBeUndefined();
});

test("neither the customer nor how they paid passes to what was added since the cart was charged", async () => {
  const { cart, getCart } = await aTill();
  cart.restore(KEY, { ...aCart, lines: [aLine, { ...aLine, key: "l42" }], partner: { id: 7, name: "Ana" } });
  cart.notePayment(KEY, [{ methodId: 3, amount: null }], true); // refused
  cart.add(KEY, { id: 99, name: "Savon", price: 2 }); // the next customer's
  cart.notePayment(KEY, [{ methodId: 1, amount: null }], false); // a look at the payment
  cart.setQty(KEY, "l41", 0);
  expect(getCart(KEY).payment).toBeDefined();
  cart.setQty(KEY, "l42", 0);
  expect(getCart(KEY)).toMatchObject({ lines: [{ productId: 99 }], partner: null, payment: undefined });
});

test("what is asked for a sale knows it from the next one in the same cart", async () => {
  const { cart, getCart, saleInHand } = await aTill();
  const draft = (id: number) =>
    ({ id, partner: null, table: null, customerCount: 0, lines: [] }) as unknown as CaisseOrder;
  const isAnother = (change: () => void) => {
    const isInHand = saleInHand(KEY);
    change();
    return !isInHand();
  };
  expect(isAnother(() => cart.add(KEY, soap))).toBe(false);
  expect(isAnother(() => cart.setQty(KEY, getCart(KEY).lines[0]!.key, 0))).toBe(false);
  expect(isAnother(() => cart.clear(KEY))).toBe(true); // charged, or kept at its table
  cart.add(KEY, soap);
  expect(isAnother(() => cart.reset(KEY, null))).toBe(true);
  cart.load(KEY, draft(8));
  cart.add(KEY, soap);
  expect(isAnother(() => cart.load(KEY, draft(8)))).toBe(false); // a colleague has changed it
  expect(isAnother(() => cart.load(KEY, draft(9)))).toBe(true);
});

test("an empty cart that gives way to another one is the same customer's, until something lies there", async () => {
  const stored = { [KEY]: { cart: aCart, at: start } };
  const { cart, cartInHand, saleInHand, phone, time } = await aTill(stored, false, [leftWithoutAnswer(KEY)]);
  await time.pass(0);
  const isInHand = saleInHand(SECOND);
  cart.clear(KEY);
  phone.inflight = [];
  expect([cartInHand(KEY), isInHand()]).toEqual([KEY, true]);
  cart.add(KEY, soap);
  expect(isInHand()).toBe(false);
});

test("an order kept at its table comes back as it was; only a price that isn't the register's is sent again", async () => {
  const { cart, getCart } = await aTill();
  const line = (productId: number, total: number) => {
    return { id: 1, productId, name: "", qty: 2, discount: 50, note: null, unitPrice: 1, total: { amount: total } };
  };
  const order = { id: 9, partner: null, table: { id: 4 }, customerCount: 2, lines: [line(1, 10.006), line(2, 10.02)] };
  const prices = new Map([
    [1, 10],
    [2, 10],
  ]);
  cart.load(KEY, order as unknown as CaisseOrder, { prices, taxIncluded: true });
  const { lines, ...about } = getCart(KEY);
  expect(about).toMatchObject({ partner: null, tableId: 4, orderId: 9, customerCount: 2 });
  expect(lines.map(({ price, priceSet }) => [price, priceSet])).toEqual([
    [10, undefined],
    [10.02, true],
  ]);
  expect(cartFingerprint(getCart(KEY))).toBe('[9,4,null,2,[[1,2,50,"",null],[2,2,50,"",10.02]]]');
});

test.each([
  ["an eighth of an article, in cents", { qty: 0.125, total: 2.74 }, 21.87, 0.01, undefined],
  ["a discount in francs", { qty: 1, discount: 10, total: 221 }, 245, 1, undefined],
  ["a list price in francs that was rounded itself", { qty: 10, total: 16_878 }, 1688, 1, undefined],
  ["a price that was typed in", { qty: 0.125, total: 2.5 }, 21.87, 0.01, true],
])("what rounding leaves is no price of its own: %s", async (_, { total, ...about }, price, step, isSet) => {
  const { cart, getCart } = await aTill();
  const lines = [{ productId: 1, name: "", discount: null, note: null, total: { amount: total }, ...about }];
  const order = { id: 9, partner: null, table: null, customerCount: 0, lines } as unknown as CaisseOrder;
  cart.load(KEY, order, { prices: new Map([[1, price]]), taxIncluded: true, step });
  expect(getCart(KEY).lines).toMatchObject([{ price: isSet ? 20 : price }]);
  expect(getCart(KEY).lines[0]!.priceSet).toBe(isSet);
});

test("carts come back for a week, half a sale and a refused one always; what was changed before they were read stays, unless half a sale lies there", async () => {
  const kept = (cart: object, age: number) => ({ cart, at: start - age });
  const marked = { ...EMPTY_CART, queuedSale: "k1", held: aCart };
  const stored = {
    young: kept(aCart, CART_MAX_AGE),
    old: kept(aCart, CART_MAX_AGE + 1),
    broken: { cart: {}, at: start },
    lost: null,
    marked: kept(marked, CART_MAX_AGE + 1),
    refused: kept(aCart, CART_MAX_AGE + 1),
    changed: kept(aCart, 0),
  };
  const till = await aTill(stored, false, [{ scope: saleScope("refused"), outcome: { status: "failed" } }]);
  const { cart, getCart, isCartMarked, time, records } = till;
  for (const key of ["changed", "marked"]) cart.setCustomers(key, 2);
  await time.pass(0);
  const shown = ["young", "refused", "old", "broken", "changed"];
  expect(shown.map((key) => getCart(key).lines.length)).toEqual([1, 1, 0, 0, 0]);
  expect(isCartMarked("marked")).toBe(true);
  expect(cart.add(KEY, soap)).toBe("l42");
  await time.pass(250);
  expect(Object.keys(records.get(RECORD) as object).sort()).toEqual(
    [KEY, "changed", "marked", "refused", "young"].sort(),
  );
  expect(records.get(RECORD)).toMatchObject({ refused: { at: start } }); // its sale may be forgotten now
});

test("carts that the phone can't read yet are neither taken for empty nor written over", async () => {
  const half = { ...EMPTY_CART, queuedSale: "k1", held: aCart };
  const { cart, cartsReady, getCart, time, phone } = await aTill({ [KEY]: { cart: half, at: start } }, true);
  cart.add("lac:1:7", soap);
  await time.pass(60_000);
  expect([cartsReady(), phone.writes]).toEqual([false, 0]);
  phone.isUnreadable = false;
  await time.pass(1000);
  expect([getCart(KEY), getCart("lac:1:7").lines.length]).toEqual([half, 1]);
});

test("a cart whose sale is on its way can't be changed, only settled", async () => {
  const { cart, getCart, onLockedWrite, phone } = await aTill();
  const refused = jest.fn();
  onLockedWrite(refused);
  const line = cart.add(KEY, soap);
  const before = getCart(KEY);
  const changes = () => {
    cart.add(KEY, soap);
    cart.setQty(KEY, line, 3);
    cart.reset(KEY, null);
  };
  cart.setLocked(KEY, true);
  changes();
  expect(getCart(KEY)).toBe(before);
  phone.inflight = [{ id: "k1", scope: saleScope(KEY) } as JournalEntry];
  cart.setLocked(KEY, false); // its answer was lost
  changes();
  expect(getCart(KEY)).toBe(before);
  phone.inflight = [];
  cart.markQueued(KEY, "k1", before);
  changes();
  expect(refused.mock.calls).toEqual(Array(9).fill([KEY]));
  cart.restore(KEY, getCart(KEY).held!);
  expect(getCart(KEY)).toEqual(before);
});

test("a burst of changes is written once; a phone that refuses is asked again", async () => {
  jest.spyOn(console, "warn").mockImplementation(() => {});
  const { cart, time, phone, records } = await aTill();
  await time.pass(0);
  phone.refuses = true;
  for (let tap = 0; tap < 3; tap++) {
    cart.add(KEY, soap);
    await time.pass(80);
  }
  await time.pass(10);
  expect(phone.writes).toBe(1);
  phone.refuses = false;
  await time.pass(5000);
  expect(records.get(RECORD)).toMatchObject({ [KEY]: { cart: { lines: [{ qty: 3 }] } } });
});

test("each person has their own carts; one's own sign-out takes them off the phone", async () => {
  const { cart, getCart, syncCarts, forgetCarts, time, phone, records } = await aTill();
  await time.pass(0);
  cart.add(KEY, soap);
  phone.key = "bob";
  syncCarts();
  await time.pass(0);
  expect(getCart(KEY)).toBe(EMPTY_CART);
  expect(records.get(RECORD)).toMatchObject({ [KEY]: {} });
  cart.add(KEY, soap);
  await forgetCarts({ reason: "server", principalKey: "bob" });
  expect(records.get("tembra.carts.bob")).toMatchObject({ [KEY]: {} });
  phone.key = "ana";
  syncCarts();
  await time.pass(0);
  cart.add(KEY, soap);
  await forgetCarts({ reason: "user", principalKey: "ana" });
  await time.pass(1000);
  expect(records.has(RECORD)).toBe(false);
});

test.each<[string, object, boolean]>([
  ["was refused", { outcome: { status: "failed", error: { code: "caisse_session_closed" } } }, true],
  ["still has no answer", {}, true],
  ["was made", { outcome: { status: "sent" } }, false],
])("the cart of a sale that %s: does it outlive one's own sign-out", async (_, sale, isKept) => {
  const { forgetCarts, records, time } = await aTill({
    [KEY]: { cart: aCart, at: start },
    "lac:1:7": { cart: aCart, at: start }, // never charged
    "lac:1:8": { cart: { ...aCart, kept: cartFingerprint(aCart) }, at: start }, // as its table's order has it
  });
  records.set("tembra.outboxDirect.ana", [{ id: "s", scope: `caisse:${KEY}`, ...sale }]);
  await time.pass(0);
  expect(await countUnsold({ readJSON: async (key: string) => records.get(key) } as Store, "ana")).toBe(1);
  await forgetCarts({ reason: "user", principalKey: "ana" });
  expect(Object.keys((records.get(RECORD) as object) ?? {})).toEqual(isKept ? [KEY] : []);
});

test.each([
  ["goes to the pending sends once the phone holds its marked cart", false],
  ["that the phone can't hold goes nowhere, and its cart is back", true],
])("an offline sale %s", async (_, refuses) => {
  jest.spyOn(console, "warn").mockImplementation(() => {});
  const { time, phone, records, ...carts } = await aTill({ [KEY]: { cart: aCart, at: start } });
  await time.pass(0);
  phone.refuses = refuses;
  const held: unknown[] = []; // by the phone, each time that the pending sends are given the sale
  const enqueue = async () => void held.push(structuredClone(records.get(RECORD)));
  const commit = createCommit({ carts, enqueue } as unknown as Parameters<typeof createCommit>[0]);
  const sale = commit("lac", KEY, { clientKey: "k1" } as CaisseOfflineOrder, "Vente");
  if (refuses) await expect(sale).rejects.toMatchObject({ code: "outbox_not_saved" });
  else await sale;
  expect(held).toMatchObject(refuses ? [] : [{ [KEY]: { cart: { queuedSale: "k1", held: aCart } } }]);
  expect(carts.getCart(KEY)).toEqual(refuses ? aCart : EMPTY_CART);
});

test.each([
  ["refused to store empty", false],
  ["is still refusing to store empty", true],
])("a sale stays noted when its cart, which the phone %s, comes back with it", async (_, isAtOnce) => {
  const { phone, time, ...carts } = await aTill();
  const endDirect = jest.fn(async () => {});
  const inflight = [{ id: "k1" }];
  const outbox = {
    snapshot: { get: () => ({ inflight }) },
    endDirect,
    leaveDirect: async () => {},
    flushDirect: jest.fn(),
  };
  const { closeSale } = createSaleOutcome({ outbox: outbox as never, carts });
  await time.pass(100);
  carts.cart.add(KEY, soap);
  await carts.saveCarts();
  phone.refuses = true;
  const closed = closeSale(KEY, "k1");
  if (!isAtOnce) await closed;
  for (const key of [null, "ana"]) {
    phone.key = key; // signed out by a link, and in again
    carts.syncCarts();
  }
  expect(await closed).toBe("kept");
  await time.pass(1000);
  phone.refuses = false;
  expect(carts.getCart(KEY).lines).toHaveLength(1);
  await carts.saveCarts();
  expect(endDirect).not.toHaveBeenCalled();
});

test.each<[string, object, Returned]>([
  ["was refused", { status: "failed", error: { code: "caisse_session_closed" } }, "refused"],
  ["nobody can tell of", { status: "failed", error: { code: "idempotency_write_unknown" } }, "unsure"],
])(
  "a sale that was left and %s is forgotten once the phone knows that its cart waits",
  async (_, outcome, returned) => {
    const entry = { id: "k1", scope: saleScope(KEY), outcome } as JournalEntry;
    const { records, time, ...carts } = await aTill({ [KEY]: { cart: aCart, at: start } }, false, [entry]);
    await time.pass(0);
    const stored: unknown[] = [];
    const outbox = {
      snapshot: { get: () => ({ inflight: [entry] }) },
      endDirect: async () => void stored.push(structuredClone(records.get(RECORD))),
      claimDirectOutcome: () => entry,
    };
    const { applySaleOutcome, confirmVerified } = createSaleOutcome({ outbox: outbox as never, carts });
    await (returned === "unsure" ? confirmVerified(entry) : applySaleOutcome(entry, KEY, true));
    expect(stored).toMatchObject([{ [KEY]: { cart: { returned } } }]);
  },
);
