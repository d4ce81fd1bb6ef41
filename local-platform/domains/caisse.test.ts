import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import type { CaisseProduct, OfflinePass } from "../../src/contract/caisse";
import {
  type CaisseOfflineFlag,
  type CaisseOfflineReason,
  caisseOfflineReference,
} from "../../src/contract/caisseOffline";
import type { OfflineReviewEntry } from "../../src/contract/offlineReview";
import { controlsOf, signIn } from "../client";
import { startPlatform } from "../server";

const SPACE = "pharmacie-du-lac";
const HOUR = 3_600_000;
const [COUNTER, NIGHT, TEAROOM] = [1, 2, 3];
const [CASH, , , CARD, ACCOUNT] = [1, 2, 3, 4, 5];

let app: Awaited<ReturnType<typeof startPlatform>>;
let controls: ReturnType<typeof controlsOf>;
let gerant: Awaited<ReturnType<typeof signIn>>;
let caissier: typeof gerant;
let product: CaisseProduct;
let pass: OfflinePass;
before(async () => {
  app = await startPlatform(0);
  controls = controlsOf(app.origin);
  [gerant, caissier] = await Promise.all([signIn(app.origin, "gerant"), signIn(app.origin, "caissier")]);
  const { products } = (await gerant("GET", `caisse/configs/${COUNTER}/catalog`)).body;
  product = products.find((one: CaisseProduct) => one.price.amount % 0.05 > 0.011 && one.offlineSellable);
  pass = (await caissier("POST", `caisse/sessions/${await sessionOf(COUNTER)}/pass`)).body;
});
after(() => app.close());

const sessionOf = async (config: number) => (await gerant("GET", `caisse/configs/${config}`)).body.session.id;
const readSession = async (id: number) => (await gerant("GET", `caisse/sessions/${id}`)).body;
async function order(changes: object = {}, who = caissier) {
  const sessionId = await sessionOf(COUNTER);
  const lines = [{ productId: product.id, qty: 1 }];
  const payments = [{ methodId: CASH, amount: 500 }];
  return (await who("POST", "caisse/orders", { sessionId, lines, payments, ...changes })).body;
}

test("an article whose price was left empty in stock has it asked for at each sale", async () => {
  const { id } = (await gerant("POST", "stock/products", { name: "Course", availableInPos: true, salePrice: 0 })).body;
  const { products } = (await caissier("GET", `caisse/configs/${COUNTER}/catalog`)).body;
  assert.equal(products.find((one: CaisseProduct) => one.id === id).askPrice, true);
});

test("a sale is paid as the register allows, and its cash is expected in the drawer", async () => {
  const lines = [{ productId: product.id, qty: 1 }];
  const body = { configId: COUNTER, lines };
  const { total, dueCash, dueOther } = (await caissier("POST", "caisse/orders/preview", body)).body;
  assert.deepEqual(dueOther, total);
  assert.notEqual(dueCash.amount, total.amount); // cash is rounded
  const amount = total.amount;
  const pay = (methodId: number, paid: number) => ({ payments: [{ methodId, amount: paid }] });
  const refusals: [string, object][] = [
    ["caisse_payment_insufficient", pay(CARD, amount - 1)],
    ["caisse_change_without_cash", pay(CARD, amount + 1)],
    ["caisse_partner_required", pay(ACCOUNT, amount)],
    ["caisse_payment_invalid", pay(99, amount)],
    ["caisse_product_unavailable", { lines: [{ productId: 1, qty: 1 }] }],
    ["caisse_table_invalid", { tableId: 1 }],
    ["caisse_session_not_open", { sessionId: 1 }],
    ["validation_failed", { lines: [] }],
  ];
  for (const [code, changes] of refusals) assert.equal((await order(changes)).code, code);

  const id = await sessionOf(COUNTER);
  const before = await readSession(id);
  const sold = await order();
  assert.deepEqual([sold.state, sold.total, sold.change.amount], ["paid", total, 500 - dueCash.amount]);
  const { expectedCash, orderCount } = await readSession(id);
  assert.equal(expectedCash.amount.toFixed(2), (before.expectedCash.amount + dueCash.amount).toFixed(2));
  assert.equal(orderCount, before.orderCount + 1);
});

test("an order stays open at its table until it is paid, once", async () => {
  const sessionId = await sessionOf(TEAROOM);
  const kept = { sessionId, payments: [], draft: true };
  assert.equal((await order(kept)).code, "caisse_table_required");
  const draft = await order({ ...kept, tableId: 4, customerCount: 2 });
  assert.deepEqual([draft.state, draft.name, draft.table.id], ["draft", "/", 4]);
  const table = (await gerant("GET", `caisse/configs/${TEAROOM}/floors`)).body.tables[3];
  assert.deepEqual([table.orderIds, table.guests], [[draft.id], 2]);
  assert.equal((await gerant("POST", `caisse/sessions/${sessionId}/close`, {})).body.code, "caisse_draft_orders_open");

  const paid = await order({ sessionId, tableId: 4, orderId: draft.id });
  assert.deepEqual([paid.id, paid.state], [draft.id, "paid"]);
  assert.equal((await order({ sessionId, tableId: 4, orderId: draft.id })).code, "caisse_order_not_draft");
  assert.equal((await gerant("DELETE", `caisse/orders/${draft.id}`)).body.code, "caisse_order_not_draft");
});

test("a session is opened and closed once, and only a manager accepts a large difference", async () => {
  const open = () => caissier("POST", `caisse/configs/${NIGHT}/session`, { openingCash: 100 });
  const { id, expectedCash } = (await open()).body;
  assert.equal(expectedCash.amount, 100);
  assert.equal((await open()).body.code, "odoo_user_error");
  const close = (countedCash: number | null, who = caissier) =>
    who("POST", `caisse/sessions/${id}/close`, { countedCash });
  assert.equal((await close(null)).body.code, "caisse_invalid_amount");
  assert.equal((await close(90)).body.code, "caisse_cash_difference_too_large");
  assert.equal((await close(90, gerant)).body.difference.amount, -10);
  assert.equal((await close(100)).body.code, "caisse_session_closed");
});

let tickets = 0;
/** A sale of the counter's first session, under the cashier's pass. */
async function offlineSale(changes: object = {}) {
  const clientKey = crypto.randomUUID();
  const soldAt = new Date().toISOString();
  const price = product.price.amount;
  const total = Math.round(price * 20) / 20;
  const sale = {
    ...{ clientKey, sessionId: pass.sessionId, configId: COUNTER, soldAt, sentAt: soldAt, catalogAt: soldAt },
    reference: caisseOfflineReference(pass.sessionId, pass.login, ++tickets),
    lines: [{ productId: product.id, qty: 1, price, sig: product.sig, total: price }],
    cash: { methodId: CASH, received: total, change: 0 },
    ...{ total, currency: "USD" },
    ...changes,
  };
  return { sale, ...(await caissier("POST", "caisse/offline-orders", sale, clientKey)).body };
}
const review = async () => (await gerant("GET", "offline/review")).body;

test("an offline sale is written down once, or set aside with its reason", async () => {
  const { sale, state } = await offlineSale();
  assert.equal(state, "recorded");
  const { items } = (await gerant("GET", `caisse/orders?q=${sale.reference}`)).body;
  assert.deepEqual([items.length, items[0].state], [1, "paid"]);
  const again = await caissier("POST", "caisse/offline-orders", sale, sale.clientKey);
  assert.equal(again.body.code, "idempotency_write_done");
  assert.equal((await gerant("GET", `offline/entries/${sale.clientKey}`)).body.known, true);

  const reasons: Partial<Record<CaisseOfflineReason, object>> = {
    amount_gap: { total: sale.total + 1 },
    duplicate_reference: { reference: sale.reference },
    pass_unknown: { reference: caisseOfflineReference(pass.sessionId, 77, 1) },
    product_deleted: { lines: [{ ...sale.lines[0], productId: 99_999 }] },
    cash_method_missing: { cash: { ...sale.cash, methodId: CARD } },
    config_missing: { configId: 9 },
    currency_changed: { currency: "CDF" },
  };
  for (const [reason, changes] of Object.entries(reasons)) assert.equal((await offlineSale(changes)).reason, reason);
  assert.equal((await review()).toReview.length, Object.keys(reasons).length);

  const [gap] = (await review()).toReview.filter(({ reason }: OfflineReviewEntry) => reason === "amount_gap");
  assert.equal((await gerant("POST", `offline/review/${gap.id}/record`, { target: "open" })).body.state, "resolved");
  assert.equal((await gerant("GET", `caisse/orders?q=${gap.reference}`)).body.total, 1);
  const francs = (await review()).toReview.find(({ reason }: OfflineReviewEntry) => reason === "currency_changed");
  const refused = await gerant("POST", `offline/review/${francs.id}/record`, { target: "open" });
  assert.equal(refused.body.details.reason, "record_failed");
});

test("a sale that comes after its session was closed goes into another, with a remark; a lost ticket is told", async () => {
  await controls.do("close-session", { space: SPACE, id: pass.sessionId });
  const lost = caisseOfflineReference(pass.sessionId, pass.login, ++tickets);
  const { sale } = await offlineSale({ soldAt: new Date(Date.now() - 73 * HOUR).toISOString() });
  const [entry] = (await review()).toCheck;
  const flags: CaisseOfflineFlag[] = ["rescue_session", "late"];
  assert.deepEqual([entry.reference, entry.flags], [sale.reference, flags]);
  assert.equal((await readSession(pass.sessionId)).missingTickets.at(-1), lost);
});
