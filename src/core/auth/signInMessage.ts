import { observable } from "@/core/observable";
import type { IssueConnexion } from "./signInReturn";

/** Why the last account sign-in did not end signed in: a key below `app.ui.welcome`. */
export type MessageConnexion = "failed" | "denied" | "expired";

const MESSAGES = {
  connecte: null,
  annule: "cancelled",
  refuse: "denied",
  expiree: "expired",
  echec: "failed",
} as const satisfies Record<IssueConnexion["k"], MessageConnexion | "cancelled" | null>;

const message = observable<{ key: MessageConnexion | null }>({ key: null });
export const abonnerMessageConnexion = message.subscribe;
export const lireMessageConnexion = (): MessageConnexion | null => message.get().key;

export const cleMessageConnexion = ({ k }: IssueConnexion): MessageConnexion | "cancelled" | null => MESSAGES[k];

/** Keeps what the sign-in screens must say. "cancelled" is not kept: the caller shows it as a passing notice. */
export function retenirIssueConnexion(issue: IssueConnexion): "cancelled" | null {
  const key = cleMessageConnexion(issue);
  if (key === "cancelled") return key;
  message.set({ key });
  return null;
}

export const signalerEchecConnexion = () => message.set({ key: "failed" });
export const effacerMessageConnexion = () => message.set({ key: null });

export const useMessageConnexion = (): MessageConnexion | null => message.useValue(({ key }) => key);
