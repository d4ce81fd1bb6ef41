// Account holders and their spaces: what they see of them, and what they ask for.

import { z } from "zod";
import {
  CARTE_MV_DU_COMPTE_MASQUEE,
  carteMvRequestSchema,
  deciderCarteMv,
  lienCarteMv,
  masquerCarteMv,
} from "../src/contract/card";
import {
  APPS,
  type AppSlug,
  CATEGORIES,
  isAppSlug,
  NO_RESTRICTION,
  PRICING,
  resolveSelection,
  SOLUTIONS,
} from "../src/contract/catalogue";
import {
  type AppRequest,
  appRequestSchema,
  type RequestStatus,
  type SpecificRequest,
  specificRequestSchema,
} from "../src/contract/requests";
import { subdomainSchema } from "../src/contract/spaceRequest";
import { type Space as OwnedSpace, type PlatformCatalog, PROVISIONING_STEPS } from "../src/contract/spaces";
import { now } from "./clock";
import { latest } from "./lists";
import { flagsNow, MIROVIA } from "./mirovia";
import { type Person, people, platform, type Space, spaceOf, statusOf } from "./people";
import { notFound, refuse } from "./refusals";
import { del, get, post, put, type Route } from "./routes";
import { endSessionOn, sessionsIn } from "./sessions";
import { type Row, table } from "./store";
import { uuidOf } from "./uuids";

export type AppRequestRow = Row &
  Pick<AppRequest, "apps" | "status" | "note" | "createdAt"> & {
    subdomain: string;
    message: string;
    requestedBy: string;
    handledBy: string | null;
  };
export const appRequests = table<AppRequestRow>("app-request");

export type CustomRequest = Row &
  SpecificRequest & { status: RequestStatus; createdAt: string; userId: string | null; handledBy: string | null };
export const customRequests = table<CustomRequest>("request");

/** An employee has no account, and none of its pages. */
export const owner = (person: Person): Person =>
  person.employee ? refuse("account_required", undefined, 403) : person;
export function ownSpace(id: string | undefined, person: Person): Space {
  const space = [...people.spaces.values()].find((one) => one.id === id || one.subdomain === id);
  return space && owner(person).spaces.includes(space.subdomain) ? space : refuse("space_not_found", undefined, 404);
}

/** Apps whose time has come are installed: the platform looks when somebody asks. */
function settle(space: Space) {
  const isDue = ({ readyAt }: { readyAt: number }) => readyAt <= now().getTime();
  const due = space.installing.filter(isDue).map(({ slug }) => slug);
  if (!due.length) return;
  space.apps = [...space.apps, ...due];
  space.installing = space.installing.filter((one) => !isDue(one));
}

const ITEMS = 8; // of each step of a preparation
export function preparationOf(space: Space): Pick<OwnedSpace, "step" | "progress"> {
  if (statusOf(space) !== "provisioning") return { step: null, progress: null };
  const start = Date.parse(space.startedAt ?? space.createdAt);
  const share = Math.max(0, (now().getTime() - start) / (space.readyAt - start)) * PROVISIONING_STEPS.length;
  const step = PROVISIONING_STEPS[Math.floor(share)]!;
  const done = Math.floor((share % 1) * ITEMS);
  const current = step === "database" ? "core" : step === "apps" ? "tools" : null;
  return { step, progress: current && { current, done, total: ITEMS } };
}

export function owned(space: Space): OwnedSpace {
  settle(space);
  const { id, subdomain, companyName, solution, apps, installing, createdAt, card, legal } = space;
  return {
    id,
    subdomain,
    companyName,
    status: statusOf(space),
    solution,
    apps: apps.filter(isAppSlug),
    installing: installing.map(({ slug }) => slug),
    createdAt,
    ...preparationOf(space),
    ...card,
    legal,
  };
}

export const shownRequest = ({ id, subdomain, apps, status, note, createdAt }: AppRequestRow): AppRequest => ({
  id: uuidOf("appRequest", id),
  spaceId: spaceOf(subdomain).id,
  apps,
  status,
  note: note || null,
  reference: `DM-${String(id).padStart(4, "0")}`,
  createdAt,
});

export function askForApps(space: Space, by: Person, apps: AppSlug[], message: string): AppRequestRow {
  const wanted = apps.filter((slug) => !space.apps.includes(slug));
  if (!resolveSelection(wanted).apps.length) refuse("apps_already_installed");
  const createdAt = now().toISOString();
  const blank = { status: "pending", note: "", handledBy: null } as const;
  return appRequests(platform).add({
    ...blank,
    subdomain: space.subdomain,
    apps: wanted,
    message,
    requestedBy: by.name,
    createdAt,
  });
}

const catalog = (): PlatformCatalog => ({
  solutions: SOLUTIONS,
  categories: CATEGORIES,
  apps: APPS,
  pricing: PRICING,
  availability: NO_RESTRICTION,
  mirovia: { ...flagsNow(), lienCarte: lienCarteMv(MIROVIA)! },
});

const REFUSED = "MV-00000-00000"; // the one number that Mirovia doesn't know

/** Asks Mirovia for the card, which holds unless it is the one that nobody has. */
export function register(space: Pick<Space, "card">, mvCard: string | undefined, readToken: string) {
  if (!readToken)
    refuse("mv_verification_site_seulement", [{ path: "mvCard", message: "mv_verification_site_seulement" }], 422);
  const check = { carte: { active: true, niveau: "verifiee", numero_correspond: mvCard !== REFUSED }, abonnement: {} };
  const { acceptee, par } = deciderCarteMv(check, !!mvCard);
  if (!acceptee) refuse("mv_carte_non_reconnue", [{ path: "mvCard", message: "mv_carte_non_reconnue" }], 422);
  space.card = {
    mvCardPresent: true,
    mvCardMasked: mvCard ? masquerCarteMv(mvCard) : CARTE_MV_DU_COMPTE_MASQUEE,
    mvCardAction: null,
    mvCardStatus: "verifiee",
    mvCardSource: par,
  };
}

export const ownerRoutes: Route[] = [
  get("/catalog", null, catalog, { isOpen: true }),
  get("/spaces", null, (_, { person }) => owner(person).spaces.map((subdomain) => owned(spaceOf(subdomain)))),
  get(
    "/spaces/availability",
    z.object({ subdomain: z.string() }),
    ({ subdomain }) => ({
      available: subdomainSchema.safeParse(subdomain).success && !people.spaces.has(subdomain.toLowerCase()),
    }),
    { isOpen: true },
  ),
  get("/spaces/app-requests", null, (_, { person }) =>
    appRequests(platform)
      .where(({ subdomain }) => owner(person).spaces.includes(subdomain))
      .sort(latest(({ createdAt }) => createdAt))
      .map(shownRequest),
  ),
  post("/spaces/:space/app-requests", appRequestSchema, ({ apps, message }, { person, params }) =>
    shownRequest(askForApps(ownSpace(params.space, person), person, apps, message)),
  ),
  put(
    "/spaces/:space/carte-mv",
    carteMvRequestSchema,
    ({ mvCard }, { person, params, readToken }) => register(ownSpace(params.space, person), mvCard, readToken),
    { isKeyless: true },
  ),
  get("/spaces/:space/mobile-sessions", null, (_, { person, params }) => sessionsIn(ownSpace(params.space, person))),
  del(
    "/spaces/:space/mobile-sessions/:session",
    null,
    (_, { person, params }) => {
      const isOpen = sessionsIn(ownSpace(params.space, person)).some(({ id }) => id === params.session);
      if (!isOpen) notFound();
      endSessionOn(params.session!);
    },
    { isKeyless: true },
  ),
  post(
    "/requests",
    specificRequestSchema,
    (given, { person }) => {
      const userId = person.id || null;
      const createdAt = now().toISOString();
      const { id } = customRequests(platform).add({ ...given, status: "new", createdAt, userId, handledBy: null });
      return { reference: `DS-${String(id).padStart(4, "0")}` };
    },
    { isOpen: true },
  ),
];
