import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn } from "../client";
import { startPlatform } from "../server";

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
before(async () => {
  app = await startPlatform(0);
  gerant = await signIn(app.origin, "gerant");
});
after(() => app.close());

const read = async (path: string) => (await gerant("GET", path)).body;
const act = async (id: number, verb: string, body = {}) =>
  (await gerant("POST", `fabrication/orders/${id}/${verb}`, body)).body;
const stockOf = async (id: number): Promise<number> => (await read(`stock/products/${id}`)).onHand;

/** An order for ten times what its bill makes. */
async function create() {
  const { items } = await read("fabrication/boms?filter=manufacture&limit=100");
  const bills = await Promise.all(items.map(({ id }: { id: number }) => read(`fabrication/boms/${id}`)));
  const bill = bills.find(({ operations, lines }) => !operations && lines.length > 1);
  const quantity = bill.quantity * 10;
  const asked = { productId: bill.productId, bomId: bill.id, quantity };
  const { id } = (await gerant("POST", "fabrication/orders", asked)).body;
  const body = await read(`fabrication/orders/${id}`);
  assert.deepEqual(
    body.components.map(({ demand }: { demand: number }) => demand),
    bill.lines.map((line: { quantity: number }) => line.quantity * 10),
  );
  return body;
}

test("an order moves only along its states", async () => {
  const walks: [verb: string, answer: string, body?: object][][] = [
    [
      ["produce", "odoo_user_error", { quantity: 1 }],
      ["confirm", "confirmed"],
      ["confirm", "mrp_not_draft"],
      ["start", "progress", { quantity: 2 }],
      ["cancel", "cancel"],
      ["check-availability", "mrp_not_open"],
      ["confirm", "mrp_not_draft"],
    ],
    [
      ["confirm", "confirmed"],
      ["produce", "backorder_required", { quantity: 1 }],
      ["check-availability", "confirmed"],
      ["produce", "done", { quantity: 1, backorder: "none" }],
      ["produce", "mrp_not_open", { quantity: 1 }],
      ["cancel", "mrp_not_open"],
    ],
  ];
  for (const walk of walks) {
    const { id } = await create();
    for (const [verb, expected, body] of walk) {
      const answer = await act(id, verb, body);
      const { code, status, state, order } = answer;
      assert.equal(code ?? status ?? state ?? order.state, expected, `${verb} of ${JSON.stringify(walk)}`);
    }
  }
});

test("what is made and what it takes reach the stock once, and the rest becomes an order of its own", async () => {
  const { id, productId, quantity, components } = await create();
  const [part] = components;
  await act(id, "confirm");
  const before = [await stockOf(productId), await stockOf(part.productId)];
  await act(id, "produce", { quantity: quantity / 5 });
  assert.deepEqual([await stockOf(productId), await stockOf(part.productId)], before);

  const { order, backorder } = await act(id, "produce", { quantity: quantity / 5, backorder: "create" });
  assert.deepEqual([order.quantity, order.produced], [quantity / 5, quantity / 5]);
  assert.equal(await stockOf(productId), before[0]! + quantity / 5);
  assert.equal(await stockOf(part.productId), before[1]! - part.demand / 5);
  const rest = await read(`fabrication/orders/${backorder.id}`);
  assert.deepEqual([rest.state, rest.quantity], ["confirmed", quantity - quantity / 5]);
  assert.equal(rest.components[0].demand, part.demand - part.demand / 5);
  assert.equal(rest.links.find(({ key }: { key: string }) => key === "origin").items[0].id, id);
});

test("another quantity scales the components, and a product is never made of itself", async () => {
  const { id, productId, quantity, components, writeDate } = await create();
  const change = (body: object) => gerant("PATCH", `fabrication/orders/${id}`, body);
  const { body: half } = await change({ writeDate, quantity: quantity / 2 });
  assert.equal(half.components[0].demand, components[0].demand / 2);
  const lines = [{ productId, quantity: 1 }];
  assert.equal((await change({ writeDate: half.writeDate, lines })).body.code, "validation_failed");
  assert.equal((await change({ writeDate, quantity })).body.code, "erp_record_changed");
});
