// What the platform's team sees of a space: its file, its journal, and what runs on it.
import type { AdminSpace, AdminSpaceRow, RunKind, RunStatus, SpaceEvent, SpaceRun } from "../src/contract/admin";
import { APP_SLUGS, type AppSlug, isAppSlug, quote } from "../src/contract/catalogue";
import { incidentReference } from "../src/contract/incidents";
import type { ProvisioningStep } from "../src/contract/spaces";
import { now } from "./clock";
import { incidents } from "./incidents";
import { latest } from "./lists";
import { appRequests, owned, shownRequest } from "./owners";
import { type Person, people, platform, type Space, statusOf } from "./people";
import { refuse } from "./refusals";
import { type Row, table } from "./store";
import { uuidOf } from "./uuids";

type Dossier = Row & {
  subdomain: string;
  city: string;
  owner: AdminSpace["owner"] | null; // null: an account of the samples has it
  openedAt: string | null;
  suspendedAt: string | null;
  failedStep: ProvisioningStep | null;
  attempts: number;
  lastError: string | null;
  hiddenApps: AppSlug[];
};
export const dossiers = table<Dossier>("dossier");

type Event = Row &
  Pick<SpaceEvent, "type" | "step" | "message" | "actor" | "createdAt"> & {
    subdomain: string | null; // null: of the whole platform
    others: number;
  };
export const events = table<Event>("space-event");

type Run = Row & {
  subdomain: string;
  kind: RunKind;
  apps: AppSlug[];
  actor: string | null;
  queuedAt: string;
  startsAt: number; // milliseconds; no timer, so that a test can move the clock
  endsAt: number;
  error: string | null;
  isSettled: boolean;
};
export const runs = table<Run>("run");

const IN_QUEUE = 3000; // milliseconds
const LASTS = 20_000;
const ENDED: Record<RunKind, string> = {
  apps_install: "apps_installed",
  apps_uninstall: "apps_uninstalled",
  modules_upgrade: "modules_upgraded",
};
const WITHOUT_MENUS: readonly AppSlug[] = ["paie", "boutique"];

export function dossierOf({ subdomain, createdAt }: Space): Dossier {
  const known = dossiers(platform).where((one) => one.subdomain === subdomain)[0];
  if (known) return known;
  note(subdomain, "requested", { createdAt });
  return dossiers(platform).add({
    subdomain,
    city: "Goma",
    owner: null,
    openedAt: null,
    suspendedAt: null,
    failedStep: null,
    attempts: 1,
    lastError: null,
    hiddenApps: [],
  });
}

export function note(subdomain: string | null, type: string, more: Partial<Omit<Event, keyof Row>> = {}): Event {
  const blank = { step: null, message: null, actor: null, others: 0, createdAt: now().toISOString() };
  return events(platform).add({ ...blank, ...more, subdomain, type });
}

export const runStatusOf = ({ startsAt, endsAt, error }: Run): RunStatus => {
  const time = now().getTime();
  if (time < startsAt) return "queued";
  if (time < endsAt) return "running";
  return error ? "failed" : "succeeded";
};
const isUnderWay = (run: Run) => ["queued", "running"].includes(runStatusOf(run));
export const runsOf = ({ subdomain }: Space) => runs(platform).where((run) => run.subdomain === subdomain);
export const underWay = (space: Space, kind: RunKind) =>
  runsOf(space).filter((run) => run.kind === kind && isUnderWay(run));

export function start(space: Space, kind: RunKind, apps: AppSlug[], by: Person): Run {
  const startsAt = now().getTime() + IN_QUEUE;
  const times = { queuedAt: now().toISOString(), startsAt, endsAt: startsAt + LASTS };
  const run = { subdomain: space.subdomain, kind, apps, actor: by.name, error: null, isSettled: false };
  return runs(platform).add({ ...run, ...times });
}

/** What has come to its end since somebody last looked is written down, and applied. */
export function catchUp(space: Space): void {
  const { subdomain } = space;
  const dossier = dossierOf(space);
  if (statusOf(space) === "active" && !dossier.openedAt) {
    const openedAt = new Date(space.readyAt).toISOString();
    dossiers(platform).change(dossier, { openedAt });
    note(subdomain, "active", { createdAt: openedAt });
  }
  for (const run of runsOf(space)) {
    if (run.isSettled || isUnderWay(run)) continue;
    runs(platform).change(run, { isSettled: true });
    if (run.kind === "apps_uninstall") space.apps = space.apps.filter((app) => !run.apps.includes(app as AppSlug));
    const createdAt = new Date(run.endsAt).toISOString();
    note(subdomain, ENDED[run.kind], { message: run.apps.join(", "), actor: run.actor, createdAt });
  }
}

function ownerOf({ subdomain }: Space, { owner }: Dossier): AdminSpace["owner"] {
  const holder = [...people.accounts.values()].find(({ spaces }) => spaces.includes(subdomain));
  return owner ?? { name: holder?.name ?? "—", email: `${holder?.id}@exemple.cd` };
}

export const spaceById = (id: string | undefined): Space =>
  [...people.spaces.values()].find((space) => space.id === id) ?? refuse("space_not_found", undefined, 404);

const ownIn = <T extends { subdomain: string }>(rows: T[], { subdomain }: Space) =>
  rows.filter((row) => row.subdomain === subdomain);

export function spaceRow(space: Space): AdminSpaceRow {
  catchUp(space);
  const { id, subdomain, companyName, solution, card } = space;
  return {
    id,
    subdomain,
    companyName,
    solution,
    status: statusOf(space),
    owner: { name: ownerOf(space, dossierOf(space)).name },
    pendingRequests: ownIn(appRequests(platform).all(), space).filter(({ status }) => status === "pending").length,
    openIncidents: ownIn(incidents(platform).all(), space).filter(({ status }) => status !== "resolved").length,
    activeRuns: runsOf(space).filter(isUnderWay).length,
    mvCardPresent: card.mvCardPresent,
    mvCardMasked: card.mvCardMasked,
  };
}

const shownRun = (run: Run): SpaceRun => {
  const { id, kind, apps, actor, queuedAt, error } = run;
  return { id: uuidOf("run", id), number: id, kind, status: runStatusOf(run), apps, actor, queuedAt, error };
};
const shownEvent = ({ id, type, step, message, actor, createdAt }: Event): SpaceEvent => ({
  id: uuidOf("event", id),
  type,
  step,
  message,
  actor,
  createdAt,
});

export function adminSpace(space: Space): AdminSpace {
  catchUp(space);
  const { mvCardAction, ...shown } = owned(space);
  const { city, openedAt, suspendedAt, failedStep, attempts, lastError, hiddenApps } = dossierOf(space);
  const { card, createdAt, solution } = space;
  const byTime = latest(({ createdAt: at }: { createdAt: string }) => at);
  return {
    ...shown,
    step: shown.status === "failed" ? failedStep : shown.step,
    city,
    locale: "fr",
    currency: space.currency as AdminSpace["currency"],
    owner: ownerOf(space, dossierOf(space)),
    monthlyUsd: card.mvCardPresent ? 0 : quote({ solution, apps: shown.apps }).monthlyUsd,
    provisionedAt: openedAt,
    suspendedAt,
    attempts,
    lastError,
    removing: underWay(space, "apps_uninstall").flatMap(({ apps }) => apps),
    hiddenApps,
    hideable: APP_SLUGS.filter((slug) => shown.apps.includes(slug) && !WITHOUT_MENUS.includes(slug)),
    upgrading: underWay(space, "modules_upgrade").length > 0,
    mvCard: null,
    mvCardAt: card.mvCardPresent ? createdAt : null,
    mvCardVerifiedAt: card.mvCardStatus === "verifiee" ? createdAt : null,
    mvCardLevel: card.mvCardStatus === "verifiee" ? "verifiee" : null,
    mvCardShared: 0,
    appRequests: ownIn(appRequests(platform).all(), space)
      .sort(byTime)
      .map((request) => {
        const { requestedBy, message, handledBy, writeDate } = request;
        const updatedAt = `${writeDate.slice(0, 23).replace(" ", "T")}Z`;
        return { ...shownRequest(request), requestedBy, message, handledBy, updatedAt };
      }),
    runs: runsOf(space)
      .sort(latest(({ queuedAt }) => queuedAt))
      .map(shownRun),
    events: events(platform)
      .where(({ subdomain }) => subdomain === space.subdomain)
      .sort(byTime)
      .map(shownEvent),
    incidents: ownIn(incidents(platform).all(), space)
      .sort(latest(({ lastMessageAt }) => lastMessageAt))
      .map(({ id, title, impact, status, awaitsTeam }) => ({
        id: uuidOf("incident", id),
        reference: incidentReference(id),
        title,
        impact,
        status,
        unread: awaitsTeam,
      })),
  };
}

/** The apps that an event is about: its message's first line. */
export const appsOf = ({ message }: Pick<Event, "message">): AppSlug[] =>
  (message ?? "")
    .split("\n")[0]!
    .split(",")
    .map((slug) => slug.trim())
    .filter(isAppSlug);
