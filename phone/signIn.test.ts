import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn as requestsAs } from "../local-platform/client";
import { open, SPACE, signIn, signInAccount, skipPresentation, startWorld, type World } from "./app";
import { signInAt } from "./browser";

let world: World;
before(async () => {
  world = await startWorld();
});
after(() => world.close());

test("an employee signs in, and the next start knows them without a network", async () => {
  const phone = world.start();
  await phone.sees("Je travaille dans un espace");
  await signIn(phone);
  phone.kill();
  const next = world.start({ disk: phone.disk, isOnline: false });
  await next.awaited("the employee's home", () => next.hasControl("Compte, Espérance Bahati"));
  assert.deepEqual([...phone.faults, ...next.faults], []);
});

test("an account's sign-in comes back into the app by its https link", async () => {
  const phone = world.start();
  await signInAccount(phone);
  await open(phone, "/compte");
  await phone.sees("Joséphine Mukendi");
  assert.deepEqual(phone.faults, []);
});

test("an account's sign-in ends in the next start, when the phone has ended the app behind its browser", async () => {
  const phone = world.start();
  let back = "";
  const openLink = (url: string) => {
    back = url;
  };
  phone.person.openBrowser = (url) => void signInAt(url, "proprietaire", { ...phone, openLink });
  await phone.press(/compte Mirovia/);
  await phone.awaited("the way back", () => back);
  phone.kill();
  const next = world.start({ disk: phone.disk, link: back });
  await skipPresentation(next);
  await next.awaited("the owner's home", () => next.hasControl("Compte, Joséphine Mukendi"));
  assert.deepEqual([...phone.faults, ...next.faults], []);
});

test("a locked start shows nothing of the app, not even what a tapped notification opens", async () => {
  const phone = world.start();
  await signIn(phone);
  await open(phone, "/compte");
  await phone.press(/^Verrouiller l'application/);
  await phone.rest();
  phone.kill();

  const gerant = await requestsAs(world.origin, "gerant");
  const [{ id }] = (await gerant("GET", "accueil")).body.activities.items;
  const tapped = { kind: "activity_assigned", route: `/activite?space=${SPACE}&activite=${id}`, subdomain: SPACE };
  const next = world.start({ disk: phone.disk, person: { unlocks: false, tapped } });
  await next.sees("Tembra est verrouillé");
  await next.rest();
  assert.deepEqual(next.controls(), ["Déverrouiller", "Se déconnecter"]);
  next.back();
  await next.rest();
  assert.deepEqual(next.controls(), ["Déverrouiller", "Se déconnecter"]);

  next.person.unlocks = true;
  await next.press("Déverrouiller");
  await next.sees("Marquer comme fait");
  next.kill();

  const again = world.start({ disk: next.disk, person: { tapped } }); // Android tells the same tap again
  await again.awaited("the home", () => again.hasControl("Compte, Espérance Bahati"));
  await again.rest();
  assert.ok(!again.has("Marquer comme fait"));
  assert.deepEqual([...phone.faults, ...next.faults, ...again.faults], []);
});

test("a locked app opens, although the phone dropped its question when the person left just then", async () => {
  const phone = world.start();
  await signIn(phone);
  await open(phone, "/compte");
  await phone.press(/^Verrouiller l'application/);
  await phone.rest();
  phone.kill();
  const next = world.start({ disk: phone.disk, person: { isLeaving: true } });
  await next.sees("Tembra est verrouillé");
  await next.rest();
  next.inBackground(true);
  next.person.isLeaving = false;
  next.inBackground(false);
  await next.press("Déverrouiller");
  await next.awaited("the home", () => next.hasControl("Compte, Espérance Bahati"));
  assert.deepEqual([...phone.faults, ...next.faults], []);
});

test("a card's check goes on at its space, when the phone has ended the app behind its browser", async () => {
  const phone = world.start();
  await signInAccount(phone);
  phone.kill();
  const checked = { ecran: "espace", subdomain: SPACE, le: Date.now() };
  phone.disk.rows.set("tembra.plateforme.geste-carte", JSON.stringify(checked));
  const next = world.start({ disk: phone.disk, link: "https://tembra.cd/app/retour/jeton?code=a&state=1" });
  await next.sees(/^L'application s'est fermée pendant la confirmation de votre carte/);
  assert.deepEqual([...phone.faults, ...next.faults], []);
});
