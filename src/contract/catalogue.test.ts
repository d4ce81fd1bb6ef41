import {
  cdfOf,
  quote,
  resolveComposition,
  resolveSelection,
  SOLUTIONS,
  unavailableApps,
  uninstallBlockers,
} from "./catalogue";

test("what each solution costs, and the app that comes free with it", () => {
  const prices = SOLUTIONS.map(({ slug }) => {
    const { monthlyUsd, lines } = quote({ solution: slug });
    return `${slug} ${monthlyUsd} ${lines.filter(({ free }) => free).map((line) => line.slug)}`;
  });
  expect(prices).toEqual([
    "restaurant 37 employes",
    "hotel 40 employes",
    "commerce 27 achats",
    "grossiste 39 facturation",
    "pharmacie 34 achats",
    "clinique 33 employes",
    "ecole 33 employes",
    "btp 42 employes",
    "transport 22 depenses",
    "agriculture 39 depenses",
    "atelier 47 facturation",
    "services 20 facturation",
  ]);
});

test("a quote counts users and months, and takes nothing for people without apps", () => {
  const yearly = quote({ solution: "services", apps: ["achats"] }, { users: 7, billing: "yearly" });
  expect(yearly).toMatchObject({ extraUsers: 2, usersUsd: 6, monthlyUsd: 41, billedUsd: 410 });
  expect(quote({}, { users: 12 })).toMatchObject({ lines: [], extraUsers: 7, usersUsd: 21, monthlyUsd: 0 });
  expect([0, -3, 5.4, 6.5].map((users) => quote({}, { users }).users)).toEqual([1, 1, 5, 7]);
  expect(quote({ solution: "nothing", apps: ["boutique", "unknown"] })).toMatchObject({
    solutionLine: null,
    monthlyUsd: 26,
  });
});

test("apps bring what they need", () => {
  expect(resolveSelection(["boutique"])).toEqual({
    apps: ["facturation", "ventes", "site-web", "boutique"],
    added: ["facturation", "ventes", "site-web"],
  });
  const both = resolveComposition({ solution: "commerce", apps: ["stock", "fabrication"] });
  expect(both).toMatchObject({
    picked: ["stock", "fabrication"],
    included: ["point-de-vente", "stock", "achats"],
    added: [],
  });
});

test("what can't be removed or chosen", () => {
  const restaurant = { solution: "restaurant", apps: ["point-de-vente", "stock", "achats", "employes"] };
  expect(uninstallBlockers(restaurant, "stock")).toEqual({
    solution: "restaurant",
    apps: ["point-de-vente", "achats"],
  });
  const shop = { apps: ["facturation", "ventes", "site-web", "boutique"] };
  expect(uninstallBlockers(shop, "site-web")).toEqual({ solution: null, apps: ["boutique"] });
  const without = (app: string) => [...unavailableApps({ disabledApps: [app], disabledSolutions: [] })];
  expect(without("stock")).toEqual(["point-de-vente", "stock", "achats", "fabrication"]);
  expect(without("facturation")).toEqual(["facturation", "comptabilite", "ventes", "boutique"]);
});

test("francs are told to the nearest hundred", () => {
  expect([1, 0, 41].map((usd) => cdfOf(usd))).toEqual([2900, 0, 116_900]);
  expect(cdfOf(37, 3000)).toBe(111_000);
});
