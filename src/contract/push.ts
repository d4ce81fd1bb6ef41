// Notifications: on the phone, and in the inbox.
import { z } from "zod";

export const PUSH_KINDS = [
  "space_ready",
  "space_failed",
  "apps_installed",
  "apps_install_failed",
  "app_request_handled",
  "incident_reply",
  "incident_status",
  "team_incident_new",
  "team_incident_reply",
  "team_request_new",
  "team_apps_requested",
  "chat_message",
  "activity_assigned",
] as const;
export type PushKind = (typeof PUSH_KINDS)[number];

/** These ring the phone, but the inbox doesn't list them. */
export const PUSH_UNLISTED_KINDS: readonly PushKind[] = ["chat_message"];
export const isUnlistedPushKind = (kind: string): boolean => PUSH_UNLISTED_KINDS.includes(kind as PushKind);

/** The screens that notifications open. */
export const PUSH_ROUTES = {
  incident: (id: string) => `/incidents/${id}`,
  space: (id: string) => `/plateforme/espaces/${id}`,
  adminIncident: (id: string) => `/admin/incidents/${id}`,
  adminRequest: (id: string) => `/admin/demandes/${id}`,
  adminSpace: (id: string) => `/admin/espaces/${id}`,
  chat: (subdomain: string, channelId: number) => `/erp/${subdomain}/discussions/${channelId}`,
  activity: (subdomain: string, activityId: number) => `/activite?space=${subdomain}&activite=${activityId}`,
} as const;

/** What a notification carries for the app, as the platform writes it. */
export type PushPayload = {
  route: string;
  kind: PushKind;
  subdomain?: string;
  messageId?: string; // the notification's id in the inbox
  channelId?: number; // of a chat
};

export const PUSH_PLATFORMS = ["android", "ios", "web"] as const;

const SERVICE_TOKEN = /^Expo(nent)?PushToken\[[\w-]{1,200}\]$/;
const SIMULATED_TOKEN = /^simulated:[\w.-]{8,128}$/;
/** Of a phone that the push service doesn't reach. */
export const isSimulatedPushToken = (token: string): boolean => SIMULATED_TOKEN.test(token);

const localeOf = (value: unknown) =>
  typeof value !== "string" || value === "" ? undefined : /^en/i.test(value) ? "en" : "fr";

export const registerPushDeviceSchema = z.object({
  token: z
    .string("push_token_invalid")
    .trim()
    .max(255, "push_token_invalid")
    .refine((token) => SERVICE_TOKEN.test(token) || isSimulatedPushToken(token), "push_token_invalid"),
  platform: z.enum(PUSH_PLATFORMS, "push_platform_invalid"),
  locale: z.unknown().transform(localeOf).optional(),
});

export const pushPreferencesSchema = z
  .object({ chatMessages: z.boolean().optional(), activityAssigned: z.boolean().optional() })
  .refine((choices) => Object.values(choices).some((choice) => choice !== undefined), "validation_failed");

/** `simulated`: notifications don't reach phones yet. */
export type PushPreferences = { chatMessages: boolean; activityAssigned: boolean; simulated?: boolean };

export type InboxNotification = {
  id: string;
  kind: string; // a newer platform may have others than these
  title: string;
  body: string;
  createdAt: string;
  read: boolean;
  data: { route?: unknown };
};
export type NotificationsPage = { items: InboxNotification[]; nextCursor?: string | null };

export const NOTIFICATIONS_PAGE_SIZE = 30;

export const notificationsQuerySchema = z.object({
  cursor: z
    .string("cursor_invalid")
    .max(200, "cursor_invalid")
    .transform((cursor) => cursor || undefined)
    .optional(),
});

export const markNotificationsReadSchema = z
  .object({ ids: z.array(z.uuid()).max(100).optional(), all: z.literal(true).optional() })
  .refine(({ ids, all }) => all || ids?.length, { error: "notifications_read_empty", path: ["ids"] });
export type MarkNotificationsRead = { ids: string[] } | { all: true };
