import type { Principal } from "@/contract/mobile";
import { useAuth } from "@/core/auth";
import { usePushLaunch } from "@/shell/push/pushState";
import { useOnboardingSeen } from "./seen";

export type Profile = "entrepreneur" | "employee" | "team";
export const profileOf = (principal: Principal): Profile => {
  if (principal.kind === "space_user") return "employee";
  return principal.isTeam ? "team" : "entrepreneur";
};

/** Is the presentation due at this start? A tapped notification goes before it. */
export function useOnboardingGate(): { ready: boolean; show: boolean } {
  const { principal } = useAuth();
  const seen = useOnboardingSeen(principal);
  const { checked, pending } = usePushLaunch();
  if (!principal || seen) return { ready: true, show: false }; // whoever has seen it waits for nothing
  const ready = seen !== null && checked;
  return { ready, show: ready && !pending };
}
