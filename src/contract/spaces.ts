import type { AppSlug, CatalogApp, CatalogAvailability, Category, Pricing, Solution } from "./catalogue";
import type { SpaceStatus } from "./mobile";

// What an account holder reads of the platform.

export const PROVISIONING_STEPS = ["database", "apps", "settings", "access"] as const;
export type ProvisioningStep = (typeof PROVISIONING_STEPS)[number];

/** The space's Mirovia card, as the platform last knew it. */
export type SpaceCard = {
  mvCardPresent: boolean;
  mvCardMasked: string | null;
  mvCardAction: "confirmer" | "renouveler" | null; // what the owner is asked for
  mvCardStatus: "verifiee" | "non_verifiee" | "a_renouveler" | null;
  mvCardSource: "carte" | "abonnement" | null; // what opened the free access
};

/** The company's data, as their owner confirmed them. Those that came from Mirovia have an id there. */
export type SpaceLegal = {
  mvCompanyId?: string | null;
  confirmedAt?: string | null;
  modified?: boolean;
  rccm?: string;
};

export type Space = SpaceCard & {
  id: string;
  subdomain: string;
  companyName: string;
  status: SpaceStatus;
  solution: string | null;
  apps: AppSlug[];
  installing: AppSlug[];
  createdAt: string;
  step: ProvisioningStep | null;
  progress: { current: string; done: number; total: number } | null; // current: "core", "tools" or an app
  legal: SpaceLegal | null;
};

export type PlatformCatalog = {
  solutions: readonly Solution[];
  categories: readonly Category[];
  apps: readonly CatalogApp[];
  pricing: Pricing;
  availability: CatalogAvailability;
  mirovia?: {
    carteSansNumero: boolean; // the account's card needs no number
    lienCarte: string;
    lectureMobileNative: boolean;
    lectureMobile: boolean;
    raccordement: boolean;
    verificationCarteApp: boolean;
  };
};

/** An employee signed in on a phone. */
export type MobileSession = {
  id: string;
  name: string;
  login: string;
  deviceName: string | null;
  lastSeenAt: string;
};
