import { type Query, QueryClient } from "@tanstack/react-query";
import { ApiError, isTimeout } from "@/core/apiError";
import { defaultEntryStore } from "./queryStore/entryStore";
import { QueryStore } from "./queryStore/QueryStore";

/** How long what was read stays, in memory and on the phone. */
export const CACHE_MAX_AGE = 7 * 86_400_000;
/** Bytes on the phone: all that is stored, and the part of it that is pinned. */
export const CACHE_BUDGET = 12 * 1024 * 1024;
export const CACHE_PINNED_BUDGET = 6 * 1024 * 1024;

/** Only what another attempt may mend: no answer came, or the platform is in trouble. A time-out was wait enough. */
export const isWorthRetrying = (failure: unknown) =>
  !isTimeout(failure) && (!(failure instanceof ApiError) || failure.status === 0 || failure.status >= 500);

/**
 * How long what was read passes for fresh, in milliseconds. What was read before the phone's clock was set back doesn't: it
 * would until the clock has caught up.
 */
export const freshFor =
  (time: number) =>
  ({ state }: { state: { dataUpdatedAt: number } }): number =>
    state.dataUpdatedAt > Date.now() ? Number.NEGATIVE_INFINITY : time;

/** Every read of the app goes through this cache. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: freshFor(30_000),
      gcTime: CACHE_MAX_AGE,
      retry: (failures, failure) => failures < 2 && isWorthRetrying(failure),
    },
    mutations: { networkMode: "always" }, // the write calls decide what happens offline
  },
});

/** Searches, lookups and previews say `persist: false` in their metadata. */
export const shouldPersistQuery = ({ meta }: Pick<Query, "meta">): boolean => meta?.persist !== false;

type Pages = { pages?: unknown; pageParams?: unknown };

/** Of a long list, only the first pages are stored: as many as its metadata says. */
export function trimPages({ meta }: Pick<Query, "meta">, data: unknown): unknown {
  const count = meta?.persistPages;
  if (typeof count !== "number" || !(count >= 1) || typeof data !== "object" || data === null) return data;
  const { pages, pageParams } = data as Pages;
  if (!Array.isArray(pages) || pages.length <= count) return data;
  return {
    ...data,
    pages: pages.slice(0, count),
    pageParams: Array.isArray(pageParams) ? pageParams.slice(0, count) : [],
  };
}

/** Wages, for one, are shown but never stored: the metadata names such members. */
function withoutPrivate({ meta }: Pick<Query, "meta">, data: unknown): unknown {
  const names = meta?.offPhone;
  if (!Array.isArray(names) || typeof data !== "object" || data === null) return data;
  return Object.fromEntries(Object.entries(data).filter(([name]) => !names.includes(name)));
}

/** The copy of the cache on the phone. */
export const queryStore = new QueryStore({
  store: defaultEntryStore(),
  maxAge: CACHE_MAX_AGE,
  budget: CACHE_BUDGET,
  pinnedBudget: CACHE_PINNED_BUDGET,
  shouldPersist: shouldPersistQuery,
  trim: (query, data) => trimPages(query, withoutPrivate(query, data)),
});
