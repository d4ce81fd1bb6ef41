import {
  carteMvPresente,
  carteMvRequestSchema,
  deciderCarteMv,
  formaterSaisieCarteMv,
  masquerCarteMv,
  minutesAvantReessai,
  modeCarteMv,
  normaliserCarteMv,
  numeroCarteMvAffichable,
} from "./card";

test.each([
  [" mv 12345-abcde ", "MV-12345-ABCDE"],
  ["MV-1234-ABCDE", null],
  ["MV-123456-ABCDE", null],
  ["MW-12345-ABCDE", null],
  ["MV-1234é-ABCDE", null],
])("the card number %s", (typed, number) => {
  expect(normaliserCarteMv(typed)).toBe(number);
  expect(carteMvRequestSchema.safeParse({ mvCard: typed }).success).toBe(number !== null);
});

test("a number is grouped as it is typed, and masked once stored", () => {
  const typed = ["", "m", "mv1", "mv12345", "mv123456", "mv-12345 abcde 99"];
  expect(typed.map(formaterSaisieCarteMv)).toEqual(["", "M", "MV-1", "MV-12345", "MV-12345-6", "MV-12345-ABCDE"]);
  expect(masquerCarteMv("mv12345abcde")).toBe("MV-•••••-ABCDE");
});

test("the account's card is on file, but has no number to show", () => {
  const ofAccount = { mvCardPresent: false, mvCardMasked: "MV-•••••-•••••" };
  expect([carteMvPresente(ofAccount), numeroCarteMvAffichable(ofAccount)]).toEqual([true, null]);
  expect(carteMvPresente({ mvCardPresent: false, mvCardMasked: "" })).toBe(false);
  expect(modeCarteMv({ carteSansNumero: true, numeroDemande: false })).toBe("compte");
  expect(modeCarteMv({ carteSansNumero: true, numeroDemande: true })).toBe("numero");
});

test("how long to wait before the next check", () => {
  const waits = [61, 30, 7200, 0, -5, "90", undefined];
  expect(waits.map((reessayerDans) => minutesAvantReessai([{ reessayerDans }]))).toEqual([2, 1, 60, 0, 0, 0, 0]);
  expect(minutesAvantReessai({ reessayerDans: 61 })).toBe(0);
});

test("the card opens the access, else the company's subscription does", () => {
  const check = {
    carte: { active: true, numero_correspond: false, niveau: "verifiee" },
    abonnement: { plateforme_ouverte: true },
  };
  expect(deciderCarteMv(check, true)).toEqual({ acceptee: true, niveau: null, par: "abonnement" });
  expect(deciderCarteMv(check, false)).toEqual({ acceptee: true, niveau: "verifiee", par: "carte" });
  expect(deciderCarteMv({ carte: {}, abonnement: {} }, false).acceptee).toBe(false);
});
