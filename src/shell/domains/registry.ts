/*
 * Answers what a space can open and how to show it, by joining the apps and built-ins of its
 * context with the manifests and icon tables. availableDomains narrows the full list first;
 * appEntries then matches each app against that narrowed list, and groupEntries sorts the tiles
 * into the grid. The href functions fill a manifest's route with the space.
 */
import type { Href } from "expo-router";
import { ERP_BUILTINS, type ErpContext } from "@/contract/answers";
import type { Icon } from "@/ui/icon";
import { ANY_APP_ICON, APP_GROUPS, APP_ICONS, APPS, type AppGroup, DOMAIN_ICONS, OVERVIEW_ICON } from "./apps";
import { type DomainManifest, ERP_DOMAINS } from "./manifests";

export type Offer = Pick<ErpContext, "apps" | "builtins">;
/** A tile of the home's app grid. Without a manifest, the app has no screens here. */
export type AppEntry = {
  key: string;
  app: string;
  group: AppGroup;
  icon: Icon;
  labelKey: string;
  /**
   * Also missing when the domain exists but the space does not offer it.
   */
  manifest?: DomainManifest;
};

/**
 * Used in place of an app's name for the dashboard that spans them; it has its own text and icon.
 */
const OVERVIEW = "ensemble";

const covers = ({ apps, slug }: DomainManifest, app: string) =>
  apps === "builtin" ? slug === app : apps.includes(app);

export const isBuiltin = (slug: string): boolean => (ERP_BUILTINS as readonly string[]).includes(slug);
/**
 * Looks among all domains, offered or not.
 */
export const getDomain = (slug: string): DomainManifest | undefined => visibleDomain(slug, ERP_DOMAINS);

/** The domains that a space offers, in the app's order. */
export const availableDomains = ({ apps, builtins }: Offer): DomainManifest[] =>
  ERP_DOMAINS.filter(({ apps: own, slug }) =>
    own === "builtin" ? isBuiltin(slug) && builtins.includes(slug) : own.some((app) => apps.includes(app)),
  );
/**
 * Without a context yet, no domain is offered.
 */
export const domainsOf = (context: Offer | undefined): DomainManifest[] => (context ? availableDomains(context) : []);

export const visibleDomain = (slug: string, domains: DomainManifest[]): DomainManifest | undefined =>
  domains.find((domain) => domain.slug === slug);
/**
 * The first match wins, so the order of the domains decides if two cover one app.
 */
export const domainForApp = (app: string, domains: DomainManifest[]): DomainManifest | undefined =>
  domains.find((domain) => covers(domain, app));

/**
 * The cast is needed because routes from manifests are plain strings, which expo-router's typed
 * Href does not take.
 */
const inSpace = (pathname: string, space: string) => ({ pathname, params: { space } }) as unknown as Href;
/**
 * `comptabilite` has its own screen in `facturation`; an app without one opens the domain's first
 * screen.
 */
export const appRoute = ({ appRoutes, route }: DomainManifest, app: string): string => appRoutes[app] ?? route;
export const domainHref = ({ route }: DomainManifest, space: string): Href => inSpace(route, space);
export const appHref = (domain: DomainManifest, app: string, space: string): Href =>
  inSpace(appRoute(domain, app), space);

export const domainIcon = ({ icon }: DomainManifest): Icon => DOMAIN_ICONS[icon] ?? ANY_APP_ICON;
/**
 * Built-ins have their texts with the home screen, the other apps in the catalogue.
 */
export const appLabelKey = (app: string): string =>
  isBuiltin(app) ? `erp.accueil.builtins.${app}` : `catalog.apps.${app}.name`;
export const dashboardLabelKey = (app: string): string =>
  app === OVERVIEW ? "erp.accueil.dashboard.overview" : appLabelKey(app);
export const dashboardIcon = (app: string): Icon | undefined => (app === OVERVIEW ? OVERVIEW_ICON : APP_ICONS[app]);

/** One entry for each app that the space lists, in its order. */
export function appEntries(context: Offer): AppEntry[] {
  const domains = availableDomains(context);
  return [...context.apps, ...context.builtins].map((app) => {
    // Matched against the offered domains alone, so a tile does not lead to one that the space
    // lacks.
    const manifest = domainForApp(app, domains);
    return {
      key: `app:${app}`,
      app,
      group: APPS[app]?.group ?? "operations",
      icon: APPS[app]?.icon ?? (manifest ? domainIcon(manifest) : ANY_APP_ICON),
      labelKey: appLabelKey(app),
      manifest,
    };
  });
}

/**
 * The groups follow APP_GROUPS, the tiles keep their order within each, and empty groups are
 * dropped.
 */
export const groupEntries = (entries: AppEntry[]): { group: AppGroup; entries: AppEntry[] }[] =>
  APP_GROUPS.map((group) => ({ group, entries: entries.filter((entry) => entry.group === group) })).filter(
    ({ entries: own }) => own.length,
  );
