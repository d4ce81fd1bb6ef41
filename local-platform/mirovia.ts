// Mirovia, as far as a new space needs it: what it knows of an owner's companies, and what of it the platform may read.
import { decodeJwt } from "jose";
import type { CompanyField } from "../src/contract/legal";
import { formeJuridiqueDeMv, lienGererPartage, villeDeProvince } from "../src/contract/mirovia";
import type { PlatformCatalog } from "../src/contract/spaces";
import type { MvFoundCompany, MvFoundData, MvFoundValue, MvReadState } from "../src/contract/takeover";
import { type Person, platform } from "./people";
import { get, type Route } from "./routes";
import { type Row, table } from "./store";

export const MIROVIA = "https://mirovia.example"; // nobody answers there

/** What is open to the app, as the catalogue says: which way company data are taken over, how a card is checked. */
type Flags = Omit<NonNullable<PlatformCatalog["mirovia"]>, "lienCarte">;
const flagged = table<Row & { flags: Flags }>("mirovia-flags");
const OPEN: Flags = {
  carteSansNumero: true,
  lectureMobileNative: true,
  lectureMobile: false,
  raccordement: true,
  verificationCarteApp: true,
};
export const flagsNow = (): Flags => flagged(platform).all().at(-1)?.flags ?? OPEN;

/** What an owner has allowed. `raison`: why nothing may be read; null: it may. */
type Consent = Row & { accountId: string; raison: string | null; partage: boolean; renouvellement: boolean };
const consents = table<Consent>("mirovia-consent");
export const consentOf = (accountId: string): Consent =>
  consents(platform).where((one) => one.accountId === accountId)[0] ??
  consents(platform).add({ accountId, raison: "jamais_accorde", partage: false, renouvellement: false });

/** What an owner is asked for: to let it read, to let it read more, to let it read a company under new terms. */
const ASKED = { lecture: { raison: null }, partage: { partage: true }, renouvellement: { renouvellement: true } };
export type Asked = keyof typeof ASKED;
export const allow = (accountId: string, asked: Asked): void =>
  void consents(platform).change(consentOf(accountId), ASKED[asked]);

/** `controls.do("mirovia", { lectureMobileNative: false, lectureMobile: true })`, or `("consent", { account, raison })`. */
export const miroviaActs = {
  mirovia: ({ what: _, ...flags }: Partial<Flags> & { what: string }) =>
    flagged(platform).add({ flags: { ...flagsNow(), ...flags } }),
  consent: ({ account, raison }: { account: string; raison: string | null }) =>
    consents(platform).change(consentOf(account), { raison }),
};

const idOf = (place: number) => `c0de0000-0000-4000-8000-00000000000${place}`;
/** In Mirovia's own words. */
const COMPANIES = [
  {
    espace: idOf(1),
    titre: "Établissements Mukendi",
    forme: "sarl",
    province: "Province du Nord-Kivu",
    rccm: "CD/GOM/RCCM/19-B-00412",
    nif: "A1904127K",
    idNat: "19-H5300-N41207L",
  },
  { espace: idOf(2), titre: "Mukendi Transport" }, // nothing of it is shared
  { espace: idOf(3), titre: "Ferme Mukendi", forme: "etablissement", province: "Sud-Kivu", hasNewTerms: true },
];

function companyOf(company: (typeof COMPANIES)[number], { partage }: Consent): MvFoundCompany {
  const { espace, titre, forme, province, rccm, nif, idNat } = company;
  const value = (champ: CompanyField, valeur: string | undefined, more: Partial<MvFoundValue> = {}) =>
    valeur ? [{ champ, valeur, verifie: true, sourceNom: "Registre du commerce", majLe: "2026-03-02", ...more }] : [];
  const valeurs = [
    ...value("legalName", titre),
    ...value("legalForm", formeJuridiqueDeMv(forme)),
    ...value("rccm", rccm),
    ...value("nif", nif, { verifie: false }),
    ...value("idNat", partage ? idNat : undefined),
    ...value("city", villeDeProvince(province), { verifie: false, deduiteDe: "province" }),
  ];
  return {
    espace,
    titre,
    categorie: forme ? "servie" : "non_partagee",
    valeurs: forme ? valeurs : [],
    nonPartages: partage ? [] : ["idNat"],
  };
}
export function companiesOf(accountId: string): MvFoundCompany[] {
  const consent = consentOf(accountId);
  return COMPANIES.filter(({ hasNewTerms }) => !hasNewTerms || consent.renouvellement).map((one) =>
    companyOf(one, consent),
  );
}

/** The sign-in provider, which issued the token, and Mirovia's pages are at the same address here. */
const pageFor = (token: string, asked: Asked) => {
  const { iss = "", sub } = decodeJwt(token);
  return `${new URL(iss).origin}/mirovia/accord/${sub}/${asked}`;
};

/** What stands in the way of a reading. */
function obstacle(token: string, person: Person): Exclude<MvReadState, { statut: "autorise" }> | null {
  if (!token) return { statut: "indisponible", motif: "jeton_lecture_refuse" };
  if (decodeJwt(token).sub !== person.id) return { statut: "indisponible", motif: "compte_different" };
  const { raison } = consentOf(person.id);
  return raison ? { statut: "a_autoriser", raison, lienAutorisation: pageFor(token, "lecture") } : null;
}

export const miroviaRoutes: Route[] = [
  get(
    "/raccordement/etat",
    null,
    (_, { person, readToken }): MvReadState => obstacle(readToken, person) ?? { statut: "autorise" },
  ),
  get("/raccordement/donnees", null, (_, { person, readToken }): MvFoundData => {
    const stopped = obstacle(readToken, person);
    if (stopped) return stopped;
    const espaces = companiesOf(person.id);
    const aRenouveler = COMPANIES.length - espaces.length;
    return {
      statut: "trouvees",
      espaces,
      lienPartagerAussi: consentOf(person.id).partage ? null : pageFor(readToken, "partage"),
      aRenouveler,
      lienRenouveler: aRenouveler ? pageFor(readToken, "renouvellement") : null,
      lienGerer: lienGererPartage(MIROVIA, "tembra"),
    };
  }),
];
