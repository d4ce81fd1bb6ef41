import { en } from "./en";
import { fr, type Texts } from "./fr";

export type Locale = "fr" | "en";
export type { Texts };

export const MESSAGES: Record<Locale, Texts> = { fr, en };

/** The names of the domains that have texts of their own below `erp`. */
export const ERP_MESSAGE_DOMAINS = Object.keys(fr.erp) as (keyof Texts["erp"])[];
