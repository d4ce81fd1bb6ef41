// Company data that an owner confirmed on the website: the app fetches them once, and a request for a space names them.
import { randomBytes, randomUUID } from "node:crypto";
import { z } from "zod";
import { CHAMPS_ENTREPRISE, type CompanyLegal } from "../src/contract/legal";
import type { SpaceRequest } from "../src/contract/spaceRequest";
import type { SpaceLegal } from "../src/contract/spaces";
import type { MvFoundCompany, TakeoverConfirmation } from "../src/contract/takeover";
import { now } from "./clock";
import { allow, companiesOf, consentOf } from "./mirovia";
import { type Person, platform } from "./people";
import { refuse } from "./refusals";
import { post, type Route } from "./routes";
import { type Row, table } from "./store";

const GOOD_FOR = 30 * 60_000; // milliseconds

type Confirmation = Row &
  TakeoverConfirmation & { accountId: string; code: string; isFetched: boolean; isUsed: boolean };
const confirmations = table<Confirmation>("mirovia-confirmation");
const isGood = ({ confirmedAt }: Confirmation) => now().getTime() - Date.parse(confirmedAt) < GOOD_FOR;

const legalIn = ({ espace, valeurs }: MvFoundCompany): CompanyLegal => ({
  espace,
  ...Object.fromEntries(valeurs.map(({ champ, valeur }) => [champ, valeur])),
});

/** The first company, as Mirovia knows it. Gives the code for it. */
export function confirmCompany(accountId: string): string {
  allow(accountId, "lecture");
  const { code } = confirmations(platform).add({
    accountId,
    code: randomBytes(24).toString("base64url"),
    confirmationId: randomUUID(),
    legal: legalIn(companiesOf(accountId)[0]!),
    provenance: "mv_confirmee",
    confirmedAt: now().toISOString(),
    isFetched: false,
    isUsed: false,
  });
  return code;
}

export const confirmationRoutes: Route[] = [
  post(
    "/raccordement/confirmation-app/recuperer",
    z.strictObject({ code: z.string().min(32).max(128) }),
    ({ code }, { person }): TakeoverConfirmation => {
      const kept = confirmations(platform).where((one) => one.code === code && !one.isFetched)[0];
      if (!kept || !isGood(kept)) return refuse("confirmation_introuvable", undefined, 404);
      if (kept.accountId !== person.id) return refuse("compte_different");
      const { confirmationId, legal, provenance, confirmedAt } = confirmations(platform).change(kept, {
        isFetched: true,
      });
      return { confirmationId, legal, provenance, confirmedAt };
    },
    { isKeyless: true },
  ),
];

/** What a space keeps of the company data that its request brings along, or names. */
export function legalOf(request: Pick<SpaceRequest, "legal" | "confirmationId">, { id }: Person): SpaceLegal | null {
  const { legal, confirmationId } = request;
  if ((confirmationId || legal?.espace) && consentOf(id).raison === "retire") return refuse("autorisation_retiree");
  if (!confirmationId) return legal ? kept(legal, id, now().toISOString()) : null;
  const named = confirmations(platform).where(
    (one) => one.confirmationId === confirmationId && one.accountId === id && !one.isUsed,
  )[0];
  if (!named || !isGood(named)) return refuse("confirmation_expiree", undefined, 410);
  confirmations(platform).change(named, { isUsed: true });
  return kept(named.legal, id, named.confirmedAt);
}

function kept({ espace, ...fields }: CompanyLegal, accountId: string, confirmedAt: string): SpaceLegal {
  const company = companiesOf(accountId).find((one) => one.espace === espace);
  if (!company) return { rccm: fields.rccm };
  const read = legalIn(company);
  const modified = CHAMPS_ENTREPRISE.some((field) => fields[field] && fields[field] !== read[field]);
  return { mvCompanyId: espace, confirmedAt, modified, rccm: fields.rccm };
}
