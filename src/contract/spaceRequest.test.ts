import { companySchema, provenanceLegale, subdomainSchema, suggestSubdomain } from "./spaceRequest";

test.each([
  ["Boulangerie du Fleuve SARL", "boulangerie-du-fleuve"],
  ["Ets Étoile & Co", "etoile-co"],
  ["Hôtel Ève 2000", "hotel-eve-2000"],
  ["Maison Générale des Commerces Unis", "maison-generale-des-commerces"],
  ["Garage_Auto SA", "garage-auto"],
  ["SARLU", ""],
])("%s is offered the address %s", (company, subdomain) => expect(suggestSubdomain(company)).toBe(subdomain));

test.each([
  ["Mon-Espace ", "mon-espace"],
  ["ab", "subdomain_too_short"],
  ["a".repeat(31), "subdomain_too_long"],
  ["-abc", "subdomain_format"],
  ["abc-", "subdomain_format"],
  ["ab--cd", "subdomain_format"],
  ["Admin", "subdomain_reserved"],
])("the address %s: %s", (typed, result) => {
  const { data, error } = subdomainSchema.safeParse(typed);
  expect(data ?? error?.issues[0]?.message).toBe(result);
});

test("a company names its field for each fault", () => {
  const { error } = companySchema.safeParse({ name: "A", sector: "", size: "", city: "a".repeat(61) });
  const codes = error?.issues.map(({ path, message }) => `${String(path[0])}: ${message}`);
  expect(codes).toEqual([
    "name: company_name_required",
    "sector: sector_required",
    "size: size_required",
    "city: city_required",
  ]);
});

test("where company data came from", () => {
  const taken = { mvCompanyId: "a", confirmedAt: "2026-01-31T08:00:00Z" };
  const found = [null, { mvCompanyId: "a" }, taken, { ...taken, modified: true }].map(provenanceLegale);
  expect(found).toEqual(["aucune", "declaree", "mv_confirmee", "mv_corrigee"]);
});
