import { useQuery } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { APPS, CATEGORIES, isAppSlug, isSolutionSlug, NO_RESTRICTION, PRICING, SOLUTIONS } from "@/contract/catalogue";
import type { IncidentDetail, IncidentRecord } from "@/contract/incidents";
import type { AppRequest } from "@/contract/requests";
import type { MobileSession, PlatformCatalog, Space } from "@/contract/spaces";
import { api } from "@/core/api";
import { useAuth } from "@/core/auth";
import { refreshPrincipal } from "@/core/auth/auth";
import { freshFor } from "@/offline/queryClient";
import { read } from "@/offline/reads";

/** What an account holder reads of the platform. A key is also the prefix of those that go on from it. */
export const PLATFORM_KEYS = {
  spaces: ["spaces"] as const,
  catalog: ["catalog"] as const,
  appRequests: ["spaces", "app-requests"] as const,
  sessions: (subdomain: string) => ["spaces", subdomain, "mobile-sessions"] as const,
  incidents: ["incidents"] as const,
  incident: (id: string) => ["incidents", id] as const,
};

const WHILE_MOVING = 3000; // milliseconds
const THREAD_EVERY = 20_000;
const CATALOG_FRESH = 600_000;

const NOW = { always: true } as const; // the platform's team changes these at any time
const useIsAccount = () => useAuth().principal?.kind === "account";

/** Being prepared, or getting apps. */
export const isMoving = ({ status, installing }: Pick<Space, "status" | "installing">): boolean =>
  status === "provisioning" || installing.length > 0;

export function useOwnerSpaces() {
  const query = useQuery(
    read<Space[]>(PLATFORM_KEYS.spaces, "/spaces", {
      ...NOW,
      when: useIsAccount(),
      every: (spaces) => !!spaces?.some(isMoving) && WHILE_MOVING,
    }),
  );
  useSpacesInStep(query.data);
  return query;
}

type Standing = Pick<Space, "subdomain" | "status" | "mvCardAction">;
const standingOf = (spaces: readonly Standing[]) =>
  spaces
    .map(({ subdomain, status, mvCardAction }) => `${subdomain}:${status}:${mvCardAction ?? ""}`)
    .sort()
    .join("|");

/** Who is signed in has a list of spaces too, for the space bar: it is read again when this one says otherwise. */
function useSpacesInStep(spaces: Space[] | undefined): void {
  const { principal } = useAuth();
  const known = principal?.kind === "account" ? standingOf(principal.spaces) : undefined;
  const latest = spaces && standingOf(spaces);
  const asked = useRef<string>(undefined);
  useEffect(() => {
    if (known === undefined || latest === undefined || known === latest || asked.current === latest) return;
    asked.current = latest;
    void refreshPrincipal().catch(() => undefined);
  }, [known, latest]);
}

/** A space by the address of its page: its subdomain, or from a notification its id. */
export function useOwnerSpace(address: string) {
  const query = useOwnerSpaces();
  const find = (key: "subdomain" | "id") => query.data?.find((space) => space[key] === address);
  return { query, space: find("subdomain") ?? find("id") };
}

/** What the app knows before the platform has answered. */
const BUILT_IN: PlatformCatalog = {
  solutions: SOLUTIONS,
  categories: CATEGORIES,
  apps: APPS,
  pricing: PRICING,
  availability: NO_RESTRICTION,
};

/** The platform may offer more than this build has names and prices for. */
const known = (catalog: PlatformCatalog): PlatformCatalog => ({
  ...catalog,
  apps: catalog.apps.filter(({ slug }) => isAppSlug(slug)),
  solutions: catalog.solutions
    .filter(({ slug }) => isSolutionSlug(slug))
    .map((solution) => ({ ...solution, apps: solution.apps.filter(isAppSlug) })),
});

/** Open to everybody, signed in or not. */
export function useCatalog() {
  const query = useQuery({
    queryKey: PLATFORM_KEYS.catalog,
    queryFn: ({ signal }) => api<PlatformCatalog>("/catalog", { auth: false, signal }),
    staleTime: freshFor(CATALOG_FRESH),
    select: known,
  });
  return { ...query, catalog: query.data ?? BUILT_IN };
}

export const useAppRequests = () =>
  useQuery(read<AppRequest[]>(PLATFORM_KEYS.appRequests, "/spaces/app-requests", { ...NOW, when: useIsAccount() }));

export const useMobileSessions = (subdomain: string, enabled = true) =>
  useQuery(
    read<MobileSession[]>(
      PLATFORM_KEYS.sessions(subdomain),
      `/spaces/${encodeURIComponent(subdomain)}/mobile-sessions`,
      { ...NOW, when: enabled && !!subdomain },
    ),
  );

export const useIncidents = () =>
  useQuery(read<IncidentRecord[]>(PLATFORM_KEYS.incidents, "/incidents", { ...NOW, when: useIsAccount() }));

export const useIncident = (id: string) =>
  useQuery(
    read<IncidentDetail>(PLATFORM_KEYS.incident(id), `/incidents/${encodeURIComponent(id)}`, {
      when: !!id,
      every: (incident) => incident?.status !== "resolved" && THREAD_EVERY,
    }),
  );
