// The console of the platform's team: every customer's spaces, incidents and requests.
import { z } from "zod";
import {
  ADMIN_PAGE_SIZE,
  type AdminIncident,
  type AdminIncidentDetail,
  type AdminIncidentList,
  type AdminSpacePage,
  type CustomerRequest,
  type CustomerRequestDetail,
  type IncidentFilter,
  SPACE_FILTERS,
} from "../src/contract/admin";
import { INCIDENT_FILTERS, incidentStatusSchema, teamReplySchema } from "../src/contract/incidents";
import { REQUEST_STATUSES } from "../src/contract/requests";
import { consoleActionRoutes } from "./consoleActions";
import { markSeen, notificationsFor, requestReference } from "./consoleAlerts";
import { adminSpace, spaceById, spaceRow } from "./consoleSpaces";
import { fileOf } from "./files";
import { detailed, type Incident, incidents, listed, say } from "./incidents";
import { by, latest, matching } from "./lists";
import { appRequests, type CustomRequest, customRequests } from "./owners";
import { isTeam, type Person, people, platform, statusOf } from "./people";
import { refuse } from "./refusals";
import { get, patch, post, type Route } from "./routes";
import { rowOf, uuidOf } from "./uuids";

const team = (person: Person): Person => (isTeam(person) ? person : refuse("permission_denied", undefined, 403));

const IS_IN: Record<IncidentFilter, (incident: Incident) => boolean> = {
  todo: ({ awaitsTeam, status }) => status === "new" || (awaitsTeam && status !== "resolved"),
  new: ({ status }) => status === "new",
  in_progress: ({ status }) => status === "in_progress",
  waiting_customer: ({ status }) => status === "waiting_customer",
  resolved: ({ status }) => status === "resolved",
  all: () => true,
};
const countsOf = <Name extends string, T>(names: readonly Name[], rows: T[], isIn: (name: Name, row: T) => boolean) =>
  Object.fromEntries(names.map((name) => [name, rows.filter((row) => isIn(name, row)).length])) as Record<Name, number>;

const forTeam = (incident: Incident): AdminIncident => {
  const { impact, handledBy, awaitsTeam } = incident;
  return { ...listed(incident), impact, handledBy, unread: awaitsTeam };
};
const detailForTeam = (incident: Incident): AdminIncidentDetail => ({
  ...detailed(incident),
  ...forTeam(incident),
  reporterName: incident.reporter,
});
const incidentFor = (person: Person, id: string | undefined): Incident => {
  team(person);
  return rowOf(incidents(platform), id) ?? refuse("incident_not_found", undefined, 404);
};

const shownRequest = ({ id, topic, activity, name, company, message, createdAt, status }: CustomRequest) =>
  ({
    id: uuidOf("request", id),
    reference: requestReference(id),
    topic,
    activity,
    name,
    company,
    message,
    createdAt,
    status,
  }) satisfies CustomerRequest;
const detailedRequest = (request: CustomRequest): CustomerRequestDetail => {
  const { city, email, phone, userId, handledBy } = request;
  return { ...shownRequest(request), city, email, phone, userId, handledBy };
};
const requestFor = (person: Person, id: string | undefined): CustomRequest => {
  team(person);
  return rowOf(customRequests(platform), id) ?? refuse("request_not_found", undefined, 404);
};

const incidentQuery = z.object({ filter: z.enum(INCIDENT_FILTERS).default("todo"), q: z.string().optional() });
const spaceQuery = z.object({
  page: z.coerce.number().int().min(1).default(1),
  pageSize: z.coerce.number().int().min(1).max(100).default(ADMIN_PAGE_SIZE),
  status: z.enum(SPACE_FILTERS).default("all"),
  q: z.string().optional(),
});

export const consoleRoutes: Route[] = [
  get("/admin/counters", null, (_, { person }) => {
    team(person);
    const spaces = countsOf(SPACE_FILTERS, [...people.spaces.values()], (status, space) => statusOf(space) === status);
    return {
      spaces: { provisioning: spaces.provisioning, failed: spaces.failed },
      incidents: incidents(platform).where(IS_IN.todo).length,
      requests: { new: customRequests(platform).where(({ status }) => status === "new").length },
      appRequests: appRequests(platform).where(({ status }) => status === "pending").length,
    };
  }),
  get("/admin/notifications", null, (_, { person }) => notificationsFor(team(person))),
  post("/admin/notifications/seen", null, (_, { person }) => markSeen(team(person)), { isKeyless: true }),

  get("/admin/incidents", incidentQuery, ({ filter, q }, { person }): AdminIncidentList => {
    team(person);
    const all = incidents(platform).all();
    const found = matching(
      all.filter(IS_IN[filter]),
      { q },
      {
        search: ({ id, title, subdomain, reporter }) => [
          title,
          forTeam(incidents(platform).get(id)).reference,
          subdomain,
          reporter,
        ],
      },
    );
    const time = ({ lastMessageAt }: Incident) => lastMessageAt;
    return {
      items: found.sort(filter === "todo" ? by(time) : latest(time)).map(forTeam),
      counts: countsOf(INCIDENT_FILTERS, all, (name, incident) => IS_IN[name](incident)),
    };
  }),
  get("/admin/incidents/:id", null, (_, { person, params }) => detailForTeam(incidentFor(person, params.id))),
  patch("/admin/incidents/:id", incidentStatusSchema, ({ status }, { person, params }) =>
    detailForTeam(say(incidentFor(person, params.id), { by: person, status })),
  ),
  post("/admin/incidents/:id/messages", teamReplySchema, ({ body, attachments, status }, { person, params }) =>
    detailForTeam(say(incidentFor(person, params.id), { by: person, body, files: attachments.map(fileOf), status })),
  ),

  get("/admin/requests", null, (_, { person }) => {
    team(person);
    const all = customRequests(platform).all();
    return { items: all.sort(latest(({ createdAt }) => createdAt)).map(shownRequest) };
  }),
  get("/admin/requests/:id", null, (_, { person, params }): CustomerRequestDetail => {
    const request = requestFor(person, params.id);
    return { ...detailedRequest(request), position: request.id };
  }),
  patch(
    "/admin/requests/:id",
    z.object({ status: z.enum(REQUEST_STATUSES) }),
    ({ status }, { person, params }): CustomerRequestDetail =>
      detailedRequest(
        customRequests(platform).change(requestFor(person, params.id), { status, handledBy: person.name }),
      ),
  ),

  get("/admin/spaces", spaceQuery, ({ page, pageSize, status, q }, { person }): AdminSpacePage => {
    team(person);
    const all = [...people.spaces.values()].sort(latest(({ createdAt }) => createdAt)).map(spaceRow);
    const isIn = (name: string, row: { status: string }) => name === "all" || row.status === name;
    const found = matching(
      all.filter((row) => isIn(status, row)),
      { q },
      {
        search: ({ companyName, subdomain, owner }) => [companyName, subdomain, owner.name],
      },
    );
    const from = (page - 1) * pageSize;
    const counts = countsOf(SPACE_FILTERS, all, isIn);
    return { items: found.slice(from, from + pageSize), total: found.length, page, pageSize, counts };
  }),
  get("/admin/spaces/:id", null, (_, { person, params }) => {
    team(person);
    return adminSpace(spaceById(params.id));
  }),
  ...consoleActionRoutes,
];
