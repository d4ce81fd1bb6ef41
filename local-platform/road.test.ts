import assert from "node:assert/strict";
import { after, before, beforeEach, test } from "node:test";
import { z } from "zod";
import { controlsOf, signIn } from "./client";
import type { Domain } from "./domain";
import { DOMAINS } from "./domains";
import { ask } from "./refusals";
import { get, post } from "./routes";
import { startPlatform } from "./server";
import { type Row, table } from "./store";

/** Counts a shelf, but asks back when somebody sold from it meanwhile. */
const shelves = table<Row & { onHand: number }>("shelf");
const shelfDomain: Domain = {
  setup: (space) => void shelves(space).add({ onHand: 0 }),
  acts: { sell: (_: never, space) => void shelves(space).change(shelves(space).get(1), { onHand: 7 }) },
  routes: [
    get("shelf", null, (_, { space }) => shelves(space).get(1)),
    post("shelf", z.object({ onHand: z.number(), isSure: z.boolean(), next: z.number() }), (body, { space }) => {
      const shelf = shelves(space).get(1);
      const found = shelf.onHand;
      shelves(space).change(shelf, { onHand: body.onHand });
      shelves(space).get(body.next);
      return found === 7 && !body.isSure ? ask({ status: "outdated" }) : { onHand: shelf.onHand };
    }),
  ],
};

let app: Awaited<ReturnType<typeof startPlatform>>;
let controls: ReturnType<typeof controlsOf>;
let gerant: Awaited<ReturnType<typeof signIn>>;
let caissier: typeof gerant;

before(async () => {
  app = await startPlatform(0, [...DOMAINS, shelfDomain]);
});
after(() => app.close());
beforeEach(async () => {
  const { origin } = app;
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

test("a refusal leaves the key free, a question uses it up; neither leaves anything behind", async () => {
  const count = async (body: object, key: string) => (await gerant("POST", "shelf", body, key)).body;
  const onHand = async () => (await gerant("GET", "shelf")).body.onHand;
  assert.equal((await count({ onHand: 5, isSure: false, next: 99 }, "a")).code, "not_found");
  assert.equal(await onHand(), 0);
  assert.deepEqual(await count({ onHand: 5, isSure: false, next: 1 }, "a"), { onHand: 5 });

  await controls.do("sell", { space: "pharmacie-du-lac" });
  assert.equal((await count({ onHand: 5, isSure: false, next: 1 }, "b")).status, "outdated");
  assert.equal(await onHand(), 7);
  assert.equal((await count({ onHand: 5, isSure: false, next: 1 }, "b")).code, "idempotency_write_done");
  assert.deepEqual(await count({ onHand: 5, isSure: true, next: 1 }, "c"), { onHand: 5 });
});

test("an edit of values that changed meanwhile is refused; a note changes no record", async () => {
  const { writeDate } = (await gerant("GET", "contacts/2")).body;
  await gerant("POST", "chatter/partner/2/notes", { body: "Rappeler lundi" });
  assert.equal((await gerant("PATCH", "contacts/2", { writeDate, city: "Goma" })).body.city, "Goma");
  assert.equal((await gerant("PATCH", "contacts/2", { writeDate, city: "Uvira" })).body.code, "erp_record_changed");
  assert.equal((await caissier("PATCH", "contacts/2", { writeDate, city: "Uvira" })).status, 403);
  assert.equal((await caissier("GET", "contacts/2")).body.writeDate, null);
});
