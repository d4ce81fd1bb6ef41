import type { CaisseOrderState, CaisseSessionState } from "@/contract/caisse";
import type { Tone } from "@/ui/theme";

export const ORDER_TONES = {
  draft: "info",
  paid: "success",
  done: "success",
  invoiced: "info",
  cancel: "neutral",
} satisfies Record<CaisseOrderState, Tone>;

export const SESSION_TONES = {
  opened: "success",
  opening_control: "info",
  closing_control: "info",
  closed: "neutral",
} satisfies Record<CaisseSessionState, Tone>;
