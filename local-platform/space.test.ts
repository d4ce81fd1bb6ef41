import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn } from "./client";
import { day } from "./clock";
import { startPlatform } from "./server";

let platform: Awaited<ReturnType<typeof startPlatform>>;
before(async () => {
  platform = await startPlatform(0);
});
after(() => platform.close());

test("badges count a person's own activities, until these are done", async () => {
  const [gerant, caissier] = [await signIn(platform.origin, "gerant"), await signIn(platform.origin, "caissier")];
  const overdue = async (person: typeof gerant) => (await person("GET", "badges")).body.activities.overdue;
  const former = [await overdue(gerant), await overdue(caissier)];
  const activity = await gerant("POST", "chatter/partner/12/activities", { typeId: 1, date: day(-1) });
  assert.deepEqual([await overdue(gerant), await overdue(caissier)], [former[0] + 1, former[1]]);
  await gerant("POST", `accueil/activites/${activity.body.id}/done`, {});
  assert.equal(await overdue(gerant), former[0]);
});
