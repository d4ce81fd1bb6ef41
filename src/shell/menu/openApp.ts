import { type DomainManifest, ERP_DOMAINS } from "@/shell/domains/manifests";
import { getDomain, visibleDomain } from "@/shell/domains/registry";
import type { TopScreen } from "@/shell/navigation/tabs";

const DOMAIN_SCREEN = /^erp\/\[space\]\/([^/]+)/;

/** The domain that a screen of the Apps tab belongs to. A domain's dashboard is one of its screens. */
export function domainOfTop(top: TopScreen | null): string | null {
  const segment = top?.name.match(DOMAIN_SCREEN)?.[1];
  if (!segment || segment === "discussions") return null; // they have a tab of their own
  if (segment !== "accueil") return getDomain(segment)?.slug ?? null;
  const app = top?.params.app;
  return ERP_DOMAINS.find(({ dashboard }) => dashboard !== undefined && dashboard === app)?.slug ?? null;
}

/** The domain that the menu is about: the one in front, else the last one used. `available`: null while nobody knows. */
export function resolveOpenApp(
  isOnApps: boolean,
  top: TopScreen | null,
  lastApp: string | null,
  available: DomainManifest[] | null,
): DomainManifest | null {
  const shown = isOnApps ? domainOfTop(top) : null;
  if (shown) return getDomain(shown) ?? null;
  if (!lastApp) return null;
  return (available ? visibleDomain(lastApp, available) : getDomain(lastApp)) ?? null;
}
