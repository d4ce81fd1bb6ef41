import {
  attenteAvantEssai,
  brouillonDemarrerSchema,
  brouillonVide,
  copiePourDecision,
  type DraftContent,
  type DraftView,
  decisionBrouillon,
  depuisBrouillonMobile,
  depuisBrouillonWeb,
  issueEcriture,
  jsonCanonique,
  lireVueBrouillon,
  type StartDraft,
  versBrouillonMobile,
  versBrouillonWeb,
} from "./draft";

const NOW = Date.parse("2026-03-31T08:00:00Z");
const DAY = 86_400_000;
const ID = "5face000-0000-4000-8000-000000000001";
const OTHER = "5face000-0000-4000-8000-000000000002";
const blank: StartDraft = {
  solution: null,
  picked: [],
  name: "",
  sector: "",
  size: "",
  cityChoice: "",
  otherCity: "",
  subdomain: "",
  subdomainEdited: false,
  locale: "fr",
  currency: "USD",
  step: 0,
  legal: null,
  repriseMv: null,
  legalLe: null,
};
const content = (form: Partial<StartDraft>) => depuisBrouillonMobile({ ...blank, ...form }, NOW);
const view = (contenu: DraftContent, revision = 1, generation = ID): DraftView => ({
  generation,
  revision,
  modifieLe: "2026-03-30T08:00:00Z",
  appareil: "web",
  contenu,
});

test("the form survives the way to the platform and back, on the phone and on the website", () => {
  const form: StartDraft = {
    ...blank,
    solution: "hotel",
    picked: ["crm"],
    name: "Kalala",
    step: 2,
    legal: { espace: ID, champs: { rccm: "CD/1" } },
    legalLe: "2026-03-30T08:00:00Z",
  };
  const { repriseMv: _, ...kept } = form;
  expect(versBrouillonMobile(content(form), NOW)).toEqual(kept);
  const web = versBrouillonWeb(content(form), NOW);
  expect([web.step, depuisBrouillonWeb(web, NOW)]).toEqual(["address", content(form)]);
});

test("what the form can't hold is left out, never refused", () => {
  const odd = content({ step: 7, picked: ["stock", "stock", "x" as never], sector: "x", name: "a".repeat(130) });
  expect(odd).toMatchObject({ etape: "activite", apps: ["stock"], entreprise: { sector: "", name: "a".repeat(120) } });
  expect(brouillonDemarrerSchema.safeParse(odd).success).toBe(true);
});

test("company data count for thirty days", () => {
  const taken = (age: number) =>
    content({ legal: { espace: ID, champs: { rccm: "1" } }, legalLe: new Date(NOW - age).toISOString() }).reprise;
  expect([taken(30 * DAY) !== null, taken(30 * DAY + 1)]).toEqual([true, null]);
  const read = lireVueBrouillon(
    view(content({ legal: { espace: ID, champs: { rccm: "1" } }, legalLe: "2026-03-30T08:00:00Z" })),
    NOW + 31 * DAY,
  );
  expect(read).toMatchObject({ ok: true, vue: { contenu: { reprise: null } } });
  expect(lireVueBrouillon({ generation: 1 })).toEqual({ ok: false });
});

test("an empty draft holds nothing of the person's own", () => {
  expect(brouillonVide(content({ locale: "en", currency: "CDF", step: 2, subdomain: "abc" }))).toBe(true);
  expect(brouillonVide(content({ cityChoice: "__other" }))).toBe(false);
  const linked = content({ solution: "hotel" });
  expect([true, false].map((isFromLink) => brouillonVide(copiePourDecision(linked, isFromLink)))).toEqual([
    true,
    false,
  ]);
});

describe("which copy counts", () => {
  const mine = content({ name: "Ici" });
  const theirs = content({ name: "Ailleurs" });
  const local = { contenu: mine, generation: null, revisionBase: null, aPousser: true, modifieLe: null };
  const tied = { ...local, generation: ID, revisionBase: 1 };
  test.each([
    ["nothing there", local, null, "libre"],
    ["gone there", tied, null, "absent"],
    ["another step only", local, view({ ...mine, etape: "recap" }), "aligne"],
    ["changed here only", tied, view(theirs), "aligne"],
    ["read before this copy's last write", { ...tied, revisionBase: 6 }, view(theirs, 5), "aligne"],
    ["empty there", local, view(content({})), "aligne"],
    ["empty here", { ...local, contenu: content({}) }, view(theirs), "reprendre"],
    ["changed there only", { ...tied, aPousser: false }, view(theirs, 2), "reprendre"],
    ["changed in both", tied, view(theirs, 2), "choisir"],
    ["never met", local, view(theirs, 1, OTHER), "choisir"],
  ] as const)("%s", (_, here, there, type) => expect(decisionBrouillon(here, there).type).toBe(type));

  test("the later one is offered first", () => {
    const at = (modifieLe: string | null) => decisionBrouillon({ ...tied, modifieLe }, view(theirs, 2));
    expect([at("2026-03-31T08:00:00Z"), at(null)]).toMatchObject([
      { preselection: "local" },
      { preselection: "serveur" },
    ]);
  });
});

test("what an answer to a write means", () => {
  const written = { generation: ID, revision: 2, modifieLe: "x" };
  const outcomes = [
    issueEcriture(200, written),
    issueEcriture(200, { generation: ID }),
    issueEcriture(409, { code: "brouillon_perime" }),
    issueEcriture(410, { code: "brouillon_absent" }),
    issueEcriture(0),
    issueEcriture(503),
    issueEcriture(422, { code: "validation_failed" }),
  ];
  expect(outcomes.map(({ type }) => type)).toEqual([
    "ecrit",
    "refuse",
    "perime",
    "absent",
    "passager",
    "passager",
    "refuse",
  ]);
  expect([0, 1, 7, 8, 99].map((failures) => attenteAvantEssai(failures) / 1000)).toEqual([2, 4, 256, 300, 300]);
});

test("equal values have equal texts", () => {
  expect(jsonCanonique({ b: [1, undefined], a: "é", c: undefined })).toBe('{"a":"é","b":[1,null]}');
});
