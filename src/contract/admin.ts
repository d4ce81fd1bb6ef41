import type { AppSlug } from "./catalogue";
import type { INCIDENT_FILTERS, IncidentDetail, IncidentImpact, IncidentRecord, IncidentStatus } from "./incidents";
import type { SpaceStatus } from "./mobile";
import type {
  AppRequest,
  AppRequestStatus,
  RequestStatus,
  RequestTopic,
  RUN_KINDS,
  RUN_STATUSES,
  SpecificRequest,
} from "./requests";
import type { ProvisioningStep, Space, SpaceCard } from "./spaces";

// The platform team's console: what it reads of every customer. Its writes are in the contracts of requests and incidents.

/** The first may act on spaces and their apps. */
export const ADMIN_ROLES = ["tembra_admin", "tembra_support"] as const;

/** Of a space's journal: what the team is told. */
export const NOTIFIED_EVENTS = [
  "requested",
  "active",
  "failed",
  "retried",
  "suspended",
  "resumed",
  "apps_installed",
  "apps_install_failed",
  "apps_request_rejected",
  "modules_upgraded",
  "modules_upgrade_failed",
  "app_disabled",
  "app_enabled",
  "apps_uninstalled",
  "apps_uninstall_failed",
  "app_hidden",
  "app_shown",
] as const;
export const INCIDENT_NOTIFICATIONS = [
  "incident_new",
  "incident_reply",
  "incident_answered",
  "incident_resolved",
] as const;
export const FAILURE_NOTIFICATIONS: readonly AlertKind[] = [
  "failed",
  "apps_install_failed",
  "apps_uninstall_failed",
  "modules_upgrade_failed",
];
export type AlertKind =
  (typeof NOTIFIED_EVENTS)[number] | (typeof INCIDENT_NOTIFICATIONS)[number] | "apps_requested" | "request_new";

type SpaceName = { id: string; subdomain: string; companyName: string };
export type TeamAlert = {
  kind: AlertKind;
  id: string; // of its kind; of the request itself where there is one
  at: string;
  open: boolean; // still waits for the team
  space: SpaceName | null;
  others: number; // further spaces that it is about
  apps: string[];
  actor: string | null;
  reference: string | null;
  topic: RequestTopic | null;
  step: ProvisioningStep | null; // where a preparation stopped
  incident: { id: string; title: string } | null;
  activity: string | null;
};

type Address = Pick<SpaceName, "id" | "subdomain">;
export type RunKind = (typeof RUN_KINDS)[number];
export type RunStatus = (typeof RUN_STATUSES)[number];
export type LiveOperation =
  | {
      kind: "provisioning";
      space: Address;
      step: ProvisioningStep | null;
      progress: { done: number; total: number } | null;
      since: string;
      attempts: number;
    }
  | {
      kind: "run";
      space: Address;
      run: RunKind;
      number: number;
      status: "queued" | "running";
      since: string;
      others: number; // further spaces queued with it
    }
  | { kind: "referential"; entry: "solution" | "app"; slug: string; enabled: boolean }; // hidden from, or back in, all spaces
export type AdminNotifications = {
  unread: number; // at the head of the items
  seenAt: string;
  items: TeamAlert[];
  live: LiveOperation[];
};

export type IncidentFilter = (typeof INCIDENT_FILTERS)[number];
/** `unread`: the customer's last message waits for an answer. */
export type AdminIncident = IncidentRecord & { impact: IncidentImpact; handledBy: string | null };
export type AdminIncidentList = { items: AdminIncident[]; counts: Record<IncidentFilter, number> };
export type AdminIncidentDetail = IncidentDetail & { handledBy: string | null; reporterName: string };

export type CustomerRequest = Pick<SpecificRequest, "topic" | "activity" | "name" | "company" | "message"> & {
  id: string;
  reference: string;
  createdAt: string;
  status: RequestStatus;
};
export type CustomerRequestDetail = CustomerRequest &
  Pick<SpecificRequest, "city" | "email" | "phone"> & {
    userId: string | null; // null: sent without an account
    handledBy: string | null;
    position?: number; // in the list; an answer to a write lacks it
  };

export const SPACE_FILTERS = ["all", "provisioning", "failed", "active", "suspended"] as const;
export type SpaceFilter = (typeof SPACE_FILTERS)[number];
export const ADMIN_PAGE_SIZE = 20;
export type AdminSpaceRow = SpaceName &
  Pick<SpaceCard, "mvCardPresent" | "mvCardMasked"> & {
    status: SpaceStatus;
    solution: string | null;
    owner: { name: string };
    pendingRequests: number;
    openIncidents: number;
    activeRuns: number;
  };
export type AdminSpacePage = {
  items: AdminSpaceRow[];
  total: number;
  page: number; // from 1
  pageSize: number;
  counts: Record<SpaceFilter, number>;
};

export type SpaceAppRequest = Pick<AppRequest, "id" | "reference" | "apps" | "createdAt" | "note"> & {
  status: AppRequestStatus;
  requestedBy: string;
  message: string;
  handledBy: string | null;
  updatedAt: string;
};
export type SpaceRun = {
  id: string;
  kind: RunKind;
  number: number;
  status: RunStatus;
  apps: string[];
  actor: string | null; // null: taken up again after a restart
  queuedAt: string | null;
  error: string | null;
};
export type SpaceEvent = {
  id: string;
  type: string;
  step: ProvisioningStep | null;
  message: string | null; // of an app's event: the apps with commas, then lines of text
  actor: string | null;
  createdAt: string;
};
export type SpaceIncident = Pick<AdminIncident, "id" | "title" | "reference" | "impact" | "unread"> & {
  status: IncidentStatus;
};
export type AdminSpace = SpaceName &
  Omit<SpaceCard, "mvCardAction"> &
  Pick<Space, "solution" | "apps" | "installing" | "createdAt" | "step" | "progress" | "legal"> & {
    status: SpaceStatus;
    city: string;
    locale: "fr" | "en";
    currency: "USD" | "CDF";
    owner: { name: string; email: string };
    monthlyUsd: number;
    provisionedAt: string | null;
    suspendedAt: string | null;
    attempts: number;
    lastError: string | null;
    removing: AppSlug[];
    hiddenApps: AppSlug[];
    hideable: AppSlug[]; // have menus of their own
    upgrading: boolean;
    mvCard: string | null;
    mvCardAt: string | null;
    mvCardVerifiedAt: string | null;
    mvCardLevel: "en_verification" | "verifiee" | null;
    mvCardShared: number; // other spaces with the same card
    appRequests: SpaceAppRequest[];
    runs: SpaceRun[];
    events: SpaceEvent[];
    incidents: SpaceIncident[];
  };

/** Something is under way in it that will soon look different. */
export const isSpaceBusy = (space: AdminSpace | undefined): boolean =>
  !!space &&
  (space.status === "provisioning" ||
    space.upgrading ||
    space.installing.length + space.removing.length > 0 ||
    space.runs.some(({ status }) => status === "queued" || status === "running"));
