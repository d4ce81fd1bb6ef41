import assert from "node:assert/strict";
import { after, afterEach, before, beforeEach, test } from "node:test";
import { signIn as requestsAs } from "../local-platform/client";
import { open, signIn, startWorld, type World } from "./app";
import type { Phone } from "./phone";

let world: World;
let phone: Phone;
before(async () => {
  world = await startWorld();
});
after(() => world.close());
beforeEach(async () => {
  await world.controls.reset();
  phone = world.start();
  await signIn(phone);
});
afterEach(() => assert.deepEqual(phone.faults, []));

test("a file is attached and opened, whatever signs its name has, and leaves with the person", async () => {
  phone.person.document = { name: 'Cœur [2] "счёт" ^.pdf', content: "%PDF-1.4 essai" };
  await open(phone, "contacts/3");
  await phone.press("Joindre");
  await phone.press("Fichier PDF");
  await phone.press(/^Cœur \[2\] .+счёт.+ \^\.pdf, /);
  const shared = await phone.awaited("the share sheet", () => phone.shared[0]);
  assert.equal(String(phone.disk.files.get(shared)), "%PDF-1.4 essai");

  await open(phone, "/compte");
  await phone.press("Se déconnecter");
  await phone.sees("Se déconnecter ?");
  await phone.press("Se déconnecter");
  const files = () => [...phone.disk.files.values()].filter((content) => content !== "folder").map(String);
  await phone.awaited("no file of theirs", () => !files().includes("%PDF-1.4 essai"));
});

test("the back button asks before it takes a changed form away", async () => {
  await open(phone, "contacts/nouveau");
  await phone.type("Nom", "Quincaillerie Bora");
  phone.back();
  await phone.sees("Abandonner les modifications ?");
  phone.back();
  await phone.press("Enregistrer le contact"); // the question is gone, the form is not
  await phone.awaited("the new contact", () => phone.route().endsWith("contacts/[id]/index"));
  await phone.sees("Quincaillerie Bora");
});

test("a contact is saved once, and shown, when its answer breaks off after the headers", async () => {
  await open(phone, "contacts/nouveau");
  await phone.type("Nom", "Quincaillerie Bora");
  phone.line.breakOff(/^POST .*\/contacts$/);
  await phone.press("Enregistrer le contact");
  await phone.awaited("the form's end", () => !phone.route().endsWith("nouveau"));
  const gerant = await requestsAs(world.origin, "gerant");
  assert.equal((await gerant("GET", "contacts?q=Bora")).body.total, 1);
});

test("the second tap of a double tap reaches nothing of the screen that the first one opens", async () => {
  await phone.press("Tout voir");
  await phone.pressAgain(/^Marquer comme fait : /);
  await phone.rest();
  const marks = (await world.controls.log()).filter(({ path }) => path.endsWith("/done"));
  assert.deepEqual(marks, []);
});

test("a record stays when a refresh breaks off after its headers", async () => {
  await open(phone, "contacts/3");
  await phone.sees("Coordonnées");
  phone.line.breakOff(/^GET .*\/contacts\/3$/, { times: Number.POSITIVE_INFINITY });
  phone.pull();
  await phone.awaited("the broken answer", () => phone.line.broken() > 0);
  await phone.rest();
  await phone.sees("Coordonnées");
});
