// What the platform's administrators do to a customer's space.
import { type AppSlug, resolveSelection, uninstallBlockers } from "../src/contract/catalogue";
import {
  appVisibilitySchema,
  installAppsSchema,
  rejectAppRequestSchema,
  uninstallAppSchema,
  upgradeModulesSchema,
} from "../src/contract/requests";
import { now } from "./clock";
import { adminSpace, catchUp, dossierOf, dossiers, note, spaceById, start, underWay } from "./consoleSpaces";
import { type AppRequestRow, appRequests } from "./owners";
import { isReady, type Person, platform, type Space, statusOf } from "./people";
import { refuse } from "./refusals";
import { post, type Route } from "./routes";
import { rowOf } from "./uuids";

const PREPARATION = 90_000; // milliseconds

const admin = (person: Person): Person =>
  person.roles.includes("tembra_admin") ? person : refuse("permission_denied", undefined, 403);

/** The space, as far as its time has come, for an administrator. */
function spaceFor(person: Person, id: string | undefined): Space {
  admin(person);
  const space = spaceById(id);
  catchUp(space);
  return space;
}
const mustBe = (space: Space, ...states: ReturnType<typeof statusOf>[]) =>
  states.includes(statusOf(space)) || refuse("invalid_state");
const isChangingApps = (space: Space) => space.installing.length > 0 || underWay(space, "apps_uninstall").length > 0;

function pending(id: string | undefined): AppRequestRow {
  const request = rowOf(appRequests(platform), id) ?? refuse("app_request_not_found", undefined, 404);
  return request.status === "pending" ? request : refuse("app_request_closed");
}

function install(space: Space, by: Person, wanted: AppSlug[]) {
  if (!isReady(space)) refuse("invalid_state");
  if (isChangingApps(space)) refuse("install_in_progress");
  const apps = resolveSelection(wanted).apps.filter((slug) => !space.apps.includes(slug));
  if (!apps.length) refuse("apps_already_installed");
  const { endsAt } = start(space, "apps_install", apps, by);
  space.installing = apps.map((slug) => ({ slug, readyAt: endsAt }));
}

export const consoleActionRoutes: Route[] = [
  post("/admin/spaces/:id/retry", null, (_, { person, params }) => {
    const space = spaceFor(person, params.id);
    mustBe(space, "failed");
    const dossier = dossierOf(space);
    dossiers(platform).change(dossier, { attempts: dossier.attempts + 1, lastError: null, failedStep: null });
    note(space.subdomain, "retried", { actor: person.name });
    space.halted = undefined;
    space.startedAt = now().toISOString();
    space.readyAt = now().getTime() + PREPARATION;
    return adminSpace(space);
  }),
  post("/admin/spaces/:id/suspend", null, (_, { person, params }) => {
    const space = spaceFor(person, params.id);
    mustBe(space, "active");
    dossiers(platform).change(dossierOf(space), { suspendedAt: now().toISOString() });
    note(space.subdomain, "suspended", { actor: person.name });
    space.halted = "suspended";
    return adminSpace(space);
  }),
  post("/admin/spaces/:id/resume", null, (_, { person, params }) => {
    const space = spaceFor(person, params.id);
    mustBe(space, "suspended");
    dossiers(platform).change(dossierOf(space), { suspendedAt: null });
    note(space.subdomain, "resumed", { actor: person.name });
    space.halted = undefined;
    return adminSpace(space);
  }),
  post("/admin/spaces/:id/upgrade", upgradeModulesSchema, ({ apps }, { person, params }) => {
    const space = spaceFor(person, params.id);
    mustBe(space, "active", "suspended");
    if (underWay(space, "modules_upgrade").length) refuse("upgrade_in_progress");
    if (apps.some((slug) => !space.apps.includes(slug))) refuse("app_not_installed");
    start(space, "modules_upgrade", apps, person);
    return adminSpace(space);
  }),
  post("/admin/spaces/:id/apps", installAppsSchema, ({ apps, requestId }, { person, params }) => {
    const space = spaceFor(person, params.id);
    const request = requestId ? pending(requestId) : undefined;
    if (request && request.subdomain !== space.subdomain) refuse("app_request_not_found", undefined, 404);
    install(space, person, apps);
    if (request) appRequests(platform).change(request, { status: "installed", handledBy: person.name });
    return adminSpace(space);
  }),
  post("/admin/spaces/:id/apps/visibility", appVisibilitySchema, ({ app, hidden }, { person, params }) => {
    const space = spaceFor(person, params.id);
    mustBe(space, "active", "suspended");
    if (!space.apps.includes(app)) refuse("app_not_installed");
    if (!adminSpace(space).hideable.includes(app)) refuse("app_without_menus");
    const dossier = dossierOf(space);
    const others = dossier.hiddenApps.filter((slug) => slug !== app);
    dossiers(platform).change(dossier, { hiddenApps: hidden ? [...others, app] : others });
    note(space.subdomain, hidden ? "app_hidden" : "app_shown", { message: app, actor: person.name });
    return adminSpace(space);
  }),
  post("/admin/spaces/:id/apps/uninstall", uninstallAppSchema, ({ app, confirm }, { person, params }) => {
    const space = spaceFor(person, params.id);
    mustBe(space, "active");
    if (confirm.toLowerCase() !== space.subdomain) refuse("confirm_mismatch", undefined, 422);
    if (!space.apps.includes(app)) refuse("app_not_installed");
    if (isChangingApps(space)) refuse("install_in_progress");
    const { solution, apps } = uninstallBlockers(space, app);
    if (solution) refuse("app_in_solution");
    if (apps.length) refuse("app_in_use", { by: apps });
    start(space, "apps_uninstall", [app], person);
    return adminSpace(space);
  }),
  post("/admin/app-requests/:id/reject", rejectAppRequestSchema, ({ note: why }, { person, params }) => {
    admin(person);
    const request = pending(params.id);
    appRequests(platform).change(request, { status: "rejected", note: why, handledBy: person.name });
    const message = `${request.apps.join(", ")}\n${why}`;
    note(request.subdomain, "apps_request_rejected", { message, actor: person.name });
  }),
];
