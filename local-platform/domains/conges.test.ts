import assert from "node:assert/strict";
import { after, before, beforeEach, test } from "node:test";
import type { LeaveSummary } from "../../src/contract/conges";
import { controlsOf, signIn } from "../client";
import { startPlatform } from "../server";

type Person = Awaited<ReturnType<typeof signIn>>;
let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Person;
let caissier: Person;
before(async () => {
  app = await startPlatform(0);
});
beforeEach(async () => {
  await controlsOf(app.origin).reset();
  gerant = await signIn(app.origin, "gerant");
  caissier = await signIn(app.origin, "caissier");
});
after(() => app.close());

const PAID = 1;
const TWOFOLD = 4;
/** A Monday from next September on: neither a public holiday nor the sample data has anything there. */
const monday = (weeks: number) => {
  const date = new Date(Date.UTC(new Date().getUTCFullYear() + 1, 8, 7 + weeks * 7));
  date.setUTCDate(date.getUTCDate() - ((date.getUTCDay() + 6) % 7));
  return date.toISOString().slice(0, 10);
};
const ask = (weeks: number, typeId = PAID, more = {}) =>
  caissier("POST", "conges/leaves", { typeId, dateFrom: monday(weeks), dateTo: monday(weeks), ...more });
const paid = async () => {
  const { body } = await caissier("GET", "conges/summary");
  return (body as LeaveSummary).types.find(({ id }) => id === PAID)!.balance!;
};

test("a request moves only along its states, and only by whom it concerns", async () => {
  const walks: [typeId: number, steps: [who: "gerant" | "caissier", verb: string, answer: string][]][] = [
    [
      PAID,
      [
        ["caissier", "approve", "odoo_access_denied"],
        ["gerant", "cancel", "odoo_access_denied"],
      ],
    ],
    [
      PAID,
      [
        ["gerant", "approve", "validate"],
        ["gerant", "refuse", "leave_not_pending"],
        ["caissier", "cancel", "cancelled"],
      ],
    ],
    [
      TWOFOLD,
      [
        ["gerant", "approve", "validate1"],
        ["gerant", "approve", "validate"],
        ["gerant", "approve", "leave_not_pending"],
      ],
    ],
    [
      PAID,
      [
        ["gerant", "refuse", "refuse"],
        ["caissier", "cancel", "leave_not_cancellable"],
      ],
    ],
    [
      PAID,
      [
        ["caissier", "cancel", "withdrawn"],
        ["gerant", "approve", "not_found"],
      ],
    ],
  ];
  for (const [index, [typeId, steps]] of walks.entries()) {
    const { id } = (await ask(index, typeId)).body;
    for (const [who, verb, expected] of steps) {
      const { body } = await (who === "gerant" ? gerant : caissier)("POST", `conges/leaves/${id}/${verb}`);
      assert.equal(body.code ?? body.outcome ?? body.state, expected, `${verb} of ${JSON.stringify(steps)}`);
    }
  }
});

test("the balance follows what is asked, taken and given back", async () => {
  const before = await paid();
  const { id } = (await ask(0, PAID, { halfDay: true })).body;
  assert.deepEqual(await paid(), { ...before, requested: before.requested + 0.5, available: before.available - 0.5 });
  await gerant("POST", `conges/leaves/${id}/approve`);
  assert.deepEqual(await paid(), { ...before, taken: before.taken + 0.5, available: before.available - 0.5 });
  await caissier("POST", `conges/leaves/${id}/cancel`, { reason: "Report" });
  assert.deepEqual(await paid(), before);
  const { body: asked } = await caissier("POST", "conges/allocations", { typeId: PAID, days: 2 });
  assert.equal((await paid()).allocated, before.allocated);
  await gerant("POST", `conges/allocations/${asked.id}/approve`);
  assert.equal((await paid()).allocated, before.allocated + 2);
});

test("what can't be taken is refused", async () => {
  await ask(0);
  const codes = [
    [await ask(0), "odoo_user_error"], // that day is taken
    [await ask(1, PAID, { dateTo: monday(20) }), "odoo_user_error"], // more than is left
    [await ask(1, TWOFOLD, { halfDay: true }), "leave_half_day_unavailable"],
    [await ask(1, PAID, { dateTo: monday(0) }), "validation_failed"],
  ] as const;
  for (const [{ body }, expected] of codes) assert.equal(body.code, expected);
});
