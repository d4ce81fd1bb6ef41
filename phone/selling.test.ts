import assert from "node:assert/strict";
import { after, before, beforeEach, test } from "node:test";
import { signIn as requestsAs } from "../local-platform/client";
import { open, signIn, startWorld, type World } from "./app";
import type { Phone } from "./phone";
import { until } from "./until";

let world: World;
let gerant: Awaited<ReturnType<typeof requestsAs>>;
let session: number;
before(async () => {
  world = await startWorld();
});
after(() => world.close());
beforeEach(async () => {
  await world.controls.reset();
  gerant = await requestsAs(world.origin, "gerant");
  session = (await gerant("GET", "caisse/configs/1")).body.session.id;
});

/** What the space has of the register's session: the platform is the judge, not the screen. */
const sales = async () => (await gerant("GET", `caisse/sessions/${session}`)).body.orderCount as number;
const sent = async (path: RegExp) =>
  (await world.controls.log())
    .filter((entry) => entry.method === "POST" && path.test(entry.path))
    .map(({ status }) => status);

async function fillCart(): Promise<Phone> {
  const phone = world.start();
  await signIn(phone, "caissier");
  await open(phone, "caisse/1/vente");
  await phone.press(/^Ajouter .* n° 2,/);
  return phone;
}

test("a sale without a network outlives the app, and reaches the space once", async () => {
  const before = await sales();
  const phone = await fillCart();
  phone.connect(false);
  await phone.press(/^Encaisser/);
  await phone.press(/^Enregistrer la vente · /);
  await phone.sees("En attente d'envoi");
  phone.kill();

  const next = world.start({ disk: phone.disk, isOnline: false });
  await next.sees("Hors ligne · 1 envoi en attente");
  assert.equal(await sales(), before);
  await world.controls.fault("/offline-orders$", "lost", { method: "POST" }); // applied, but the phone hears nothing
  next.connect(true);
  await until("the sale is sent again", async () => (await sent(/offline-orders$/)).length === 2);
  await next.awaited("nothing waits any more", () => !next.has(/en attente/));
  assert.deepEqual([await sales(), await sent(/offline-orders$/)], [before + 1, [200, 409]]);
  assert.deepEqual([...phone.faults, ...next.faults], []);
});

test("a phone whose clock is ten minutes slow sells without a network", async () => {
  await world.controls.clock(10 * 60_000);
  const phone = await fillCart();
  phone.connect(false);
  await phone.press(/^Encaisser/);
  await phone.press(/^Enregistrer la vente · /);
  await phone.sees("En attente d'envoi");
});

for (const [what, share] of [
  ["nothing", 0],
  ["half", 0.5],
] as const)
  test(`a sale is found again when ${what} of its answer comes after the headers`, async () => {
    const before = await sales();
    const phone = await fillCart();
    await phone.press(/^Encaisser/);
    phone.line.breakOff(/^POST .*\/caisse\/orders$/, { share });
    await phone.press(/^Valider · /);
    await phone.sees(/Rien n'a été envoyé deux fois/);
    assert.deepEqual([await sales(), await sent(/caisse\/orders$/)], [before + 1, [200, 409]]);
    assert.deepEqual(phone.faults, []);
  });

test("the till reads its catalogue past the phone's HTTP cache, which would give an old one back", async () => {
  const phone = await fillCart();
  const asked = [...phone.line.askedOfCache].map((url) => url.split("/").at(-1)!);
  assert.ok(asked.includes("configs"));
  assert.ok(!asked.includes("catalog"));
});
