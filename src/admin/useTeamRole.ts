import { ADMIN_ROLES } from "@/contract/admin";
import { useAuth } from "@/core/auth";

/** Only administrators act on spaces and their apps; the others of the team look on. */
export function useTeamRole(): { isAdmin: boolean } {
  const { principal } = useAuth();
  return { isAdmin: principal?.kind === "account" && principal.roles.includes(ADMIN_ROLES[0]) };
}
