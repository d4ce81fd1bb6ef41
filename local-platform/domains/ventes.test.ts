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

const create = async () =>
  (await gerant("POST", "ventes/orders", { partnerId: 3, lines: [{ productId: 1, quantity: 2 }] })).body;

test("a quotation moves only along its states, and is invoiced once", async () => {
  const walks: [verb: string, answer: string][][] = [
    [
      ["invoice", "sale_not_order"],
      ["draft", "sale_not_quotation"],
      ["confirm", "sale"],
      ["confirm", "sale_not_quotation"],
      ["invoice", "sale"],
      ["invoice", "sale_nothing_to_invoice"],
      ["cancel", "cancel"],
      ["draft", "draft"],
    ],
    [
      ["cancel", "cancel"],
      ["confirm", "sale_not_quotation"],
    ],
  ];
  for (const walk of walks) {
    const { id } = await create();
    for (const [verb, expected] of walk) {
      const { body } = await gerant("POST", `ventes/orders/${id}/${verb}`);
      assert.equal(body.code ?? body.state, expected, `${verb} of ${JSON.stringify(walk)}`);
    }
  }
});

test("the invoice of an order has its lines, and each leads to the other", async () => {
  const { id, total, reference } = await create();
  await gerant("POST", `ventes/orders/${id}/confirm`);
  const { body: order } = await gerant("POST", `ventes/orders/${id}/invoice`);
  const [{ items }] = order.links;
  const { body: invoice } = await gerant("GET", `facturation/invoices/${items[0].id}`);
  assert.deepEqual([invoice.total, invoice.status], [total, "draft"]);
  assert.equal(invoice.links[0].items[0].label, reference);
});
