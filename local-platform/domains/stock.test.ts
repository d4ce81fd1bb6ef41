import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn } from "../client";
import { startPlatform } from "../server";

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
let caissier: Awaited<ReturnType<typeof signIn>>;
before(async () => {
  app = await startPlatform(0);
  gerant = await signIn(app.origin, "gerant");
  caissier = await signIn(app.origin, "caissier");
});
after(() => app.close());

const productOf = async (id: number) => (await gerant("GET", `stock/products/${id}`)).body;
const makeProduct = async (name: string, more = {}) => (await gerant("POST", "stock/products", { name, ...more })).body;

test("a count becomes the stock once a manager applies it, and never over goods that moved meanwhile", async () => {
  const [{ id: locationId }] = (await gerant("GET", "stock/locations")).body;
  const { id: productId } = await makeProduct("Thermomètre");
  const count = (quantity: number) => caissier("POST", "stock/inventory/counts", { productId, locationId, quantity });
  const { quantId } = (await count(12)).body;
  const apply = (body = {}, who = gerant) => who("POST", "stock/inventory/apply", { quantIds: [quantId], ...body });

  assert.equal((await apply({}, caissier)).body.code, "stock_manager_required");
  assert.equal((await productOf(productId)).onHand, 0);
  assert.deepEqual((await apply()).body, { applied: 1 });
  assert.equal((await productOf(productId)).onHand, 12);
  assert.deepEqual((await apply()).body, { applied: 0 });

  await count(9);
  await gerant("DELETE", `stock/inventory/counts/${quantId}`);
  assert.deepEqual((await apply()).body, { applied: 0 });

  const { items } = (await gerant("GET", "stock/inventory?filter=counted&limit=50")).body;
  const moved = items.find(({ outdated }: { outdated: boolean }) => outdated);
  const body = { quantIds: [moved.quantId] };
  assert.equal((await apply(body)).body.status, "outdated");
  assert.deepEqual((await apply({ ...body, keepCounted: true })).body, { applied: 1 });
});

test("what a rule orders is announced once, and counts in the forecast", async () => {
  const { id: productId } = await makeProduct("Seringue 5 ml");
  const rule = { productId, min: 5, max: 20 };
  assert.equal((await caissier("POST", "stock/orderpoints", rule)).status, 403);
  const { body: made } = await gerant("POST", "stock/orderpoints", rule);
  assert.equal(made.toOrder, 20);
  assert.equal((await gerant("POST", "stock/orderpoints", rule)).status, 422);

  const replenish = () => gerant("POST", "stock/orderpoints/replenish", { ids: [made.id] });
  const { links } = (await replenish()).body;
  assert.equal((await replenish()).status, 422);
  const product = await productOf(productId);
  assert.deepEqual([product.onHand, product.forecast, product.orderpoints[0].toOrder], [0, 20, 0]);
  const { body: receipt } = await gerant("GET", `stock/operations/${links[0].items[0].id}`);
  assert.deepEqual([receipt.code, receipt.lines[0].demand], ["incoming", 20]);
});

test("a barcode belongs to one product", async () => {
  const { id } = await makeProduct("Gel", { barcode: "998877" });
  assert.equal((await gerant("GET", "stock/products/lookup?code=998877")).body.id, id);
  assert.equal((await gerant("POST", "stock/products", { name: "Autre gel", barcode: "998877" })).status, 422);
});

test("an ordered product is received in parts, and what came in can go back once", async () => {
  const { id: productId } = await makeProduct("Masques");
  const order = { vendorId: 2, lines: [{ productId, quantity: 10 }] };
  const { id: purchaseId } = (await gerant("POST", "achats/orders", order)).body;
  await gerant("POST", `achats/orders/${purchaseId}/confirm`);
  const receiptsOf = async () => {
    const { links, receiptStatus } = (await gerant("GET", `achats/orders/${purchaseId}`)).body;
    const { items } = links.find(({ key }: { key: string }) => key === "receipts");
    return { ids: items.map(({ id }: { id: number }) => id), receiptStatus };
  };
  const [id] = (await receiptsOf()).ids;
  const [{ moveId }] = (await gerant("GET", `stock/operations/${id}`)).body.lines;
  const validate = (quantity: number, backorder: string) =>
    gerant("POST", `stock/operations/${id}/validate`, { lines: [{ moveId, quantity }], backorder });

  assert.equal((await validate(0, "ask")).body.code, "stock_nothing_done");
  const { body: question } = await validate(4, "ask");
  assert.deepEqual([question.status, question.missing[0].missing], ["backorder_required", 6]);
  assert.equal((await productOf(productId)).onHand, 0);
  const { operation, backorder } = (await validate(4, "create")).body;
  assert.deepEqual([operation.state, operation.lines[0].quantity], ["done", 4]);
  const after = await productOf(productId);
  assert.deepEqual([after.onHand, after.forecast], [4, 10]);
  assert.equal((await validate(4, "none")).body.code, "stock_operation_closed");
  assert.deepEqual(await receiptsOf(), { ids: [id, backorder.id], receiptStatus: "partial" });

  const back = (quantity: number) => gerant("POST", `stock/operations/${id}/return`, { lines: [{ moveId, quantity }] });
  assert.equal((await back(5)).status, 422);
  const { body: returned } = await back(4);
  assert.deepEqual([returned.code, returned.state], ["outgoing", "assigned"]);
  assert.equal((await back(1)).status, 422);
  assert.equal((await productOf(productId)).forecast, 6);
});

test("more than there is can only be scrapped on purpose", async () => {
  const [{ id: locationId }] = (await gerant("GET", "stock/locations")).body;
  const { items } = (await gerant("GET", "lookup/location?filter=scrap")).body;
  const { id: productId } = await makeProduct("Flacon");
  const body = { productId, quantity: 2, locationId, scrapLocationId: items[0].id };
  const refusal = (await gerant("POST", "stock/scraps", body)).body;
  assert.deepEqual([refusal.code, refusal.details.available], ["stock_insufficient_quantity", 0]);
  assert.equal((await gerant("POST", "stock/scraps", { ...body, force: true })).body.state, "done");
  assert.equal((await productOf(productId)).onHand, -2);
});

test("what is moved or scrapped in another unit changes the stock by what that unit holds", async () => {
  const units = (await gerant("GET", "lookup/uom")).body.items;
  const unitOf = (name: string) => units.find(({ label }: { label: string }) => label === name).id;
  const { id: productId } = await makeProduct("Farine en vrac", { uomId: unitOf("kg") });
  const [type] = (await gerant("GET", "lookup/picking-type?filter=incoming")).body.items;
  const lines = [
    { productId, quantity: 2 },
    { productId, quantity: 500, uomId: unitOf("g") },
  ];
  const { id, lines: moves } = (await gerant("POST", "stock/operations", { pickingTypeId: type.id, lines })).body;
  assert.equal((await productOf(productId)).forecast, 2.5);
  const done = moves.map(({ moveId, demand }: Record<string, number>) => ({ moveId, quantity: demand }));
  await gerant("POST", `stock/operations/${id}/validate`, { lines: done });
  assert.equal((await productOf(productId)).onHand, 2.5);

  const [{ id: locationId }] = (await gerant("GET", "stock/locations")).body;
  const [bin] = (await gerant("GET", "lookup/location?filter=scrap")).body.items;
  const scrap = { productId, quantity: 125, uomId: unitOf("g"), locationId, scrapLocationId: bin.id };
  assert.equal((await gerant("POST", "stock/scraps", scrap)).body.state, "done");
  assert.equal((await productOf(productId)).onHand, 2.375);
});
