import { DUREE_REPRISE_MS, type StartDraft } from "@/contract/draft";
import { ERROR_CODES } from "@/contract/errors";
import type { CompanyLegal } from "@/contract/legal";
import type { Space } from "@/contract/spaces";
import { corpsLegal } from "@/contract/takeoverRules";
import { ApiError, isTransientError } from "@/core/apiError";
import { companyOf } from "./form";

// How a request for a space carries company data that were taken over from Mirovia: as a confirmation that the platform
// still holds, or whole.

export const MARGE_CONFIRMATION_LOCALE_MS = 86_400_000;

export type Reprise = Pick<StartDraft, "legal" | "legalLe" | "repriseMv">;
export type Voie =
  | { voie: "aucune" | "retirer" } // retirer: too old to be used
  | { voie: "confirmation"; confirmationId: string }
  | { voie: "legal"; legal: CompanyLegal };
type VoieOptions = { confirmationEnSuspens?: boolean; confirmationRefusee?: boolean; now?: number };

export function voieRepriseCreation({ legal, legalLe, repriseMv }: Reprise, options: VoieOptions = {}): Voie {
  const { confirmationEnSuspens = false, confirmationRefusee = false, now = Date.now() } = options;
  const body = corpsLegal(legal);
  if (!body) return { voie: "aucune" };
  const ageOf = (date: string | null | undefined) => now - Date.parse(date ?? "");
  const age = ageOf(legalLe ?? repriseMv?.confirmedAt);
  if (!Number.isFinite(age) || age > DUREE_REPRISE_MS) return { voie: "retirer" };
  const confirmationId = repriseMv?.confirmationId;
  const isOld = ageOf(repriseMv?.confirmedAt) > MARGE_CONFIRMATION_LOCALE_MS;
  if (confirmationId && !confirmationRefusee && (confirmationEnSuspens || !isOld))
    return { voie: "confirmation", confirmationId };
  return { voie: "legal", legal: body };
}

/** A request that may have been applied without the app hearing of it. */
export type EnvoiEnSuspens = { confirmationId: string; subdomain: string } | null;

const isPending = ({ repriseMv }: Reprise, pending: EnvoiEnSuspens): boolean =>
  !!repriseMv?.confirmationId && pending?.confirmationId === repriseMv.confirmationId;
export const voieInitiale = (reprise: Reprise, pending: EnvoiEnSuspens, now: number): Voie =>
  voieRepriseCreation(reprise, { confirmationEnSuspens: isPending(reprise, pending), now });

/** The space that such a request made. */
export function espaceDeLaDemande(spaces: Space[], pending: EnvoiEnSuspens, reprise: Reprise): Space | undefined {
  const company = reprise.legal?.espace.toLowerCase();
  const confirmedAt = reprise.repriseMv?.confirmedAt;
  return spaces.find(({ subdomain, legal }) => {
    const isOfCompany = !!company && legal?.mvCompanyId?.toLowerCase() === company;
    return subdomain === pending?.subdomain || (isOfCompany && !!confirmedAt && legal?.confirmedAt === confirmedAt);
  });
}

export type RepriseBody = { confirmationId: string } | { legal: CompanyLegal } | Record<never, never>;
type Attempt<Result> = {
  reprise: Reprise;
  envoiEnSuspens: EnvoiEnSuspens;
  subdomain: string;
  now: number;
  listerEspaces(): Promise<Space[]>;
  envoyer(body: RepriseBody): Promise<Result>;
};
export type Creation<Result> =
  | { statut: "cree"; data: Result; repli: boolean }
  | { statut: "existant"; espace: Space }
  | { statut: "retirer" }
  | { statut: "echec"; erreur: unknown; repli: boolean; envoiEnSuspens: EnvoiEnSuspens };

const bodyOf = (voie: Voie): RepriseBody => {
  if (voie.voie === "confirmation") return { confirmationId: voie.confirmationId };
  return voie.voie === "legal" ? { legal: voie.legal } : {};
};
const isExpired = (failure: unknown) => failure instanceof ApiError && failure.code === ERROR_CODES.confirmationExpired;

/** Sends the request, and once more with the data themselves where the platform no longer holds their confirmation. */
export async function creerAvecReprise<Result>(attempt: Attempt<Result>): Promise<Creation<Result>> {
  const { reprise, envoiEnSuspens, subdomain, now, listerEspaces, envoyer } = attempt;
  const voie = voieInitiale(reprise, envoiEnSuspens, now);
  if (voie.voie === "retirer") return { statut: "retirer" };
  const failed = (erreur: unknown, pending: EnvoiEnSuspens = null, repli = false): Creation<Result> => ({
    statut: "echec",
    erreur,
    repli,
    envoiEnSuspens: pending,
  });
  try {
    return { statut: "cree", data: await envoyer(bodyOf(voie)), repli: false };
  } catch (failure) {
    const isConfirmation = voie.voie === "confirmation";
    if (!isConfirmation || !isExpired(failure)) {
      const mayBeApplied = isConfirmation && isTransientError(failure);
      return failed(failure, mayBeApplied ? { confirmationId: voie.confirmationId, subdomain } : null);
    }
    if (isPending(reprise, envoiEnSuspens)) {
      const spaces = await listerEspaces().catch((unread: unknown) => ({ unread }));
      if ("unread" in spaces) return failed(spaces.unread, envoiEnSuspens);
      const espace = espaceDeLaDemande(spaces, envoiEnSuspens, reprise);
      if (espace) return { statut: "existant", espace };
    }
    const whole = voieRepriseCreation(reprise, { confirmationRefusee: true, now });
    if (whole.voie === "retirer") return { statut: "retirer" };
    if (whole.voie !== "legal") return failed(failure);
    return envoyer(bodyOf(whole)).then(
      (data): Creation<Result> => ({ statut: "cree", data, repli: true }),
      (again) => failed(again, null, true),
    );
  }
}

export const requestOf = (draft: StartDraft, subdomain: string, mvCard: string | null) => ({
  solution: draft.solution,
  apps: draft.picked,
  company: companyOf(draft),
  subdomain,
  locale: draft.locale,
  currency: draft.currency,
  ...(mvCard && { mvCard }),
});

/**
 * Of the addresses that were asked for without an answer, the one whose space was made after all: another request would
 * make a second one. Fails when the spaces can't be read: then nothing may leave.
 */
export async function madeByLost(lost: string[], listerEspaces: () => Promise<Space[]>): Promise<string | undefined> {
  if (!lost.length) return undefined;
  const spaces = await listerEspaces();
  return lost.find((subdomain) => spaces.some((space) => space.subdomain === subdomain));
}
