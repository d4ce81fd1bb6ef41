import { z } from "zod";
import { APP_SLUGS, type AppSlug } from "./catalogue";

export const INCIDENT_STATUSES = ["new", "in_progress", "waiting_customer", "resolved"] as const;
export type IncidentStatus = (typeof INCIDENT_STATUSES)[number];
export const INCIDENT_IMPACTS = ["blocking", "degraded", "minor"] as const;
export type IncidentImpact = (typeof INCIDENT_IMPACTS)[number];
/** Of the platform team's list; the platform decides what is to do. */
export const INCIDENT_FILTERS = ["todo", ...INCIDENT_STATUSES, "all"] as const;

export const MAX_ATTACHMENTS = 6;
export const MAX_UPLOAD_MB = 8;
export const UPLOAD_TYPES = ["image/png", "image/jpeg", "image/webp", "application/pdf"];

const attachments = z.array(z.uuid()).max(MAX_ATTACHMENTS, "too_many_attachments").default([]);
const message = z.string().trim().max(4000, "message_too_long").default("");

export const reportIncidentSchema = z.object({
  title: z.string().trim().min(5, "title_too_short").max(120, "title_too_long"),
  app: z.enum(APP_SLUGS).nullable().default(null), // null: the space in general
  impact: z.enum(INCIDENT_IMPACTS).default("degraded"),
  body: z.string().trim().min(10, "problem_too_short").max(4000, "message_too_long"),
  attachments,
});

const saysSomething = ({ body, attachments: files }: { body: string; attachments: string[] }) =>
  body !== "" || files.length > 0;
const EMPTY = { error: "message_empty", path: ["body"] };
const reply = z.object({ body: message, attachments });
export const incidentReplySchema = reply.refine(saysSomething, EMPTY);
export const teamReplySchema = reply
  .extend({ status: z.enum(INCIDENT_STATUSES).optional() }) // what the incident becomes with it
  .refine(saysSomething, EMPTY);
export const incidentStatusSchema = z.object({ status: z.enum(INCIDENT_STATUSES) });

export const incidentReference = (number: number): string => `INC-${String(number).padStart(4, "0")}`;

export type StoredFile = { id: string; filename: string; mimeType: string };
/** As a list shows it. */
export type IncidentRecord = {
  id: string;
  reference: string;
  title: string;
  status: IncidentStatus;
  unread: boolean; // the platform team wrote something that wasn't read yet
  lastMessageAt: string;
  space: { id: string; subdomain: string; companyName: string };
};
export type IncidentEntry = {
  id: string;
  kind: "message" | "status";
  fromTeam: boolean;
  authorName: string;
  status?: IncidentStatus | null;
  body: string;
  attachments: StoredFile[];
  createdAt: string;
};
export type IncidentDetail = IncidentRecord & {
  impact: IncidentImpact;
  app: AppSlug | null;
  createdAt: string;
  entries: IncidentEntry[];
};
