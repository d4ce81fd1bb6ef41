import { destinationEnAttente, oublierDestination, retenirDestination } from "./pendingDestination";
import { redirectSystemPath } from "./redirectSystemPath";
import { adresseSiteDepuisApp, lienIntentAndroid, routeAppPourCheminWeb } from "./rules";

jest.mock("@/core/config", () => ({ config: { oidcRetourOrigine: "https://tembra.example" } }));

const ID = "0a1b2c3d-1111-2222-3333-444455556666";

test.each([
  // A sign-in's answer, by either road
  ["https://tembra.example/app/retour/connexion?code=a%20b&state=s", "/auth?code=a%20b&state=s", null],
  ["tembra://auth?code=c&state=s", "tembra://auth?code=c&state=s", null],
  ["tembra://raccordement/carte", "tembra://raccordement/carte", null],
  ["/auth/?code=c#state=s", "/auth/?code=c#state=s", null],
  // Open to everybody
  ["tembra://catalogue?x=1", "/catalogue", null],
  ["TEMBRA-dev1://demande", "/demande", null],
  // For an account, once it is signed in
  [`tembra://incidents/${ID}`, "/", `/incidents/${ID}`],
  ["/plateforme/demarrer?ville=Goma", "/", "/plateforme/demarrer"],
  // Anything else opens the start, or passes by
  [`tembra://incidents/${ID.toUpperCase()}`, "/", null],
  ["tembra://erp/kivu/ventes", "/", null],
  ["tembra://authors", "/", null],
  ["tembra://", "/", null],
  // The router would fold or decode these into a screen that no link may open
  ["tembra:///auth/../erp/kivu/contacts/nouveau", "/", null],
  ["tembra://auth/%2e%2e/erp/kivu/contacts/nouveau", "/", null],
  ["tembra:///raccordement/%2e%2e/erp/kivu/contacts/nouveau", "/", null],
  ["tembra://raccordement/..", "/", null],
  ["tembra://raccordement/carte/../../admin/tableau", "/", null],
  ["tembra://auth\\..\\admin", "/", null],
  ["tembra://auth\n/../admin", "/", null],
  ["https://elsewhere.example/incidents", "https://elsewhere.example/incidents", null],
  [`tembra-${"x".repeat(17)}://incidents`, `tembra-${"x".repeat(17)}://incidents`, null],
])("the link %s opens %s and remembers %s", async (path, opened, remembered) => {
  oublierDestination();
  expect(await redirectSystemPath({ path, initial: true })).toBe(opened);
  expect(destinationEnAttente()).toBe(remembered);
});

test("a sign-in's answer that opened the app opens nothing when Android hands it over again", async () => {
  const path = "https://tembra.example/app/retour/jeton?code=c&state=once";
  const opened = [await redirectSystemPath({ path, initial: true }), await redirectSystemPath({ path, initial: true })];
  expect(opened).toEqual(["/raccordement/jeton?code=c&state=once", "/"]);
});

test("a destination waits for half an hour, and the last one counts", () => {
  retenirDestination("/incidents", 0);
  retenirDestination("/plateforme/aide", 0);
  expect(destinationEnAttente(1_799_999)).toBe("/plateforme/aide");
  expect(destinationEnAttente(1_800_000)).toBeNull();
});

test.each([
  ["/applications/caisse/", "/catalogue"],
  ["/tarifs?x", "/catalogue"],
  ["/mon-espace", "/plateforme/espaces"],
  [`/mon-espace/incidents/${ID}`, `/incidents/${ID}`],
  ["/mon-espace/incidents/7", "/incidents"],
  [`/mon-espace/incidents/${ID}/x`, "/"],
  ["/blog", "/"],
])("the website's %s is the app's %s", (page, route) => {
  expect(routeAppPourCheminWeb(page)).toBe(route);
});

test("links from app and website to each other", () => {
  expect(adresseSiteDepuisApp("https://site/", "/demarrer")).toBe("https://site/demarrer?depuis=app");
  expect(adresseSiteDepuisApp("https://site", "/aide?a=1#b")).toBe("https://site/aide?a=1&depuis=app#b");
  const link = { route: "/incidents", schema: "tembra", paquet: "cd.tembra.app", repli: "https://site/?a=1" };
  expect(lienIntentAndroid(link)).toBe(
    "intent://incidents#Intent;scheme=tembra;package=cd.tembra.app;S.browser_fallback_url=https%3A%2F%2Fsite%2F%3Fa%3D1;end",
  );
});
