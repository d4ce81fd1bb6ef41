import { cleProvince, formeJuridiqueDeMv, lienGererPartage, villeDeProvince } from "./mirovia";

test.each([
  ["Ville-Province de Kinshasa", "Kinshasa"],
  ["PROVINCE DU SUD-KIVU", "Bukavu"],
  ["Province de la Tshopo", "Kisangani"],
  ["Bas-Congo", "Matadi"],
  ["Kasaï Occidental", "Kananga"],
  ["Province de l’Équateur", undefined],
  ["Province", undefined],
  [" ", undefined],
])("%s has its chief town in %s", (province, town) => expect(villeDeProvince(province)).toBe(town));

test("legal forms and pages of Mirovia", () => {
  expect([" SARL ", "Sarlu", "Coopérative", 3].map(formeJuridiqueDeMv)).toEqual([
    "SARL",
    "SARLU",
    undefined,
    undefined,
  ]);
  expect(cleProvince("Province de l’Équateur")).toBe("equateur");
  expect(lienGererPartage("https://mirovia.example/x?y", "a b")).toBe("https://mirovia.example/app/applications/a%20b");
  expect([lienGererPartage("mirovia", "a"), lienGererPartage("https://mirovia.example", "")]).toEqual([null, null]);
});
