import assert from "node:assert/strict";
import { beforeEach, test } from "node:test";
import type { AdminNotifications, AdminSpace } from "../src/contract/admin";
import { check } from "./check";
import { shiftClock } from "./clock";
import { consoleRoutes } from "./console";
import { people, spaceOf } from "./people";
import { Refusal } from "./refusals";
import { atomically } from "./store";
import { makeWorld } from "./world";

beforeEach(() => {
  shiftClock(0);
  makeWorld([]);
});

/** What the platform answers a member of the team, or the code of its refusal. */
function ask(who: string, method: string, path: string, params: object = {}, body: object = {}) {
  const route = consoleRoutes.find((one) => one.method === method && one.path === `/admin/${path}`)!;
  const call = { person: people.accounts.get(who)!, params, files: {}, key: "" };
  try {
    return atomically(() => route.run(check(route.schema, body) as never, call as never));
  } catch (failure) {
    if (failure instanceof Refusal) return failure.code;
    throw failure;
  }
}
const act = (who: string, subdomain: string, action: string, body?: object) => {
  const answer = ask(who, "POST", `spaces/:id/${action}`, { id: spaceOf(subdomain).id }, body);
  return typeof answer === "string" ? answer : (answer as AdminSpace).status;
};

test("a space moves only from a state that allows it, and only for an administrator", () => {
  const steps = [
    ["proprietaire", "retry", "permission_denied"],
    ["support", "retry", "permission_denied"],
    ["admin", "suspend", "invalid_state"],
    ["admin", "retry", "provisioning"],
    ["admin", "retry", "invalid_state"],
    ["admin", "upgrade", "invalid_state"],
  ] as const;
  for (const [who, action, outcome] of steps) assert.equal(act(who, "garage-lukuga", action), outcome, action);
  shiftClock(120_000);
  for (const [action, outcome] of [
    ["suspend", "suspended"],
    ["upgrade", "suspended"],
    ["upgrade", "upgrade_in_progress"],
    ["resume", "active"],
  ] as const)
    assert.equal(act("admin", "garage-lukuga", action), outcome, action);
  assert.equal(ask("proprietaire", "GET", "counters"), "permission_denied");
});

test("apps come with what they need, and go only when nothing needs them", () => {
  const bakery = "boulangerie-du-fleuve";
  const remove = (app: string, confirm = bakery) => act("admin", bakery, "apps/uninstall", { app, confirm });
  const apps = () => {
    const { installing, removing, ...space } = ask("admin", "GET", "spaces/:id", {
      id: spaceOf(bakery).id,
    }) as AdminSpace;
    return [space.apps, installing, removing];
  };
  assert.equal(act("admin", bakery, "apps", { apps: ["boutique"] }), "active");
  const added = ["facturation", "ventes", "site-web", "boutique"];
  assert.deepEqual(apps(), [["point-de-vente", "stock"], added, []]);
  assert.equal(remove("stock"), "install_in_progress");
  shiftClock(60_000);
  assert.deepEqual(apps(), [["point-de-vente", "stock", ...added], [], []]);
  assert.equal(remove("stock"), "app_in_solution");
  assert.equal(remove("site-web"), "app_in_use");
  assert.equal(remove("boutique", "pharmacie-du-lac"), "confirm_mismatch");
  assert.equal(remove("boutique"), "active");
  shiftClock(120_000);
  assert.deepEqual(apps(), [["point-de-vente", "stock", ...added.slice(0, 3)], [], []]);
});

test("an app request is listed for as long as it waits", () => {
  shiftClock(60 * 86_400_000);
  const { items } = ask("support", "GET", "notifications") as AdminNotifications;
  const waiting = items.filter(({ kind, open }) => kind === "apps_requested" && open).length;
  const counted = (ask("support", "GET", "counters") as { appRequests: number }).appRequests;
  assert.deepEqual([waiting, counted > 0], [counted, true]);
});
