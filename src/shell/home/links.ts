import type { Href } from "expo-router";
import type { DashboardTab } from "@/contract/accueil";
import type { DomainManifest } from "@/shell/domains/manifests";
import { appHref, domainForApp } from "@/shell/domains/registry";

export const dashboardHref = (space: string, app: string): Href => ({
  pathname: "/erp/[space]/accueil/tableau/[app]",
  params: { space, app },
});
export const dashboardsHref = (space: string): Href => ({
  pathname: "/erp/[space]/accueil/tableaux",
  params: { space },
});

type AppLink = { href: Href; manifest?: DomainManifest };

/** Where a figure or a thing to do leads: its app's dashboard or its app's screens, whichever there is, the preferred one first. */
export function appLink(
  app: string,
  space: string,
  domains: DomainManifest[],
  dashboards: DashboardTab[] = [],
  prefer: "dashboard" | "domain" = "domain",
): AppLink | undefined {
  const manifest = domainForApp(app, domains);
  const domain = manifest && { href: appHref(manifest, app, space), manifest };
  const dashboard = dashboards.some((tab) => tab.app === app) ? { href: dashboardHref(space, app) } : undefined;
  return prefer === "dashboard" ? (dashboard ?? domain) : (domain ?? dashboard);
}
