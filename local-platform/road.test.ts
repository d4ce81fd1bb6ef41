import assert from "node:assert/strict";
import { after, before, beforeEach, test } from "node:test";
import { controlsOf, signIn } from "./client";
import { startPlatform } from "./server";

let app: Awaited<ReturnType<typeof startPlatform>>,
  controls: ReturnType<typeof controlsOf>,
  gerant: Awaited<ReturnType<typeof signIn>>,
  caissier: typeof gerant;
before(async () => {
  app = await startPlatform(0);
});
after(() => app.close());
beforeEach(async () => {
  const { port } = app.server.address() as { port: number },
    origin = `http://localhost:${port}`;
  controls = controlsOf(origin);
  await controls.reset();
  [gerant, caissier] = await Promise.all([signIn(origin, "gerant"), signIn(origin, "caissier")]);
});
const made = async (name: string) => (await gerant("GET", `contacts?q=${name}`)).body.total;
const create = (key: string, name = "Zawadi") =>
  gerant("POST", "contacts", { name }, key).catch(() => "no answer" as const);
const codeOf = (answer: Awaited<ReturnType<typeof create>>) =>
  answer === "no answer" ? answer : (answer.body.code ?? answer.status);

test("a write is applied once, whatever happens to its answer", async () => {
  const cases = [
    { fault: undefined, first: 200, again: "idempotency_write_done" },
    { fault: "lost", first: "no answer", again: "idempotency_write_done" },
    { fault: "cut", first: "no answer", again: 200 },
    { fault: "doubt", first: "no answer", again: "idempotency_write_unknown" },
    { fault: { status: 503, code: "unavailable" }, first: "unavailable", again: 200 },
  ] as const;
  for (const [index, { fault, first, again }] of cases.entries()) {
    const name = `Zawadi${index}`;
    if (fault) await controls.fault("/contacts$", fault, { method: "POST" });
    assert.deepEqual(
      [codeOf(await create(name, name)), codeOf(await create(name, name)), await made(name)],
      [first, again, 1],
      JSON.stringify(fault),
    );
  }
});

test("a key belongs to one request of one person, and is in progress while it runs", async () => {
  await controls.fault("/contacts$", { delay: 200 }, { method: "POST" });
  const slow = create("k");
  await new Promise((done) => setTimeout(done, 80));
  assert.equal(codeOf(await create("k")), "idempotency_in_progress");
  assert.equal(codeOf(await slow), 200);
  assert.equal(codeOf(await create("k", "Another")), "idempotency_key_reused");
  assert.equal((await caissier("POST", "contacts", { name: "Zawadi" }, "k")).body.code, "idempotency_key_reused");
  const log = (await controls.log()).filter(({ method, path }) => method === "POST" && path.endsWith("/contacts"));
  assert.deepEqual(
    log.map(({ who, status }) => [who, status]),
    [
      ["gerant", 200],
      ["gerant", 409],
      ["gerant", 409],
      ["caissier", 409],
    ].map(([who, status]) => [`${who}@pharmacie-du-lac`, status]),
  );
});

test("a refusal and a question leave the key free, and nothing behind", async () => {
  const lines = [
    { productId: 1, quantity: 1 },
    { productId: 99999, quantity: 1 },
  ];
  assert.equal((await gerant("POST", "facturation/invoices", { partnerId: 2, lines }, "a")).status, 404);
  assert.equal(
    (await gerant("POST", "facturation/invoices", { partnerId: 2, lines: lines.slice(0, 1) }, "a")).status,
    200,
  );

  await gerant("POST", "stock/inventory/counts", { productId: 1, locationId: 1, quantity: 5 });
  await controls.do("stock-moves", { space: "pharmacie-du-lac", quantId: 1, onHand: 7 });
  const apply = (keepCounted: boolean, key: string) =>
    gerant("POST", "stock/inventory/apply", { locationId: 1, keepCounted }, key);
  assert.equal((await apply(false, "b")).body.status, "outdated");
  assert.equal((await apply(false, "b")).body.status, "outdated");
  assert.deepEqual((await apply(true, "b")).body, { applied: 1 });
  assert.equal((await gerant("GET", "stock/inventory?q=2000000000000")).body.items[0].onHand, 5);
});

test("an edit of values that changed meanwhile is refused; a note changes no record", async () => {
  const { writeDate } = (await gerant("GET", "contacts/2")).body;
  await gerant("POST", "chatter/partner/2/notes", { body: "Rappeler lundi" });
  assert.equal((await gerant("PATCH", "contacts/2", { writeDate, city: "Goma" })).body.city, "Goma");
  assert.equal((await gerant("PATCH", "contacts/2", { writeDate, city: "Uvira" })).body.code, "erp_record_changed");
  assert.equal((await caissier("PATCH", "contacts/2", { writeDate, city: "Uvira" })).status, 403);
  assert.equal((await caissier("GET", "contacts/2")).body.writeDate, null);
});
