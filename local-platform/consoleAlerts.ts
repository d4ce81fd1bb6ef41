// What the platform's team is told, and what runs on the platform now.
import {
  type AdminNotifications,
  type AlertKind,
  type LiveOperation,
  NOTIFIED_EVENTS,
  type TeamAlert,
} from "../src/contract/admin";
import { type IncidentEntry, incidentReference } from "../src/contract/incidents";
import { now } from "./clock";
import { appsOf, catchUp, dossierOf, events, runStatusOf, runs } from "./consoleSpaces";
import { type Incident, incidents } from "./incidents";
import { latest } from "./lists";
import { appRequests, customRequests, preparationOf, shownRequest } from "./owners";
import { type Person, people, platform, spaceOf, statusOf } from "./people";
import { type Row, table } from "./store";
import { uuidOf } from "./uuids";

const DAY = 86_400_000; // milliseconds
const SHOWN_FOR = 15 * DAY;

const seen = table<Row & { who: string; at: string }>("alerts-seen");
/** An app or a trade that is being hidden from all spaces, or brought back. */
export const referentials = table<Row & { entry: "app" | "solution"; slug: string; enabled: boolean; endsAt: number }>(
  "referential",
);

const BLANK = {
  open: false,
  space: null,
  others: 0,
  apps: [],
  actor: null,
  reference: null,
  topic: null,
  step: null,
  incident: null,
  activity: null,
};
const nameOf = (subdomain: string) => {
  const { id, companyName } = spaceOf(subdomain);
  return { id, subdomain, companyName };
};

const ofEvents = (): TeamAlert[] =>
  events(platform)
    .where(({ type }) => (NOTIFIED_EVENTS as readonly string[]).includes(type))
    .map((event) => {
      const { id, type, step, actor, subdomain, others, createdAt } = event;
      const isOpen = type === "failed" && !!subdomain && statusOf(spaceOf(subdomain)) === "failed";
      const space = subdomain ? nameOf(subdomain) : null;
      const about = { space, others, apps: appsOf(event), actor, step: type === "failed" ? step : null };
      return { ...BLANK, kind: type as AlertKind, id: uuidOf("event", id), at: createdAt, open: isOpen, ...about };
    });

function kindOf({ kind, fromTeam, status }: IncidentEntry, place: number): AlertKind | null {
  if (kind === "status") return fromTeam && status === "resolved" ? "incident_resolved" : null;
  if (fromTeam) return "incident_answered";
  return place === 0 ? "incident_new" : "incident_reply";
}
function ofIncident(incident: Incident): TeamAlert[] {
  const { id, title, subdomain, entries, awaitsTeam } = incident;
  const last = entries.findLast((entry) => entry.kind === "message" && !entry.fromTeam);
  return entries.flatMap((entry, place) => {
    const kind = kindOf(entry, place);
    if (!kind) return [];
    const about = { reference: incidentReference(id), incident: { id: uuidOf("incident", id), title } };
    const standing = { open: awaitsTeam && entry === last, space: nameOf(subdomain), actor: entry.authorName };
    return { ...BLANK, kind, id: entry.id, at: entry.createdAt, ...standing, ...about };
  });
}

const ofRequests = (): TeamAlert[] => [
  ...appRequests(platform)
    .all()
    .map((request) => {
      const { id, reference, apps, status, createdAt } = shownRequest(request);
      const about = { space: nameOf(request.subdomain), apps, actor: request.requestedBy, reference };
      return { ...BLANK, kind: "apps_requested" as const, id, at: createdAt, open: status === "pending", ...about };
    }),
  ...customRequests(platform)
    .all()
    .map(({ id, topic, activity, name, status, createdAt }) => ({
      ...BLANK,
      kind: "request_new" as const,
      id: uuidOf("request", id),
      at: createdAt,
      open: status === "new",
      actor: name,
      reference: requestReference(id),
      topic,
      activity,
    })),
];
export const requestReference = (id: number) => `DS-${String(id).padStart(4, "0")}`;

function live(): LiveOperation[] {
  const spaces = [...people.spaces.values()];
  return [
    ...spaces
      .filter((space) => statusOf(space) === "provisioning")
      .map((space) => ({
        kind: "provisioning" as const,
        space: { id: space.id, subdomain: space.subdomain },
        ...preparationOf(space),
        since: space.startedAt ?? space.createdAt,
        attempts: dossierOf(space).attempts,
      })),
    ...runs(platform)
      .all()
      .flatMap((run) => {
        const status = runStatusOf(run);
        if (status !== "queued" && status !== "running") return [];
        const since = status === "queued" ? run.queuedAt : new Date(run.startsAt).toISOString();
        const space = { id: spaceOf(run.subdomain).id, subdomain: run.subdomain };
        return { kind: "run" as const, space, run: run.kind, number: run.id, status, since, others: 0 };
      }),
    ...referentials(platform)
      .where(({ endsAt }) => endsAt > now().getTime())
      .map(({ entry, slug, enabled }) => ({ kind: "referential" as const, entry, slug, enabled })),
  ];
}

const markOf = ({ id }: Person) => seen(platform).where(({ who }) => who === id)[0];

export function notificationsFor(person: Person): AdminNotifications {
  for (const space of people.spaces.values()) catchUp(space);
  const start = now().getTime() - SHOWN_FOR;
  const items = [...ofEvents(), ...incidents(platform).all().flatMap(ofIncident), ...ofRequests()]
    .filter(({ at, kind, open }) => Date.parse(at) > start || (open && kind === "apps_requested")) // their only list
    .sort(latest(({ at }) => at));
  const seenAt = markOf(person)?.at ?? new Date(now().getTime() - DAY).toISOString();
  return { unread: items.filter(({ at }) => at > seenAt).length, seenAt, items, live: live() };
}

export function markSeen(person: Person): void {
  const at = now().toISOString();
  const mark = markOf(person);
  if (mark) seen(platform).change(mark, { at });
  else seen(platform).add({ who: person.id, at });
}
