import { isAppSlug, isSolutionSlug } from "@/contract/catalogue";
import { type DraftView, type StartDraft, versBrouillonMobile } from "@/contract/draft";
import { companySchema, subdomainSchema, suggestSubdomain } from "@/contract/spaceRequest";
import { AUTRE_VILLE } from "@/contract/takeoverRules";
import type { Locale } from "@/messages";

// The form of a new space: how it begins, and what each of its steps must have.

export const START_STEPS = ["apps", "company", "address", "summary"] as const;
export type StartStep = (typeof START_STEPS)[number];
export const OTHER_CITY = AUTRE_VILLE;

export const brouillonVide = (locale: Locale): StartDraft => ({
  solution: null,
  picked: [],
  name: "",
  sector: "",
  size: "",
  cityChoice: "",
  otherCity: "",
  subdomain: "",
  subdomainEdited: false,
  locale,
  currency: "USD",
  step: 0,
  legal: null,
  repriseMv: null,
  legalLe: null,
});

/** A link may open the form with a solution already chosen. */
export const avecActivite = (draft: StartDraft, solution: string | null): StartDraft =>
  isSolutionSlug(solution) ? { ...draft, solution, step: 0 } : draft;

/** What an older app kept may lack fields. */
export const restored = (locale: Locale, kept?: Partial<StartDraft>): StartDraft => ({
  ...brouillonVide(locale),
  ...kept,
  picked: (kept?.picked ?? []).filter(isAppSlug),
});

type Opening = { locale: Locale; activite: string | null; now?: number };
export const brouillonDepuisServeur = (server: DraftView, { locale, activite, now }: Opening): StartDraft =>
  avecActivite({ ...brouillonVide(locale), ...versBrouillonMobile(server.contenu, now), repriseMv: null }, activite);

export const companyOf = ({ name, sector, size, cityChoice, otherCity }: StartDraft) => ({
  name,
  sector,
  size,
  city: cityChoice === OTHER_CITY ? otherCity : cityChoice,
});

/** As typed; until then it follows the company's name. */
export const subdomainOf = ({ subdomain, subdomainEdited, name }: StartDraft): string =>
  subdomainEdited ? subdomain : suggestSubdomain(name);
export const validSubdomainOf = (draft: StartDraft): string | null =>
  subdomainSchema.safeParse(subdomainOf(draft)).data ?? null;

export type StepErrors = Record<string, string>; // a code for each field
export function problemsOf(draft: StartDraft, step: number): StepErrors {
  switch (START_STEPS[step]) {
    case "apps":
      return draft.solution ? {} : { solution: "solution_required" };
    case "company": {
      const issues = companySchema.safeParse(companyOf(draft)).error?.issues ?? [];
      return Object.fromEntries(issues.map(({ path, message }) => [String(path[0]), message]));
    }
    case "address": {
      const issue = subdomainSchema.safeParse(subdomainOf(draft)).error?.issues[0];
      return issue ? { subdomain: issue.message || "subdomain_format" } : {};
    }
    default:
      return {};
  }
}
