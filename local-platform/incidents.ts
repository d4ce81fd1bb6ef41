// Incidents: what an account holder reports, and the thread with the platform's team.
import {
  type IncidentDetail,
  type IncidentEntry,
  type IncidentRecord,
  type IncidentStatus,
  incidentReference,
  incidentReplySchema,
  reportIncidentSchema,
  type StoredFile,
} from "../src/contract/incidents";
import { now } from "./clock";
import { fileOf } from "./files";
import { latest } from "./lists";
import { owner, ownSpace } from "./owners";
import { type Person, platform, type Space, spaceOf } from "./people";
import { refuse } from "./refusals";
import { get, post, type Route } from "./routes";
import { type Row, table } from "./store";
import { rowOf, uuidOf } from "./uuids";

export type Incident = Row &
  Pick<IncidentDetail, "title" | "status" | "impact" | "app" | "createdAt" | "lastMessageAt" | "entries"> & {
    subdomain: string;
    reporter: string;
    handledBy: string | null;
    isUnread: boolean; // by the account holder
    awaitsTeam: boolean;
  };
export const incidents = table<Incident>("incident");

type Said = { by: Person; body?: string; files?: StoredFile[]; status?: IncidentStatus };
const isTeamMember = ({ roles }: Person) => roles.length > 0;

/** Adds a message to the thread, and before it the status that it brings. */
export function say(incident: Incident, { by, body = "", files = [], status }: Said): Incident {
  const fromTeam = isTeamMember(by);
  const createdAt = now().toISOString();
  const entry = (more: Partial<IncidentEntry>, place: number): IncidentEntry => ({
    id: uuidOf("entry", incident.id * 1000 + incident.entries.length + place),
    kind: "message",
    fromTeam,
    authorName: by.name,
    body: "",
    attachments: [],
    createdAt,
    ...more,
  });
  const added: IncidentEntry[] = [];
  if (body || files.length) added.push(entry({ body, attachments: files }, 0));
  // Read from a customer, "in_progress" says that they reopened it: an answer that the team waited for doesn't.
  const isTold = fromTeam || incident.status !== "waiting_customer" || status !== "in_progress";
  if (isTold && status && status !== incident.status) added.push(entry({ kind: "status", status }, 1));
  return incidents(platform).change(incident, {
    entries: [...incident.entries, ...added],
    lastMessageAt: createdAt,
    status: status ?? incident.status,
    isUnread: fromTeam,
    awaitsTeam: !fromTeam && status !== "resolved",
    ...(fromTeam && { handledBy: by.name }),
  });
}

export function report(
  space: Space,
  by: Person,
  given: Pick<Incident, "title" | "app" | "impact">,
  said: Omit<Said, "by">,
) {
  const createdAt = now().toISOString();
  const blank = { status: "new", entries: [], createdAt, lastMessageAt: createdAt, handledBy: null } as const;
  const incident = incidents(platform).add({
    ...blank,
    ...given,
    entries: [],
    subdomain: space.subdomain,
    reporter: by.name,
    isUnread: false,
    awaitsTeam: true,
  });
  return say(incident, { by, ...said });
}

export function listed({ id, subdomain, title, status, isUnread, lastMessageAt }: Incident): IncidentRecord {
  const { id: spaceId, companyName } = spaceOf(subdomain);
  const space = { id: spaceId, subdomain, companyName };
  return {
    id: uuidOf("incident", id),
    reference: incidentReference(id),
    title,
    status,
    unread: isUnread,
    lastMessageAt,
    space,
  };
}
export const detailed = (incident: Incident): IncidentDetail => {
  const { impact, app, createdAt, entries } = incident;
  return { ...listed(incident), impact, app, createdAt, entries };
};

function ownIncident(uuid: string | undefined, person: Person): Incident {
  const incident = rowOf(incidents(platform), uuid);
  return incident && owner(person).spaces.includes(incident.subdomain)
    ? incident
    : refuse("incident_not_found", undefined, 404);
}

export const incidentRoutes: Route[] = [
  get("/incidents", null, (_, { person }) =>
    incidents(platform)
      .where(({ subdomain }) => owner(person).spaces.includes(subdomain))
      .sort(latest(({ lastMessageAt }) => lastMessageAt))
      .map(listed),
  ),
  get("/incidents/:id", null, (_, { person, params }) => {
    const incident = ownIncident(params.id, person);
    return detailed(incident.isUnread ? incidents(platform).change(incident, { isUnread: false }) : incident);
  }),
  post("/spaces/:space/incidents", reportIncidentSchema, ({ body, attachments, ...given }, { person, params }) =>
    detailed(report(ownSpace(params.space, person), person, given, { body, files: attachments.map(fileOf) })),
  ),
  post("/incidents/:id/messages", incidentReplySchema, ({ body, attachments }, { person, params }) => {
    const incident = ownIncident(params.id, person);
    const status = incident.status === "new" ? undefined : "in_progress"; // an answer reopens what was solved
    return detailed(say(incident, { by: person, body, files: attachments.map(fileOf), status }));
  }),
  post("/incidents/:id/resolve", null, (_, { person, params }) =>
    detailed(say(ownIncident(params.id, person), { by: person, status: "resolved" })),
  ),
];
