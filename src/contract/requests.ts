import { z } from "zod";
import { APP_SLUGS, type AppSlug } from "./catalogue";
import { emptyOr } from "./fields";

// What an account holder asks of the platform's team: more apps for a space, or work made to measure.

export const APP_REQUEST_STATUSES = ["pending", "installed", "rejected"] as const;
export type AppRequestStatus = (typeof APP_REQUEST_STATUSES)[number];

const wantedApps = z
  .array(z.enum(APP_SLUGS, "apps_required"), "apps_required")
  .min(1, "apps_required")
  .max(APP_SLUGS.length, "apps_required");
export const appRequestSchema = z.object({
  apps: wantedApps,
  message: z.string().trim().max(1000, "message_too_long").default(""),
});
export type AppRequest = {
  id: string;
  spaceId: string;
  apps: AppSlug[];
  status: AppRequestStatus;
  note: string | null; // why it was refused
  reference: string;
  createdAt: string;
};

// What the team does with a space's apps
export const installAppsSchema = z.object({ apps: wantedApps, requestId: z.uuid().optional() });
export const upgradeModulesSchema = z.object({ apps: z.array(z.enum(APP_SLUGS)).max(APP_SLUGS.length).default([]) });
export const rejectAppRequestSchema = z.object({ note: z.string().trim().max(500, "note_too_long").default("") });
/** `confirm`: the space's subdomain, typed again. */
export const uninstallAppSchema = z.object({ app: z.enum(APP_SLUGS), confirm: z.string().trim().max(100) });
export const appVisibilitySchema = z.object({ app: z.enum(APP_SLUGS), hidden: z.boolean() });
export const RUN_KINDS = ["apps_install", "apps_uninstall", "modules_upgrade"] as const;
export const RUN_STATUSES = ["queued", "running", "succeeded", "failed"] as const;

export const REQUEST_TOPICS = ["metier", "adaptation", "donnees", "autre"] as const;
export type RequestTopic = (typeof REQUEST_TOPICS)[number];
export const REQUEST_STATUSES = ["new", "in_progress", "done"] as const;
export type RequestStatus = (typeof REQUEST_STATUSES)[number];

const required = (max: number, code: string) => z.string().trim().min(2, code).max(max, code);
export const specificRequestSchema = z
  .object({
    topic: z.enum(REQUEST_TOPICS, "topic_required"),
    activity: required(80, "activity_required"),
    message: z.string().trim().min(20, "message_too_short").max(2000, "message_too_long"),
    name: required(80, "name_required"),
    company: z.string().trim().max(80).default(""),
    city: z.string().trim().max(60).default(""),
    email: emptyOr("email_invalid", (text) => z.email().safeParse(text).success).default(""),
    phone: emptyOr("phone_invalid", (text) => /^\+?[\d ().-]{9,20}$/.test(text)).default(""),
  })
  .refine(({ email, phone }) => email || phone, { error: "contact_required", path: ["email"] });
export type SpecificRequest = z.output<typeof specificRequestSchema>;
