import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import type { InvoiceOfflineReason } from "../../src/contract/facturation";
import type { OfflineReviewEntry } from "../../src/contract/offlineReview";
import { controlsOf, signIn } from "../client";
import { day, now } from "../clock";
import { startPlatform } from "../server";

const SPACE = "pharmacie-du-lac";
const HOUR = 3_600_000;
const FRANCS = 2; // the currency's id

let app: Awaited<ReturnType<typeof startPlatform>>;
let controls: ReturnType<typeof controlsOf>;
let gerant: Awaited<ReturnType<typeof signIn>>;
let caissier: typeof gerant;
let journals: Record<string, number>;
before(async () => {
  app = await startPlatform(0);
  controls = controlsOf(app.origin);
  [gerant, caissier] = await Promise.all([signIn(app.origin, "gerant"), signIn(app.origin, "caissier")]);
  const { body } = await gerant("GET", "facturation/payment-journals");
  journals = Object.fromEntries(body.map(({ id, name }: { id: number; name: string }) => [name, id]));
});
after(() => app.close());

const path = (id: number, verb = "") => `facturation/invoices/${id}${verb && `/${verb}`}`;
const read = async (id: number) => (await gerant("GET", path(id))).body;
async function aPosted() {
  const lines = [{ label: "Conseil", quantity: 1, priceUnit: 100, taxIds: [2] }];
  const { id } = (await gerant("POST", "facturation/invoices", { partnerId: 3, lines })).body;
  return (await gerant("POST", path(id, "post"))).body.id;
}
const capturedAt = now().toISOString();
function take(id: number, changes: object = {}, key: string = crypto.randomUUID()) {
  const taken = { journalId: journals.Caisse, amount: 60, date: day(), capturedAt, currency: "USD", residualSeen: 100 };
  return caissier("POST", path(id, "offline-payments"), { ...taken, clientKey: key, ...changes }, key);
}
const review = async (who = gerant) => (await who("GET", "offline/review?kind=invoice_payment")).body;
const settle = async (entry: OfflineReviewEntry, how: "record" | "dismiss", body: object, who = gerant) =>
  (await who("POST", `offline/review/${entry.id}/${how}`, body)).body;

test("a payment is booked once, under the key that it was taken with", async () => {
  const id = await aPosted();
  const key = crypto.randomUUID();
  assert.equal((await take(id, { clientKey: crypto.randomUUID() }, key)).body.code, "invoice_offline_key_mismatch");
  assert.equal((await caissier("GET", `offline/entries/${key}`)).body.known, false);
  assert.equal((await take(id, {}, key)).body.state, "recorded");
  assert.equal((await take(id, {}, key)).body.code, "idempotency_write_done");
  assert.equal((await take(id, {}, key.toUpperCase())).body.code, "invoice_offline_key_conflict");
  assert.equal((await caissier("GET", `offline/entries/${key}`)).body.known, true);
  const { residual, payments } = await read(id);
  assert.deepEqual([residual.amount, payments.length], [40, 1]);
});

test("what can't be booked as it was taken is set aside, and says why", async () => {
  const toDraft = (id: number) => gerant("POST", path(id, "draft"));
  async function toFrancs(id: number) {
    const { writeDate } = (await toDraft(id)).body;
    await gerant("PATCH", path(id), { writeDate, currencyId: FRANCS });
    await gerant("POST", path(id, "post"));
  }
  const cases: Record<InvoiceOfflineReason, { meanwhile?(id: number): unknown; taken?: object }> = {
    invoice_paid: { meanwhile: (id) => controls.do("pay-invoice", { space: SPACE, id }) },
    invoice_not_posted: { meanwhile: toDraft },
    invoice_amount_exceeds_residual: {
      meanwhile: (id) => controls.do("pay-invoice", { space: SPACE, id, amount: 50 }),
    },
    invoice_currency_changed: { meanwhile: toFrancs },
    journal_unavailable: { taken: { journalId: 999 } },
    period_locked: { meanwhile: () => controls.do("lock-books", { space: SPACE, until: day() }) },
    date_out_of_range: { taken: { capturedAt: new Date(now().getTime() - 73 * HOUR).toISOString() } },
    rights_revoked: {
      meanwhile: () => controls.do("set-rights", { space: SPACE, login: "caissier", rights: { pay: false } }),
    },
    payment_failed: { taken: { journalId: journals["Caisse en francs"] } },
    refused: { taken: { residualSeen: 59 } },
  };
  for (const [reason, { meanwhile, taken }] of Object.entries(cases)) {
    const id = await aPosted();
    await meanwhile?.(id);
    const before = (await read(id)).payments.length;
    const { status } = await take(id, taken);
    assert.equal(status, reason === "refused" ? 422 : 200, reason); // refused: the phone is told, and keeps it
    const [entry] = (await review()).toReview;
    assert.deepEqual([entry.reason, entry.recordable], [reason, reason !== "refused"]);
    assert.equal((await read(id)).payments.length, before, reason);
    await controls.do("lock-books", { space: SPACE, until: "" });
    await controls.do("set-rights", { space: SPACE, login: "caissier", rights: { pay: true } });
  }
});

test("a manager records what was set aside as an advance, or dismisses it, once", async () => {
  const id = await aPosted();
  await controls.do("pay-invoice", { space: SPACE, id });
  await take(id, { amount: 31 });
  await take(id, { amount: 32 });
  const { toReview, mine } = await review(caissier);
  assert.deepEqual([toReview, mine[0].amount], [[], 32]);
  const [second, first] = (await review()).toReview;
  assert.equal((await settle(first, "record", {}, caissier)).code, "offline_review_forbidden");

  assert.equal((await settle(first, "record", { target: "rescue" })).state, "resolved");
  const [advance] = (await gerant("GET", "facturation/payments")).body.items;
  assert.deepEqual([advance.amount.amount, advance.invoices], [31, []]);
  assert.equal((await settle(second, "dismiss", { note: "Rendu au client" })).state, "dismissed");
  for (const entry of [first, second])
    assert.equal((await settle(entry, "record", {})).code, "offline_review_already_resolved");

  const impossible = { refused: "not_recordable", payment_failed: "record_failed" }; // dollars in a till of francs
  for (const [reason, problem] of Object.entries(impossible)) {
    const entry = (await review()).toReview.find((one: OfflineReviewEntry) => one.reason === reason);
    const answer = await settle(entry, "record", {});
    assert.deepEqual([answer.code, answer.details], ["offline_review_failed", { reason: problem }]);
  }
});
