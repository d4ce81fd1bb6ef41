// The unfinished request for a space. The phone, the website and the platform each hold a copy.
import { z } from "zod";
import { APP_SLUGS, type AppSlug, isAppSlug, isSolutionSlug, SOLUTION_SLUGS, type SolutionSlug } from "./catalogue";
import { ERROR_CODES } from "./errors";
import { CHAMPS_ENTREPRISE, entrepriseConfirmeeSchema } from "./legal";
import { COMPANY_SIZES, isSector, SECTORS } from "./spaceRequest";
import type { TakeoverConfirmation } from "./takeover";
import { type CompanyTakeover, corpsLegal } from "./takeoverRules";

export const BROUILLON_DEMARRER_VERSION = 2;
const DAY = 86_400_000;
export const DUREE_BROUILLON_MS = 30 * DAY; // the platform's copy
export const DUREE_REPRISE_MS = 30 * DAY; // company data in it
export const TAILLE_MAX_BROUILLON = 8192;
export const DELAI_ECRITURE_WEB_MS = 1500;
export const DELAI_ECRITURE_MOBILE_MS = 2000;
export const ATTENTE_MIN_MS = 2000;
export const ATTENTE_MAX_MS = 300_000;

// The steps have a name in each copy; they match by their place.
export const ETAPES_BROUILLON = ["activite", "entreprise", "adresse", "recap"] as const;
export const ETAPES_WEB = ["apps", "company", "address", "account"] as const;
export const APPAREILS_BROUILLON = ["web", "mobile"] as const;

/** The form, as the app holds it. */
export type StartDraft = {
  solution: SolutionSlug | null;
  picked: AppSlug[];
  name: string;
  sector: string;
  size: string;
  cityChoice: string;
  otherCity: string;
  subdomain: string;
  subdomainEdited: boolean;
  locale: "fr" | "en";
  currency: "USD" | "CDF";
  step: number;
  legal: CompanyTakeover | null; // taken over from Mirovia
  repriseMv: Pick<TakeoverConfirmation, "confirmationId" | "provenance" | "confirmedAt"> | null; // on the website
  legalLe: string | null; // in the app
  lost?: string[]; // addresses asked for without an answer: their spaces may exist. On this phone only
};
export type WebStartDraft = Omit<StartDraft, "repriseMv" | "step" | "lost"> & { step: (typeof ETAPES_WEB)[number] };

const text = (max: number) => z.string().max(max);
const entreprise = z.strictObject({
  name: text(120),
  sector: z.enum(["", ...SECTORS]),
  size: z.enum(["", ...COMPANY_SIZES]),
  cityChoice: text(80),
  otherCity: text(80),
});
const isWhole = ({ espace, ...fields }: z.output<typeof entrepriseConfirmeeSchema>) =>
  !!espace && CHAMPS_ENTREPRISE.some((field) => fields[field]);
export const repriseBrouillonSchema = z.strictObject({
  legal: entrepriseConfirmeeSchema.refine(isWhole, "reprise_incomplete"),
  confirmeeLe: z.iso.datetime().nullable(),
});
const members = {
  etape: z.enum(ETAPES_BROUILLON),
  solution: z.enum(SOLUTION_SLUGS).nullable(),
  apps: z.array(z.enum(APP_SLUGS)).max(APP_SLUGS.length),
  entreprise,
  adresse: z.strictObject({ subdomain: text(63), modifiee: z.boolean() }),
  locale: z.enum(["fr", "en"]),
  currency: z.enum(["USD", "CDF"]),
};
export const brouillonDemarrerSchema = z.strictObject({
  v: z.literal(BROUILLON_DEMARRER_VERSION),
  ...members,
  reprise: repriseBrouillonSchema.nullable(),
});
export const brouillonDemarrerV1Schema = z.strictObject({ v: z.literal(1), ...members, reprise: z.null() });
export const brouillonDemarrerLuSchema = z.union([brouillonDemarrerSchema, brouillonDemarrerV1Schema]);
export type DraftContent = z.output<typeof brouillonDemarrerSchema>;

export const versionCourante = (read: z.output<typeof brouillonDemarrerLuSchema>): DraftContent =>
  read.v === 1 ? { ...read, v: BROUILLON_DEMARRER_VERSION, reprise: null } : read;

const draftViewSchema = z.object({
  generation: z.guid(), // one life of the platform's copy
  revision: z.int().min(1),
  modifieLe: z.string(),
  appareil: z.enum(APPAREILS_BROUILLON),
  contenu: brouillonDemarrerLuSchema.transform(versionCourante),
});
export type DraftView = z.output<typeof draftViewSchema>;

export const ecritureBrouillonSchema = z
  .strictObject({
    ecritureId: z.guid(), // the same for the same content, however often it is sent
    generation: z.guid().nullable(),
    revisionBase: z.int().min(1).nullable(),
    contenu: brouillonDemarrerLuSchema,
  })
  .refine(({ generation, revisionBase }) => (generation === null) === (revisionBase === null), {
    error: "generation_revision",
    path: ["generation"],
  });
export const effacementBrouillonSchema = z.strictObject({
  generation: z.guid(),
  revision: z.coerce.number().int().min(1),
});

// From the form, and back

const cut = (value: unknown, max: number) => (typeof value === "string" ? value.slice(0, max) : "");
type Form = Omit<StartDraft, "repriseMv" | "step" | "lost">;

function repriseDepuis(
  legal: CompanyTakeover | null,
  confirmeeLe: string | null,
  now: number,
): DraftContent["reprise"] {
  const { data } = repriseBrouillonSchema.safeParse({ legal: corpsLegal(legal), confirmeeLe });
  return data && repriseEnVigueur(data, now) ? data : null;
}

function versContenu(form: Form, place: number, confirmeeLe: string | null, now: number): DraftContent {
  const { solution, picked, name, sector, size, cityChoice, otherCity, subdomain, subdomainEdited } = form;
  const isSize = (COMPANY_SIZES as readonly string[]).includes(size);
  return {
    v: BROUILLON_DEMARRER_VERSION,
    etape: ETAPES_BROUILLON[place] ?? "activite",
    solution: isSolutionSlug(solution) ? solution : null,
    apps: [...new Set(picked.filter(isAppSlug))],
    entreprise: {
      name: cut(name, 120),
      sector: isSector(sector) ? sector : "",
      size: isSize ? (size as (typeof COMPANY_SIZES)[number]) : "",
      cityChoice: cut(cityChoice, 80),
      otherCity: cut(otherCity, 80),
    },
    adresse: { subdomain: cut(subdomain, 63), modifiee: subdomainEdited === true },
    locale: form.locale === "en" ? "en" : "fr",
    currency: form.currency === "CDF" ? "CDF" : "USD",
    reprise: repriseDepuis(form.legal, confirmeeLe, now),
  };
}
export const depuisBrouillonMobile = (form: StartDraft, now = Date.now()): DraftContent =>
  versContenu(form, form.step, form.legalLe ?? form.repriseMv?.confirmedAt ?? null, now);
export const depuisBrouillonWeb = (form: WebStartDraft, now = Date.now()): DraftContent =>
  versContenu(form, ETAPES_WEB.indexOf(form.step), form.legalLe, now);

function versForme({ solution, apps, entreprise: company, adresse, ...content }: DraftContent, now: number): Form {
  const { locale, currency, reprise } = content;
  const { espace = "", ...champs } = (reprise && repriseEnVigueur(reprise, now) && reprise.legal) || {};
  const isTaken = Object.keys(champs).length > 0;
  return {
    solution,
    picked: [...apps],
    ...company,
    subdomain: adresse.subdomain,
    subdomainEdited: adresse.modifiee,
    locale,
    currency,
    legal: isTaken ? { espace, champs } : null,
    legalLe: isTaken ? reprise!.confirmeeLe : null,
  };
}
export const versBrouillonMobile = (content: DraftContent, now = Date.now()): Omit<StartDraft, "repriseMv"> => ({
  ...versForme(content, now),
  step: ETAPES_BROUILLON.indexOf(content.etape),
});
export const versBrouillonWeb = (content: DraftContent, now = Date.now()): WebStartDraft => ({
  ...versForme(content, now),
  step: ETAPES_WEB[ETAPES_BROUILLON.indexOf(content.etape)]!,
});

// Company data grow old

export const repriseEnVigueur = ({ confirmeeLe }: { confirmeeLe?: string | null }, now = Date.now()): boolean =>
  !!confirmeeLe && now - Date.parse(confirmeeLe) <= DUREE_REPRISE_MS;
export const sansReprisePerimee = (content: DraftContent, now = Date.now()): DraftContent =>
  content.reprise && !repriseEnVigueur(content.reprise, now) ? { ...content, reprise: null } : content;

type Read = { ok: true; vue: DraftView | null } | { ok: false };
export function lireVueBrouillon(raw: unknown, now = Date.now()): Read {
  if (raw === null || raw === undefined) return { ok: true, vue: null };
  const { data } = draftViewSchema.safeParse(raw);
  return data ? { ok: true, vue: { ...data, contenu: sansReprisePerimee(data.contenu, now) } } : { ok: false };
}

// Which copy counts

/** The same text for the same value, in whatever order its members came. */
export function jsonCanonique(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(jsonCanonique).join()}]`;
  if (typeof value !== "object" || value === null) return JSON.stringify(value ?? null);
  const given = Object.entries(value).filter(([, member]) => member !== undefined);
  const sorted = given.sort(([a], [b]) => (a < b ? -1 : 1));
  return `{${sorted.map(([name, member]) => `${JSON.stringify(name)}:${jsonCanonique(member)}`).join()}}`;
}
/** A draft that only stands at another step is the same draft. */
export const memeContenu = (a: DraftContent, b: DraftContent): boolean =>
  jsonCanonique({ ...a, etape: null }) === jsonCanonique({ ...b, etape: null });

/** Nothing in it is the person's own. */
export function brouillonVide({ solution, apps, entreprise: company, adresse, reprise }: DraftContent): boolean {
  const { name, sector, size, cityChoice, otherCity } = company;
  const isTyped = adresse.modifiee && adresse.subdomain.trim() !== "";
  const hasCompany = name.trim() || sector || size || cityChoice || otherCity.trim();
  return !solution && !apps.length && !hasCompany && !isTyped && !reprise;
}

/** What the link that opened the form chose doesn't count as the person's own. */
export function copiePourDecision(content: DraftContent, isFromLink: boolean): DraftContent {
  const rest: DraftContent = { ...content, solution: null, apps: [] };
  return isFromLink && brouillonVide(rest) ? rest : content;
}

export type DraftStanding = {
  generation: string | null; // of the platform's copy that this one builds on
  revisionBase: number | null;
  aPousser: boolean; // the platform doesn't have all of it yet
  modifieLe: string | null;
};
export function plusRecent({ modifieLe }: Pick<DraftStanding, "modifieLe">, server: DraftView): "local" | "serveur" {
  const here = Date.parse(modifieLe ?? "");
  const there = Date.parse(server.modifieLe);
  if (!Number.isFinite(here)) return "serveur";
  return !Number.isFinite(there) || here > there ? "local" : "serveur";
}

export type DraftConflict =
  | { type: "absent" }
  | { type: "reprendre"; serveur: DraftView }
  | { type: "choisir"; serveur: DraftView; preselection: "local" | "serveur" };
export type DraftDecision =
  { type: "libre" } | { type: "aligne"; generation: string; revision: number } | DraftConflict;

export function decisionBrouillon(
  local: DraftStanding & { contenu: DraftContent },
  server: DraftView | null,
  mode: "recent" | "local" = "recent",
): DraftDecision {
  const { contenu, generation, revisionBase, aPousser } = local;
  const isTied = generation !== null && revisionBase !== null;
  if (!server) return { type: isTied && !brouillonVide(contenu) ? "absent" : "libre" };
  const isOfSameLife = isTied && generation === server.generation;
  // Nothing new there. An older one was read before this copy's last write was applied.
  if (isOfSameLife && server.revision <= revisionBase) return { type: "aligne", generation, revision: revisionBase };
  if (memeContenu(contenu, server.contenu) || brouillonVide(server.contenu))
    return { type: "aligne", generation: server.generation, revision: server.revision };
  if (brouillonVide(contenu) || (isOfSameLife && !aPousser)) return { type: "reprendre", serveur: server };
  return { type: "choisir", serveur: server, preselection: mode === "local" ? "local" : plusRecent(local, server) };
}

export type DraftWriteOutcome =
  | { type: "ecrit"; generation: string; revision: number; modifieLe: string }
  | { type: "perime"; serveur: DraftView | null }
  | { type: "absent" | "version" | "ecriture_differente" | "passager" | "refuse" };
type Answer = { generation?: unknown; revision?: unknown; modifieLe?: unknown; code?: unknown; details?: unknown };

/** What an answer to a write means. Status 0: none came. */
export function issueEcriture(status: number, body?: Answer | null): DraftWriteOutcome {
  const { generation, revision, modifieLe, code, details } = body ?? {};
  const isWritten = typeof generation === "string" && typeof revision === "number" && typeof modifieLe === "string";
  if (status >= 200 && status < 300 && isWritten) return { type: "ecrit", generation, revision, modifieLe };
  if (status === 409 && code === ERROR_CODES.draftStale) {
    const read = lireVueBrouillon((details as { brouillon?: unknown } | undefined)?.brouillon);
    return { type: "perime", serveur: read.ok ? read.vue : null };
  }
  if (status === 410 && code === ERROR_CODES.draftGone) return { type: "absent" };
  if (status === 409 && code === ERROR_CODES.draftVersion) return { type: "version" };
  if (status === 409 && code === ERROR_CODES.draftWriteDiffers) return { type: "ecriture_differente" };
  return { type: [0, 401, 408, 429].includes(status) || status >= 500 ? "passager" : "refuse" };
}

/** Milliseconds, doubled after each failure. */
export const attenteAvantEssai = (failures: number): number =>
  Math.min(ATTENTE_MAX_MS, ATTENTE_MIN_MS * 2 ** Math.min(20, Math.max(0, Math.trunc(failures))));
