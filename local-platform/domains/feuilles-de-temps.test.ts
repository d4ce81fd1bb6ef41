import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import type { TimesheetWeek } from "../../src/contract/feuilles-de-temps";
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

const PATH = "feuilles-de-temps";
const weekOf = async (who: typeof gerant, path = "week"): Promise<TimesheetWeek> =>
  (await who("GET", `${PATH}/${path}?start=2024-03-04`)).body;
const entry = { date: "2024-03-06", projectId: 1, hours: 7.5 };

test("hours are counted once in their week, and only their owner changes them", async () => {
  const { body: made } = await caissier("POST", `${PATH}/entries`, entry);
  await caissier("POST", `${PATH}/entries`, { ...entry, date: "2024-03-11" }); // the Monday after
  await caissier("PATCH", `${PATH}/entries/${made.id}`, { hours: 3.25 });
  const week = await weekOf(caissier);
  assert.deepEqual([week.total, week.days[2]], [3.25, { date: "2024-03-06", hours: 3.25 }]);
  assert.equal((await weekOf(gerant, `team/${week.employee!.id}`)).total, 3.25);

  assert.equal((await gerant("DELETE", `${PATH}/entries/${made.id}`)).body.code, "odoo_access_denied");
  await caissier("DELETE", `${PATH}/entries/${made.id}`);
  assert.equal((await weekOf(caissier)).total, 0);
});

test("what can't be logged is refused", async () => {
  const { body } = await caissier("POST", `${PATH}/entries`, { ...entry, hours: 25 });
  assert.equal(body.details[0].message, "timesheet_hours_range");
  assert.equal((await caissier("POST", `${PATH}/entries`, { ...entry, projectId: 999 })).status, 422);
  assert.equal((await caissier("GET", `${PATH}/team/1`)).body.code, "odoo_access_denied");
});
