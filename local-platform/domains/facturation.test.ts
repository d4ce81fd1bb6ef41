import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn } from "../client";
import { day } from "../clock";
import { startPlatform } from "../server";

const UNTAXED = 2; // the tax of 0 %
const SERVICE = { label: "Conseil", quantity: 1, priceUnit: 100, taxIds: [UNTAXED] };

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
let journals: Record<string, number>;
before(async () => {
  app = await startPlatform(0);
  gerant = await signIn(app.origin, "gerant");
  const { body } = await gerant("GET", "facturation/payment-journals");
  journals = Object.fromEntries(body.map(({ id, name }: { id: number; name: string }) => [name, id]));
});
after(() => app.close());

const path = (id: number, verb = "") => `facturation/invoices/${id}${verb && `/${verb}`}`;
const read = async (id: number) => (await gerant("GET", path(id))).body;
const create = async (values: object = {}) => {
  const { body } = await gerant("POST", "facturation/invoices", { partnerId: 3, lines: [SERVICE], ...values });
  return body.id ? read(body.id) : body;
};
const aPosted = async (values?: object) => {
  const { id } = await create(values);
  return (await gerant("POST", path(id, "post"))).body;
};
const payment = (amount: number, journal = "Caisse") => ({ journalId: journals[journal], amount, date: day() });

test("an invoice moves only along its states", async () => {
  const walks: [verb: string, answer: string, body?: object][][] = [
    [
      ["payments", "invoice_not_payable", payment(1)],
      ["refund", "invoice_not_posted"],
      ["draft", "invoice_not_posted"],
      ["post", "open"],
      ["post", "invoice_not_draft"],
      ["cancel", "invoice_not_draft"],
      ["payments", "invoice_journal_currency", payment(1, "Caisse en francs")],
      ["payments", "partial", payment(40)],
      ["payments", "paid", payment(60)],
      ["payments", "invoice_not_payable", payment(1)],
      ["draft", "draft"], // its payments are detached
      ["post", "open"],
      ["payments", "in_payment", payment(130, "Banque")], // more than is due; the bank's statement comes later
    ],
    [
      ["cancel", "cancel"],
      ["post", "invoice_not_draft"],
      ["draft", "draft"],
    ],
  ];
  for (const walk of walks) {
    const { id } = await create();
    for (const [verb, expected, body] of walk) {
      const answer = (await gerant("POST", path(id, verb), body)).body;
      assert.equal(answer.code ?? answer.status, expected, `${verb} of ${JSON.stringify(walk)}`);
    }
  }
});

test("amounts add up to the cent, in dollars and in francs", async () => {
  const lines = [
    { label: "Sirop", quantity: 3, priceUnit: 3.35, discount: 10, taxIds: [1] }, // 9.045: 9.05, and 1.45 of tax
    { label: "Gants", quantity: 1, priceUnit: 10, taxIds: [5] }, // the tax lies in the price: 8.62 and 1.38
    { displayType: "line_note", label: "Merci", quantity: 0 },
  ];
  const { untaxed, taxes, total, residual } = await create({ lines });
  assert.deepEqual([untaxed.amount, total.amount, residual.amountCdf], [17.67, 20.5, 58_425]);
  assert.deepEqual(
    taxes.map((tax: { amount: { amount: number } }) => tax.amount.amount),
    [1.45, 1.38],
  );
});

test("an edit keeps what a line leaves out, and drops the lines that it leaves out", async () => {
  const [one, two] = [{ productId: 5, quantity: 2, priceUnit: 7, discount: 20 }, SERVICE];
  const draft = await create({ lines: [one, two] });
  const { id, writeDate } = draft;
  const lineId = draft.lines[0].id;
  const edit = async (line: object) => {
    const { writeDate } = await read(id);
    const { lines } = (await gerant("PATCH", path(id), { writeDate, lines: [line] })).body;
    return lines.map(({ id, unitPrice, discount }: Record<string, number>) => [id, unitPrice, discount]);
  };
  assert.deepEqual(await edit({ id: lineId, productId: 5, quantity: 3 }), [[lineId, 7, 20]]);
  assert.deepEqual(await edit({ id: lineId, productId: 5, quantity: 3, discount: 0 }), [[lineId, 7, 0]]);
  const [[, price]] = await edit({ id: lineId, productId: 6, quantity: 3 });
  assert.notEqual(price, 7);
  assert.equal((await gerant("PATCH", path(id), { writeDate, note: "?" })).body.code, "erp_record_changed");
});

test("the due day comes from the terms, or is given", async () => {
  const invoiceDate = "2026-01-31";
  const cases = [
    [{ paymentTermId: 3 }, "2026-03-02"],
    [{ dueDate: "2026-02-15" }, "2026-02-15"],
    [{ kind: "refund" }, null],
  ] as const;
  for (const [values, expected] of cases) {
    assert.equal((await create({ invoiceDate, ...values })).dueDate, expected, JSON.stringify(values));
  }
  const late = await aPosted({ invoiceDate: day(-10), dueDate: day(-3) });
  assert.deepEqual([late.status, late.overdueDays], ["overdue", 3]);
  const credit = await aPosted({ kind: "refund", invoiceDate: day(-10), dueDate: day(-3) });
  assert.equal(credit.status, "open"); // nobody is late with what the space owes
});

test("numbers follow each other without a gap, also after a return to draft", async () => {
  const numberOf = ({ reference }: { reference: string }) => Number(reference.split("/").at(-1));
  const first = await aPosted();
  const second = await aPosted();
  assert.equal(numberOf(second), numberOf(first) + 1);
  assert.equal((await gerant("POST", path(first.id, "draft"))).body.reference, null);
  assert.equal((await gerant("POST", path(first.id, "post"))).body.reference, first.reference);
  assert.equal(numberOf(await aPosted()), numberOf(second) + 1);
});

test("a credit note settles what is still due; the rest is owed to the customer", async () => {
  const cases = [
    { paid: 0, invoice: "reversed", left: 0 },
    { paid: 40, invoice: "paid", left: 40 },
  ];
  for (const { paid, invoice, left } of cases) {
    const { id } = await aPosted();
    if (paid) await gerant("POST", path(id, "payments"), payment(paid));
    const refund = (await gerant("POST", path(id, "refund"), { reason: "Retour" })).body;
    assert.deepEqual([refund.kind, refund.status, refund.links[0].key], ["refund", "draft", "reversed"]);
    const { residual } = (await gerant("POST", path(refund.id, "post"))).body;
    assert.deepEqual([(await read(id)).status, residual.amount], [invoice, left]);
  }
});

test("a list's filters, its counts and what phones preload agree", async () => {
  for (const side of ["customer", "vendor"]) {
    const counts = (await gerant("GET", `facturation/invoices/counts?side=${side}`)).body;
    for (const filter of Object.keys(counts)) {
      const { total } = (await gerant("GET", `facturation/invoices?side=${side}&filter=${filter}&limit=1`)).body;
      assert.equal(counts[filter], total, `${side} ${filter}`);
      assert.ok(total > 0, `nothing to show: ${side} ${filter}`);
    }
  }
  const list = (await gerant("GET", "facturation/invoices?filter=to_collect&sort=due_asc&limit=100")).body.items;
  const ahead = (await gerant("GET", "preload/invoices?limit=500")).body.items;
  assert.deepEqual(ahead.slice(0, 100), list);
});
