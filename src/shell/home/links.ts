import type { Href } from "expo-router";
import type { AccueilKpi, AccueilTodo, DashboardTab } from "@/contract/accueil";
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

/** The same for one of them: what is to be approved has a view of its own on its app's screen. */
export function linkOf(
  { key, app }: Pick<AccueilKpi | AccueilTodo, "key" | "app">,
  space: string,
  domains: DomainManifest[],
  dashboards: DashboardTab[],
  prefer?: "dashboard",
): Href | undefined {
  const { href, manifest } = appLink(app, space, domains, dashboards, prefer) ?? {};
  const isApproval = !!manifest && key.endsWith("_to_approve");
  return isApproval ? (`/erp/${space}/${manifest.slug}?vue=valider` as Href) : href;
}
