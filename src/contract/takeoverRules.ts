// What becomes of company data read at Mirovia: which values are taken, and how they fill the form of a new space.
import { CHAMPS_ENTREPRISE, type CompanyField, type CompanyLegal, entrepriseConfirmeeSchema } from "./legal";
import { CITIES } from "./spaceRequest";
import type { MvFoundCompany, MvFoundValue, TakeoverConfirmation } from "./takeover";

/** In the order in which people read them. */
export const ORDRE_CHAMPS_REPRISE = ["legalName", "legalForm", "rccm", "idNat", "nif", "city"] as const;
/** The choice of a city outside the list. */
export const AUTRE_VILLE = "__other";
const NAME_MAX = 80; // letters, of the form's company name

export type Fields = Partial<Record<CompanyField, string>>;
export type CompanyTakeover = { espace: string; champs: Fields }; // espace: the company at Mirovia; "" where unknown
export type TakeoverSummary = {
  reprise: CompanyTakeover;
  provenance: TakeoverConfirmation["provenance"] | null;
  confirmeeLe: string | null;
};
type Flags = Partial<Record<CompanyField, boolean>>;

export function villeReprise(city: string): { cityChoice: string; otherCity: string } {
  const listed = CITIES.find((one) => one.toLowerCase() === city.toLowerCase());
  return listed ? { cityChoice: listed, otherCity: "" } : { cityChoice: AUTRE_VILLE, otherCity: city };
}

/** All are ticked at first. */
export const cochesDeLaListe = ({ valeurs }: Pick<MvFoundCompany, "valeurs">, unticked: Flags): Flags =>
  Object.fromEntries(valeurs.map(({ champ }) => [champ, !unticked[champ]]));

type Company = Pick<MvFoundCompany, "valeurs" | "espace">;
/** What the person takes: ticked, as they corrected it, and not blank. */
const kept = ({ valeurs }: Pick<Company, "valeurs">, edits: Fields, ticked: Flags): [CompanyField, string][] =>
  valeurs
    .filter(({ champ }) => ticked[champ])
    .map(({ champ, valeur }): [CompanyField, string] => [champ, (edits[champ] ?? valeur).trim()])
    .filter(([, text]) => text);

export const nombreCoches = (company: Pick<Company, "valeurs">, ticked: Flags, edits: Fields = {}): number =>
  kept(company, edits, ticked).length;

type Confirmed = { ok: true; reprise: CompanyTakeover } | { ok: false; erreur: "none" | "format" };
export function champsConfirmes(company: Company, edits: Fields, ticked: Flags): Confirmed {
  const champs: Fields = Object.fromEntries(kept(company, edits, ticked));
  if (!Object.keys(champs).length) return { ok: false, erreur: "none" };
  if (!entrepriseConfirmeeSchema.safeParse(champs).success) return { ok: false, erreur: "format" };
  return { ok: true, reprise: { espace: company.espace, champs } };
}

export type ValueSource = { sourceNom: string; majLe: string | null; portee: "section" | null };
/** Where the values came from: of those that weren't derived, the one that changed last. */
export function provenanceDeLaListe(values: MvFoundValue[]): ValueSource | null {
  const primary = values.filter(({ deduiteDe }) => !deduiteDe);
  const latest = primary
    .filter(({ majLe }) => majLe && Number.isFinite(Date.parse(majLe)))
    .reduce<MvFoundValue | undefined>(
      (last, one) => (last && Date.parse(last.majLe!) >= Date.parse(one.majLe!) ? last : one),
      undefined,
    );
  const source = latest ?? primary[0] ?? values[0];
  if (!source) return null;
  const { sourceNom, majLe, majLePortee } = source;
  return { sourceNom, majLe: (latest && majLe) ?? null, portee: (latest && majLePortee) ?? null };
}

export const lignesReprises = ({ champs }: CompanyTakeover): { champ: CompanyField; valeur: string }[] =>
  ORDRE_CHAMPS_REPRISE.map((champ) => ({ champ, valeur: champs[champ]?.trim() ?? "" })).filter(({ valeur }) => valeur);

type CompanyForm = { legal: CompanyTakeover | null; name: string; cityChoice: string; otherCity: string };
/** Name and city go into the form's own fields; the rest travels as it is. */
export function appliquerReprise<Form extends CompanyForm>(form: Form, { espace, champs }: CompanyTakeover): Form {
  return {
    ...form,
    legal: { espace, champs: { ...champs } },
    ...(champs.legalName && { name: champs.legalName.slice(0, NAME_MAX) }),
    ...(champs.city && villeReprise(champs.city)),
  };
}

/** What the person changed since stays. */
export function oublierReprise<Form extends CompanyForm>(form: Form): Form {
  if (!form.legal) return form;
  const { legalName, city } = form.legal.champs;
  const taken = city ? villeReprise(city) : null;
  const isCityTaken = taken?.cityChoice === form.cityChoice && taken.otherCity === form.otherCity;
  return {
    ...form,
    legal: null,
    ...(legalName && form.name === legalName.slice(0, NAME_MAX) && { name: "" }),
    ...(isCityTaken && { cityChoice: "", otherCity: "" }),
  };
}

/** As the request for a space carries it. */
export function corpsLegal(takeover: CompanyTakeover | null): CompanyLegal | undefined {
  const given = CHAMPS_ENTREPRISE.map((field) => [field, takeover?.champs[field]?.trim()]).filter(([, text]) => text);
  if (!takeover || !given.length) return undefined;
  return { ...(takeover.espace && { espace: takeover.espace }), ...Object.fromEntries(given) };
}
