// A new space: the unfinished form that the account keeps, and the request itself.
import { randomUUID } from "node:crypto";
import { resolveComposition } from "../src/contract/catalogue";
import {
  type DraftView,
  ecritureBrouillonSchema,
  effacementBrouillonSchema,
  jsonCanonique,
  versionCourante,
} from "../src/contract/draft";
import { spaceRequestSchema } from "../src/contract/spaceRequest";
import { now } from "./clock";
import { legalOf } from "./confirmations";
import type { Domain } from "./domain";
import { owned, owner, register } from "./owners";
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

  post("/spaces", spaceRequestSchema, (body, { person, readToken }) => {
    const { subdomain, company, solution, apps, currency, mvCard } = body;
    const holder = owner(person);
    const legal = legalOf(body, holder);
    if (people.spaces.has(subdomain))
      refuse("subdomain_taken", [{ path: "subdomain", message: "subdomain_taken" }], 409);
    const card = { card: NO_CARD };
    register(card, mvCard, readToken); // a card that doesn't hold refuses the whole request
    const { apps: all } = resolveComposition({ solution, apps });
    const given = { subdomain, companyName: company.name, solution, apps: all, currency, card: card.card };
    const space = addSpace(given, domains, PREPARED_IN);
    space.legal = legal;
    people.accounts.set(holder.id, { ...holder, spaces: [...holder.spaces, subdomain] });
    const draft = draftOf(holder);
    if (draft) drafts(platform).remove(draft);
    return owned(space);
  }),
];
