import { type StatusTable, useStatus } from "@/erp/framework/record/useStatus";
import { SPACE_TONES } from "@/shell/spaces/tones";
import { StatusPill } from "@/ui/StatusPill";

// Each state as the platform's team sees it: what waits for the team is marked, not what waits for the customer.

const STATUSES = {
  impact: { texts: "incidents.impacts", tones: { blocking: "danger", degraded: "attention", minor: "neutral" } },
  incident: {
    texts: "incidents.teamStatus",
    tones: { new: "attention", in_progress: "info", waiting_customer: "neutral", resolved: "success" },
  },
  request: { texts: "admin.requests.status", tones: { new: "attention", in_progress: "info", done: "success" } },
  appRequest: {
    texts: "admin.space.manage.status",
    tones: { pending: "attention", installed: "success", rejected: "neutral" },
  },
  space: { texts: "admin.status", tones: SPACE_TONES },
  run: {
    texts: "admin.space.runs.status",
    tones: { queued: "neutral", running: "info", succeeded: "success", failed: "danger" },
  },
} as const satisfies Record<string, { texts: string; tones: StatusTable }>;
type Kind = keyof typeof STATUSES;

const DOTTED: readonly Kind[] = ["impact", "space"];

export const useTeamStatus = (of: Kind) => useStatus(STATUSES[of].texts, STATUSES[of].tones);

export function TeamPill({ of, state, size = "sm" }: { of: Kind; state: string; size?: "sm" | "md" }) {
  return <StatusPill {...useTeamStatus(of)(state)} size={size} dot={DOTTED.includes(of)} />;
}
