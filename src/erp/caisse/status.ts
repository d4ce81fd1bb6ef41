import type { CaisseOrderState, CaisseSessionState } from "@/contract/caisse";
import { useStatus } from "@/erp/framework";
import type { Tone } from "@/ui/theme";

const ORDERS = {
  draft: "info",
  paid: "success",
  done: "success",
  invoiced: "info",
  cancel: "neutral",
} satisfies Record<CaisseOrderState, Tone>;

const SESSIONS = {
  opened: "success",
  opening_control: "info",
  closing_control: "info",
  closed: "neutral",
} satisfies Record<CaisseSessionState, Tone>;

export const useOrderStatus = () => useStatus("erp.caisse.ticket.states", ORDERS);
export const useSessionStatus = () => useStatus("erp.caisse.sessions.states", SESSIONS);
