import type { Space } from "@/contract/spaces";
import { ApiError } from "@/core/apiError";
import {
  creerAvecReprise,
  type EnvoiEnSuspens,
  madeByLost,
  type Reprise,
  type RepriseBody,
  voieRepriseCreation,
} from "./creation";

const HOUR = 3_600_000;
const NOW = Date.parse("2026-03-31T08:00:00Z");
const ago = (hours: number) => new Date(NOW - hours * HOUR).toISOString();
const legal = { espace: "E1", champs: { rccm: "CD/1" } };
const website = (hours: number): Reprise => ({
  legal,
  legalLe: null,
  repriseMv: { confirmationId: "c1", provenance: "mv_confirmee", confirmedAt: ago(hours) },
});

test.each([
  ["nothing taken over", { legal: null, legalLe: null, repriseMv: null }, "aucune"],
  ["blanks only", { legal: { espace: "E1", champs: { rccm: " " } }, legalLe: ago(1), repriseMv: null }, "aucune"],
  ["in the app, a month ago", { legal, legalLe: ago(31 * 24), repriseMv: null }, "retirer"],
  ["at an unknown time", { legal, legalLe: null, repriseMv: null }, "retirer"],
  ["in the app, yesterday", { legal, legalLe: ago(25), repriseMv: null }, "legal"],
  ["on the website, just now", website(2), "confirmation"],
  ["on the website, yesterday", website(25), "legal"],
] as const)("company data confirmed %s travel as they should", (_, reprise, voie) => {
  expect(voieRepriseCreation(reprise, { now: NOW }).voie).toBe(voie);
});

const expired = new ApiError(410, "confirmation_expiree");
async function create(
  answers: (string | Error)[],
  envoiEnSuspens: EnvoiEnSuspens = null,
  spaces: Partial<Space>[] = [],
) {
  const sent: RepriseBody[] = [];
  const result = await creerAvecReprise({
    reprise: website(2),
    envoiEnSuspens,
    subdomain: "kalala",
    now: NOW,
    listerEspaces: async () => spaces as Space[],
    async envoyer(body) {
      sent.push(body);
      const answer = answers.shift()!;
      if (typeof answer !== "string") throw answer;
      return answer;
    },
  });
  return { result, sent: sent.map((body) => Object.keys(body)[0]) };
}

test("a confirmation that the platform let go is followed by the data themselves", async () => {
  const { result, sent } = await create([expired, "made"]);
  expect([result, sent]).toEqual([{ statut: "cree", data: "made", repli: true }, ["confirmationId", "legal"]]);
  const second = await create([expired, new ApiError(0, "network")]);
  expect(second.result).toMatchObject({ statut: "echec", repli: true, envoiEnSuspens: null });
});

test("a request whose answer was lost makes no second space", async () => {
  const lost = await create([new ApiError(0, "network")]);
  const pending = { confirmationId: "c1", subdomain: "kalala" };
  expect(lost.result).toMatchObject({ statut: "echec", envoiEnSuspens: pending });
  const declared = { subdomain: "autre", legal: { rccm: "CD/2" } }; // without an id at Mirovia
  const again = await create([expired], pending, [declared, { subdomain: "kalala", legal: null }]);
  expect([again.result.statut, again.sent]).toEqual(["existant", ["confirmationId"]]);
});

test("before another request leaves, the spaces tell whether one without an answer made its own", async () => {
  const lost = ["kalala", "chez-kalala"];
  const listing = (...made: string[]) => jest.fn(async () => made.map((subdomain) => ({ subdomain }) as Space));
  expect(await madeByLost(lost, listing("autre", "kalala"))).toBe("kalala");
  expect(await madeByLost(lost, listing("autre"))).toBeUndefined();
  await expect(madeByLost(lost, () => Promise.reject(new ApiError(0, "network")))).rejects.toThrow("network");
});
