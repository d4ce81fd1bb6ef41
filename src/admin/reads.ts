import { useQuery } from "@tanstack/react-query";
import {
  ADMIN_PAGE_SIZE,
  type AdminIncident,
  type AdminIncidentDetail,
  type AdminIncidentList,
  type AdminNotifications,
  type AdminSpace,
  type AdminSpacePage,
  type AdminSpaceRow,
  type CustomerRequest,
  type CustomerRequestDetail,
  type IncidentFilter,
  isSpaceBusy,
  type LiveOperation,
  type SpaceFilter,
} from "@/contract/admin";
import { useAuth } from "@/core/auth";
import { usePagedList } from "@/erp/framework/list/lists";
import type { Place } from "@/erp/framework/record/records";
import { type ReadOptions, read } from "@/offline/reads";
import { ADMIN_KEY } from "@/plateforme/teamCounters";

export const adminKeys = {
  notifications: [...ADMIN_KEY, "notifications"] as const,
  incidents: [...ADMIN_KEY, "incidents"] as const,
  requests: [...ADMIN_KEY, "requests"] as const,
  spaces: [...ADMIN_KEY, "spaces"] as const,
};

const placeAt = <T>(name: "incident" | "request" | "space", id: string): Place<T> => ({
  path: `/admin/${name}s/${encodeURIComponent(id)}`,
  key: [...ADMIN_KEY, name, id],
  refresh: [ADMIN_KEY],
});
/** What the team acts on. */
export const adminPlaces = {
  incident: (id: string) => placeAt<AdminIncidentDetail>("incident", id),
  request: (id: string) => placeAt<CustomerRequestDetail>("request", id),
  space: (id: string) => placeAt<AdminSpace>("space", id),
};

/** A read of one of them. */
const readAt = <T>({ key, path }: Place<T>, options: ReadOptions<T>) => read<T>(key, path, options);

const MINUTE = 60_000; // milliseconds
const FRESH = 20_000;
const THREAD_EVERY = 20_000;
const WHILE_BUSY = 5000;

const useIsSignedIn = () => useAuth().status === "signedIn";

const LIVE: readonly string[] = ["provisioning", "run", "referential"] satisfies LiveOperation["kind"][];
/** The platform may run what this build has no words for. */
const known = (answer: AdminNotifications): AdminNotifications => ({
  ...answer,
  live: answer.live.filter(({ kind }) => LIVE.includes(kind)),
});

export const useAdminNotifications = (options?: Pick<ReadOptions, "always">) =>
  useQuery({
    ...read<AdminNotifications>(adminKeys.notifications, "/admin/notifications", {
      when: useIsSignedIn(),
      fresh: FRESH,
      every: MINUTE,
      ...options,
    }),
    select: known,
  });

const onlyPage = (last?: object) => (last ? undefined : {});

export function useAdminIncidents(filter: IncidentFilter, q = "") {
  const list = usePagedList<AdminIncident, Pick<AdminIncidentList, "counts">>(
    adminKeys.incidents,
    "/admin/incidents",
    { filter, q },
    useIsSignedIn(),
    { next: onlyPage, fresh: 15_000, every: MINUTE, keep: true },
  );
  return { ...list, counts: list.query.data?.pages[0]?.counts };
}

export const useAdminIncident = (id: string) =>
  useQuery(
    readAt(adminPlaces.incident(id), {
      when: useIsSignedIn() && !!id,
      every: (incident) => incident?.status !== "resolved" && THREAD_EVERY,
    }),
  );

export const useAdminRequests = () =>
  useQuery(
    read<{ items: CustomerRequest[] }>(adminKeys.requests, "/admin/requests", {
      when: useIsSignedIn(),
      fresh: FRESH,
      every: MINUTE,
    }),
  );

export const useAdminRequest = (id: string) =>
  useQuery(
    readAt(adminPlaces.request(id), {
      when: useIsSignedIn() && !!id,
    }),
  );

type PageEnd = Pick<AdminSpacePage, "total" | "page" | "pageSize" | "counts">;
function nextPage(last?: PageEnd) {
  if (!last) return { page: 1, pageSize: ADMIN_PAGE_SIZE };
  const { page, pageSize, total } = last;
  return page * pageSize < total ? { page: page + 1, pageSize } : undefined;
}

export const useAdminSpaces = (filter: SpaceFilter, q = "") =>
  usePagedList<AdminSpaceRow, PageEnd>(
    adminKeys.spaces,
    "/admin/spaces",
    { status: filter === "all" ? undefined : filter, q },
    useIsSignedIn(),
    { next: nextPage, fresh: FRESH, keep: true, whole: true }, // it says how many of them it shows
  );

/** Not kept on the phone: whoever acts on a space must see it as it is. */
export const useAdminSpace = (id: string) =>
  useQuery(
    readAt(adminPlaces.space(id), {
      when: useIsSignedIn() && !!id,
      every: (space) => (isSpaceBusy(space) ? WHILE_BUSY : MINUTE),
      persist: false,
    }),
  );
