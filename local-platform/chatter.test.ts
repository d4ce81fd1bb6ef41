import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn } from "./client";
import { startPlatform } from "./server";

let app: Awaited<ReturnType<typeof startPlatform>>;
before(async () => {
  app = await startPlatform(0);
});
after(() => app.close());

const CHATTER = "chatter/partner/3";

test("older messages follow the first page without a gap, and what was planned is answered by deadline", async () => {
  const gerant = await signIn(app.origin, "gerant");
  const ids: number[] = [];
  for (let before = "", more = true; more; ) {
    const { messages, more: isMore } = (await gerant("GET", `${CHATTER}?limit=20${before}`)).body;
    ids.push(...messages.map(({ id }: { id: number }) => id));
    before = `&before=${ids.at(-1)}`;
    more = isMore;
  }
  assert.equal(ids.length, 46);
  assert.deepEqual(
    ids,
    [...new Set(ids)].sort((a, b) => b - a),
  );
  const days = (await gerant("GET", CHATTER)).body.activities.map(({ deadline }: { deadline: string }) => deadline);
  assert.deepEqual(days, [...days].sort());
});

test("an activity is done once, by whoever may, and leaves a message", async () => {
  const [gerant, caissier] = await Promise.all([signIn(app.origin, "gerant"), signIn(app.origin, "caissier")]);
  const { id } = (await gerant("POST", `${CHATTER}/activities`, { typeId: 2, date: "2031-05-01", userId: 2 })).body;
  assert.equal((await caissier("POST", `${CHATTER}/activities`, { typeId: 2, date: "2031-05-01" })).status, 403);
  const done = `accueil/activites/${id}/done`;
  assert.equal((await caissier("POST", done, { feedback: "Rappelée" })).status, 204);
  assert.equal((await gerant("POST", done, {})).status, 404);
  const { messages, activities } = (await gerant("GET", CHATTER)).body;
  assert.match(messages[0].body, /Rappelée/);
  assert.ok(activities.every((one: { id: number }) => one.id !== id));
});
