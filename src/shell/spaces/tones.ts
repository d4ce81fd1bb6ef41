import type { SpaceStatus } from "@/contract/mobile";
import type { Tone } from "@/ui/theme";

export const SPACE_TONES = {
  active: "success",
  provisioning: "info",
  failed: "attention",
  suspended: "neutral",
} as const satisfies Record<SpaceStatus, Tone>;

export const INCIDENT_TONES = {
  new: "info",
  in_progress: "info",
  waiting_customer: "attention",
  resolved: "success",
} as const satisfies Record<string, Tone>;

export const IMPACT_TONES = {
  blocking: "danger",
  degraded: "attention",
  minor: "neutral",
} as const satisfies Record<string, Tone>;

export const REQUEST_TONES = {
  pending: "info",
  installed: "success",
  rejected: "attention",
} as const satisfies Record<string, Tone>;
