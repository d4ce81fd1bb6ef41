import type { Principal, SpaceUserPrincipal } from "@/contract/mobile";

const byLogin = ({ space, login }: SpaceUserPrincipal) => `space:${space.subdomain}:${login}`;

/** The same for all sessions of one person, whose principal keys may differ. */
export function outboxIdentity(principal: Principal | null | undefined, key: string): string {
  if (principal?.kind !== "space_user") return key;
  return principal.uid ? `space:${principal.space.id}:${principal.uid}` : byLogin(principal);
}

/** What else the person's outbox may have been kept under, before the `uid` was known. */
export const outboxAliases = (principal: Principal | null | undefined): string[] =>
  principal?.kind === "space_user" && principal.uid ? [byLogin(principal)] : [];
