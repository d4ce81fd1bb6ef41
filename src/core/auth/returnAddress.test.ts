import { adresseRetourOidcApp, origineRetourOidcApp, redirectionOidc, routeRetourOidcApp } from "./returnAddress";

jest.mock("@/core/config", () => ({ config: { oidcRetourOrigine: "http://tembra.example" } }));

test.each([
  [" HTTPS://Tembra.example:443// ", "https://tembra.example"],
  ["https://tembra.example:8443", "https://tembra.example:8443"],
  ["http://tembra.example", null],
  ["https://tembra.example:0", null],
  ["https://tembra.example:65536", null],
  ["https://tembra-", null],
  ["https://tembra.example/app", null],
  [undefined, null],
])("the origin in %j", (value, origin) => {
  expect(origineRetourOidcApp(value)).toBe(origin);
});

test.each([
  ["https://TEMBRA.example:443/app/retour/connexion?code=a%20b&state=s#x", "/auth?code=a%20b&state=s"],
  ["HTTPS://tembra.example/app/retour/jeton?", "/raccordement/jeton"],
  ["https://tembra.example/app/retour/connexion/", null],
  ["https://tembra.example/app/retour/Connexion", null],
  ["https://tembra.example:8443/app/retour/connexion", null],
  ["https://me@tembra.example/app/retour/connexion", null],
  ["http://tembra.example/app/retour/connexion", null],
  ["tembra://app/retour/connexion", null],
])("the screen that %s opens", (link, route) => {
  expect(routeRetourOidcApp(link, "https://tembra.example")).toBe(route);
});

test("without a valid address of its own the build can't ask for a return", () => {
  expect(adresseRetourOidcApp("https://tembra.example", "jeton")).toBe("https://tembra.example/app/retour/jeton");
  expect(() => redirectionOidc("connexion")).toThrow(expect.objectContaining({ name: "RetourOidcIndisponible" }));
});

test("Android hands the links of both returns to the app", () => {
  const origin = "https://Tembra.example:8443/";
  process.env.TEMBRA_RETURN_ORIGIN = origin;
  const { default: app } = jest.requireActual<typeof import("../../../app.config")>("../../../app.config");
  expect(app.android?.intentFilters).toEqual([
    expect.objectContaining({ action: "VIEW", autoVerify: true, category: ["BROWSABLE", "DEFAULT"] }),
  ]);
  const links = [app.android?.intentFilters?.[0]?.data ?? []].flat();
  expect(links.map(({ scheme, host, port, path }) => `${scheme}://${host}:${port}${path}`)).toEqual([
    adresseRetourOidcApp(origin, "connexion"),
    adresseRetourOidcApp(origin, "jeton"),
  ]);
});
