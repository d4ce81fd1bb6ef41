import { z } from "zod";
import { SPACE_DOMAIN } from "./spaceDomain";

// Who is signed in, and how an employee signs in to a space.

export const MOBILE_ACCESS_TTL_SECONDS = 900;
export const MOBILE_LOGIN_MAX_ATTEMPTS = 5;
export const MOBILE_LOGIN_WINDOW_MINUTES = 15;

export const SPACE_STATUSES = ["provisioning", "active", "failed", "suspended"] as const;
export type SpaceStatus = (typeof SPACE_STATUSES)[number];

/** A space as a signed-in person's list shows it. */
export type SpaceSummary = {
  id: string;
  subdomain: string;
  companyName: string;
  status: SpaceStatus;
  solution: string | null;
  apps?: string[];
  mvCardMissing: boolean;
  mvCardAction: "confirmer" | "renouveler" | null;
};

export type AccountPrincipal = {
  kind: "account";
  id: string;
  name: string;
  email: string;
  roles: string[];
  isTeam: boolean;
  spaces: SpaceSummary[];
};
export type SpaceUserPrincipal = { kind: "space_user"; name: string; login: string; uid?: number; space: SpaceSummary };
export type Principal = AccountPrincipal | SpaceUserPrincipal;

/** Does the answer say who is signed in? Another one may be JSON too: {"message":"maintenance"}. */
export function isPrincipal(answer: unknown): answer is Principal {
  const { kind, spaces, space } = (answer ?? {}) as Record<string, unknown>;
  return kind === "account" ? Array.isArray(spaces) : kind === "space_user" && typeof space === "object" && !!space;
}

/** "Pharmacie-Du-Lac.<space domain>" → "pharmacie-du-lac" */
const subdomainOf = (typed: string) => {
  const name = typed.trim().toLowerCase();
  return name.endsWith(`.${SPACE_DOMAIN}`) ? name.slice(0, -SPACE_DOMAIN.length - 1) : name;
};

export const mobileLoginSchema = z.object({
  space: z
    .string("space_required")
    .transform(subdomainOf)
    .pipe(z.string().min(1, "space_required").max(63, "space_not_found")),
  login: z.string("login_required").trim().min(1, "login_required").max(200, "invalid_credentials"),
  password: z.string("password_required").min(1, "password_required").max(500, "invalid_credentials"),
  deviceName: z.string().trim().max(80).optional(),
  locale: z.enum(["fr", "en"]).optional(),
});

export const mobileRefreshSchema = z.object({
  refreshToken: z.string("session_revoked").min(10, "session_revoked").max(200, "session_revoked"),
});

export type Renewal = { accessToken: string; refreshToken: string; expiresIn: number };
export type SpaceSignIn = Renewal & { principal: SpaceUserPrincipal };
