// A new space: the unfinished form that the account keeps, company data read at Mirovia, and the request itself.
import { randomUUID } from "node:crypto";
import { decodeJwt } from "jose";
import { resolveComposition } from "../src/contract/catalogue";
import {
  type DraftView,
  ecritureBrouillonSchema,
  effacementBrouillonSchema,
  jsonCanonique,
  versionCourante,
} from "../src/contract/draft";
import type { CompanyField } from "../src/contract/legal";
import { formeJuridiqueDeMv, lienGererPartage, villeDeProvince } from "../src/contract/mirovia";
import { spaceRequestSchema } from "../src/contract/spaceRequest";
import type { MvFoundCompany, MvFoundData, MvFoundValue, MvReadState } from "../src/contract/takeover";
import { now } from "./clock";
import type { Domain } from "./domain";
import { MIROVIA, owned, owner, register } from "./owners";
import { type Person, people, platform } from "./people";
import { refuse } from "./refusals";
import { del, get, post, put, type Route } from "./routes";
import { type Row, table } from "./store";
import { addSpace, NO_CARD } from "./world";

const drafts = table<Row & DraftView & { ecritureId: string; accountId: string }>("draft");
const draftOf = ({ id }: Person) => drafts(platform).where(({ accountId }) => accountId === id)[0];
function viewOf(person: Person): DraftView | null {
  const kept = draftOf(person);
  if (!kept) return null;
  const { generation, revision, modifieLe, appareil, contenu } = kept;
  return { generation, revision, modifieLe, appareil, contenu };
}
const stale = (person: Person) => refuse("brouillon_perime", { brouillon: viewOf(person) });

/** What Mirovia knows of the owner's companies, in its own words. */
const AT_MIROVIA = [
  {
    espace: "c0de0000-0000-4000-8000-000000000001",
    titre: "Établissements Mukendi",
    forme: "sarl",
    province: "Province du Nord-Kivu",
    rccm: "CD/GOM/RCCM/19-B-00412",
    nif: "A1904127K",
  },
  { espace: "c0de0000-0000-4000-8000-000000000002", titre: "Mukendi Transport", forme: null, province: null },
];

function companyOf({ espace, titre, forme, province, rccm, nif }: (typeof AT_MIROVIA)[number]): MvFoundCompany {
  const value = (champ: CompanyField, valeur: string | undefined, more: Partial<MvFoundValue> = {}) =>
    valeur ? [{ champ, valeur, verifie: true, sourceNom: "Registre du commerce", majLe: "2026-03-02", ...more }] : [];
  const valeurs = [
    ...value("legalName", titre),
    ...value("legalForm", formeJuridiqueDeMv(forme)),
    ...value("rccm", rccm),
    ...value("nif", nif, { verifie: false }),
    ...value("city", villeDeProvince(province), { verifie: false, deduiteDe: "province" }),
  ];
  return {
    espace,
    titre,
    categorie: forme ? "servie" : "non_partagee",
    valeurs: forme ? valeurs : [],
    nonPartages: ["idNat"],
  };
}

const unreadable = (token: string, person: Person): Extract<MvReadState, { statut: "indisponible" }> | null => {
  if (!token) return { statut: "indisponible", motif: "jeton_lecture_refuse" };
  return decodeJwt(token).sub === person.id ? null : { statut: "indisponible", motif: "compte_different" };
};

const PREPARED_IN = 90_000; // milliseconds

export const startRoutes = (domains: Domain[]): Route[] => [
  get("/me/brouillon-demarrer", null, (_, { person }) => ({ brouillon: viewOf(owner(person)) })),
  put(
    "/me/brouillon-demarrer",
    ecritureBrouillonSchema,
    ({ ecritureId, generation, revisionBase, contenu }, { person }) => {
      const kept = draftOf(owner(person));
      const content = versionCourante(contenu);
      const isAgain = kept?.ecritureId === ecritureId;
      if (isAgain && jsonCanonique(kept.contenu) !== jsonCanonique(content)) refuse("ecriture_differente");
      if (!isAgain) {
        if (generation && !kept) refuse("brouillon_absent", undefined, 410);
        if (kept && (kept.generation !== generation || kept.revision !== revisionBase)) stale(person);
        const next = {
          accountId: person.id,
          ecritureId,
          generation: generation ?? randomUUID(),
          revision: (revisionBase ?? 0) + 1,
          modifieLe: now().toISOString(),
          appareil: "mobile" as const,
          contenu: content,
        };
        if (kept) drafts(platform).change(kept, next);
        else drafts(platform).add(next);
      }
      const { generation: life, revision, modifieLe } = draftOf(person)!;
      return { generation: life, revision, modifieLe };
    },
    { isKeyless: true },
  ),
  del(
    "/me/brouillon-demarrer",
    effacementBrouillonSchema,
    ({ generation, revision }, { person }) => {
      const kept = draftOf(person);
      if (kept && (kept.generation !== generation || kept.revision !== revision)) stale(person);
      if (kept) drafts(platform).remove(kept);
    },
    { isKeyless: true },
  ),

  get(
    "/raccordement/etat",
    null,
    (_, { person, readToken }): MvReadState => unreadable(readToken, person) ?? { statut: "autorise" },
  ),
  get(
    "/raccordement/donnees",
    null,
    (_, { person, readToken }): MvFoundData =>
      unreadable(readToken, person) ?? {
        statut: "trouvees",
        espaces: AT_MIROVIA.map(companyOf),
        lienPartagerAussi: null,
        aRenouveler: 0,
        lienRenouveler: null,
        lienGerer: lienGererPartage(MIROVIA, "tembra"),
      },
  ),

  post("/spaces", spaceRequestSchema, (body, { person, readToken }) => {
    const { subdomain, company, solution, apps, currency, mvCard, legal } = body;
    if (people.spaces.has(subdomain))
      refuse("subdomain_taken", [{ path: "subdomain", message: "subdomain_taken" }], 409);
    const holder = owner(person);
    const card = { card: NO_CARD };
    register(card, mvCard, readToken); // a card that doesn't hold refuses the whole request
    const { apps: all } = resolveComposition({ solution, apps });
    const given = { subdomain, companyName: company.name, solution, apps: all, currency, card: card.card };
    const space = addSpace(given, domains, PREPARED_IN);
    if (legal?.espace) space.legal = { mvCompanyId: legal.espace, confirmedAt: now().toISOString() };
    people.accounts.set(holder.id, { ...holder, spaces: [...holder.spaces, subdomain] });
    const draft = draftOf(holder);
    if (draft) drafts(platform).remove(draft);
    return owned(space);
  }),
];
