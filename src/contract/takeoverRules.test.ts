import type { MvFoundValue } from "./takeover";
import {
  appliquerReprise,
  champsConfirmes,
  cochesDeLaListe,
  corpsLegal,
  nombreCoches,
  oublierReprise,
  provenanceDeLaListe,
  villeReprise,
} from "./takeoverRules";

const value = (champ: MvFoundValue["champ"], valeur: string, more: Partial<MvFoundValue> = {}): MvFoundValue => ({
  champ,
  valeur,
  verifie: true,
  sourceNom: "Registre",
  ...more,
});
const company = { espace: "e", valeurs: [value("legalName", "Kalala SARL"), value("legalForm", "SARL")] };
const ALL = { legalName: true, legalForm: true };
const form = { legal: null, name: "", cityChoice: "", otherCity: "", step: 1 };

test("what is ticked and corrected is taken, if it keeps to the rules", () => {
  const taken = (edits: object, ticked = ALL) => {
    const result = champsConfirmes(company, edits, ticked);
    return result.ok ? result.reprise.champs : result.erreur;
  };
  expect(taken({ legalForm: " SA " })).toEqual({ legalName: "Kalala SARL", legalForm: "SA" });
  expect(taken({ legalName: "K" })).toBe("format");
  expect(taken({ legalForm: "x".repeat(61) })).toBe("format");
  expect(taken({ legalName: " " }, { legalName: true, legalForm: false })).toBe("none");
  expect(nombreCoches(company, cochesDeLaListe(company, { legalForm: true }), { legalName: " " })).toBe(0);
});

test("the form takes name and city, and gives them back unless they were changed", () => {
  const champs = { legalName: "a".repeat(100), city: "kinshasa" };
  const filled = appliquerReprise(form, { espace: "e", champs });
  expect(filled).toMatchObject({ name: "a".repeat(80), cityChoice: "Kinshasa", otherCity: "", step: 1 });
  expect(oublierReprise(filled)).toEqual(form);
  expect(oublierReprise({ ...filled, name: "Kalala" })).toMatchObject({ name: "Kalala", cityChoice: "", legal: null });
  expect(villeReprise("Mbandaka")).toEqual({ cityChoice: "__other", otherCity: "Mbandaka" });
});

test("the source is that of the value that changed last", () => {
  const dated = (majLe: string, sourceNom: string) => value("rccm", "1", { majLe, sourceNom });
  const [january, march] = [dated("2026-01-01", "A"), dated("2026-03-01", "B")];
  expect(provenanceDeLaListe([january, march, dated("soon", "C")])).toEqual({
    sourceNom: "B",
    majLe: "2026-03-01",
    portee: null,
  });
  const derived = value("city", "Goma", { deduiteDe: "province", majLe: "2026-03-01" });
  expect(provenanceDeLaListe([derived])).toEqual({ sourceNom: "Registre", majLe: null, portee: null });
});

test("a request carries only what there is", () => {
  expect(corpsLegal({ espace: "", champs: { legalName: " Kalala ", nif: " " } })).toEqual({ legalName: "Kalala" });
  expect(corpsLegal({ espace: "e", champs: { nif: " " } })).toBeUndefined();
});
