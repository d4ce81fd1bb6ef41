import {
  type DemandeConnexion,
  lireDemandeConnexion,
  type ParametresRetour,
  parametresRetourConnexion,
  verifierRetourConnexion,
} from "./signInReturn";

const NOW = Date.parse("2026-03-02T12:00:00Z");
const MINUTE = 60_000;
const aRequest = (fields: object = {}) =>
  ({ v: 1, state: "s1", codeVerifier: "v", redirectUri: "https://a/b", creeA: NOW, ...fields }) as DemandeConnexion;

test.each([
  ["https://a/b?code=1&state=2#code=9", ["1", "2", null]],
  ["https://a/b#code=1&state=2&error=", ["1", "2", null]],
  ["tembra://auth?code=&state=2#code=9", ["9", "2", null]],
  ["?code=a%20b+c&code=second&state=x=y", ["a b c", "x=y", null]],
  ["error=denied&state=%E0%A4%A&code", [null, null, "denied"]],
  [{ code: ["1", "2"], state: "", error: undefined }, ["1", null, null]],
])("the answer in %j", (retour, [code, state, error]) => {
  expect(parametresRetourConnexion(retour as string)).toEqual({ code, state, error });
});

test.each([
  ["a good answer", {}, {}, "echanger"],
  ["no request", null, {}, "aucune_demande"],
  ["another request's answer", {}, { state: "s0" }, "state"],
  ["a request of half an hour", { creeA: NOW - 30 * MINUTE }, {}, "expiree"],
  ["a request of nearly half an hour", { creeA: NOW - 30 * MINUTE + 1 }, {}, "echanger"],
  ["a clock that went back a minute", { creeA: NOW + MINUTE }, {}, "echanger"],
  ["a clock that went back more", { creeA: NOW + MINUTE + 1 }, {}, "expiree"],
  ["neither code nor error", {}, { code: null }, "sans_code"],
  ["an error, however old the request", { creeA: 0 }, { error: "access_denied" }, "access_denied"],
  ["an error that is no code", {}, { error: "<b>No</b>" }, "erreur"],
  ["another request's error", {}, { state: "s0", error: "access_denied" }, "state"],
  ["an error without a request", null, { error: "access_denied" }, "state"],
])("%s", (_, request, answer: Partial<ParametresRetour>, expected) => {
  const parameters = { code: "c1", state: "s1", error: null, ...answer };
  const verdict = verifierRetourConnexion(request && aRequest(request), parameters, NOW);
  expect(verdict.k === "invalide" ? verdict.raison : verdict.k === "refuse" ? verdict.erreur : verdict.k).toBe(
    expected,
  );
});

test.each([{ v: 2 }, { state: "" }, { codeVerifier: "x".repeat(513) }, { creeA: "now" }])(
  "a stored request with %j counts as none",
  (fields) => {
    expect(lireDemandeConnexion(JSON.stringify(aRequest()))).toEqual(aRequest());
    expect(lireDemandeConnexion(JSON.stringify(aRequest(fields)))).toBeNull();
  },
);
