import { hashKey, type UseQueryResult, useQueries, useQuery } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { caisseKeys } from "@/contract/cacheKeys";
import {
  CAISSE_ORDER_FILTERS,
  CAISSE_SESSION_FILTERS,
  type CaisseArticleForm,
  type CaisseCatalog,
  type CaisseConfig,
  type CaisseCustomers,
  type CaisseDayBoard,
  type CaisseFloorPlan,
  type CaisseOrder,
  type CaisseOrderRow,
  type CaisseProduct,
  type CaisseSession,
  type CaisseSessionRow,
  type OfflinePass,
} from "@/contract/caisse";
import type { OfflineEntryStatus } from "@/contract/offlineReview";
import { api } from "@/core/api";
import { ApiError, isNetworkError } from "@/core/apiError";
import type { ListSource } from "@/erp/framework";
import { isOnline } from "@/offline/connectivity";
import { preloadKeys } from "@/offline/preload/preloadKeys";
import { catalogRead } from "@/offline/preload/registers";
import { isRefusal } from "@/offline/preload/requests";
import { searchPreloadedCustomers } from "@/offline/preload/searchPreloadedCustomers";
import { queryClient } from "@/offline/queryClient";
import { erpRead, queryString, read } from "@/offline/reads";

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const CUSTOMERS_SHOWN = 40;
const MISSING = new ApiError(404, "not_found");

/** The address of something of the space's till. */
export const tillPath = (space: string, path: string) => `/erp/${encodeURIComponent(space)}/caisse/${path}`;

const idIf = (id?: number | null) => ({ when: !!id && id > 0 });

export const useCaisseConfigs = (space: string) =>
  useQuery(erpRead<CaisseConfig[]>(space, ["caisse", "configs"], "caisse/configs"));

/**
 * What a cashier sells with when the network goes. The phone fetches it ahead, but a session is often opened after that: so
 * each screen of the register sees to it. It stays for as long as the session does.
 */
export const useOfflinePass = (space: string, config: CaisseConfig | null | undefined) => {
  const { session, offline } = config ?? {};
  const isWanted = !!offline?.enabled && session?.state === "opened";
  const path = tillPath(space, `sessions/${session?.id}/pass`);
  return useQuery({
    ...read<OfflinePass>(caisseKeys.pass(space, session?.id ?? 0), path, { when: isWanted, pinned: true }),
    queryFn: () => api<OfflinePass>(path, { method: "POST" }),
    // Asked until it is there or the space refuses it: a register without a pass can't sell when the network goes.
    staleTime: ({ state }) => (state.data || isRefusal(state.error) ? "static" : 0),
    retryOnMount: ({ state }) => !isRefusal(state.error),
  });
};

/**
 * What was just learnt of a register's session stands in the list too. Which of the two copies is the newer, their dates don't
 * tell once the phone's clock was set back.
 */
export function putInList(space: string, register: Pick<CaisseConfig, "id" | "session">): void {
  const { id, session } = register;
  const key = caisseKeys.configs(space);
  const { data: list, dataUpdatedAt: updatedAt } = queryClient.getQueryState<CaisseConfig[]>(key) ?? {};
  const isOld = (one: CaisseConfig) => one.id === id && hashKey([one.session]) !== hashKey([session]);
  if (!list?.some(isOld)) return;
  const now = list.map((one) => (isOld(one) ? { ...one, session } : one));
  queryClient.setQueryData(key, now, { updatedAt });
}

const registerRead = (space: string, config: number) =>
  read<CaisseConfig>(caisseKeys.config(space, config), tillPath(space, `configs/${config}`), {
    ...idIf(config),
    onAnswer: (register) => putInList(space, register),
  });

/** A register as it was read last, by itself or in the list: the list is what the phone fetches ahead for offline selling. */
export function useCaisseConfig(space: string, config: number): UseQueryResult<CaisseConfig> {
  const own = useQuery(registerRead(space, config));
  const list = useQuery(read<CaisseConfig[]>(caisseKeys.configs(space), tillPath(space, "configs"), { when: false }));
  const listed = list.data?.find(({ id }) => id === config);
  const isNewer = listed && list.dataUpdatedAt > own.dataUpdatedAt;
  useOfflinePass(space, isNewer ? listed : own.data);
  if (!(config > 0)) return { ...own, error: MISSING } as UseQueryResult<CaisseConfig>; // an address that names none
  return isNewer ? ({ ...own, data: listed } as UseQueryResult<CaisseConfig>) : own;
}

/** For what says that a register is closed: a colleague may open it any moment. */
export function useOpeningElsewhere(space: string, config: number, isClosed = true): void {
  const isShown = useIsFocused();
  useQuery({ ...registerRead(space, config), refetchInterval: isShown && isClosed && 15 * SECOND });
}

export const useCaisseCatalog = (space: string, config: number) => {
  const path = tillPath(space, `configs/${config}/catalog`);
  return useQuery({
    ...read<CaisseCatalog>(caisseKeys.catalog(space, config), path, { ...idIf(config), fresh: 5 * MINUTE }),
    ...catalogRead(queryClient, space, config),
  });
};

/** Sought by the space, among all that the register sells. */
export const useCaisseProducts = (space: string, config: number, q: string, when: boolean) =>
  useQuery({
    ...read<{ items: CaisseProduct[] }>(
      [...caisseKeys.products(space, config), q],
      tillPath(space, `configs/${config}/products`),
      { params: { q }, when, fresh: 0, persist: false },
    ),
    gcTime: 0, // the next search asks for the prices of then
  });

export const useCaisseFloors = (space: string, config: number, enabled = true) =>
  useQuery(
    read<CaisseFloorPlan>(caisseKeys.floors(space, config), tillPath(space, `configs/${config}/floors`), {
      when: enabled && config > 0,
      every: 15 * SECOND,
    }),
  );

/** `always`: read again however fresh it is. */
export const useCaisseSession = (space: string, session: number | null | undefined, always = false) =>
  useQuery(
    read<CaisseSession>(caisseKeys.session(space, session || 0), tillPath(space, `sessions/${session}`), {
      ...idIf(session),
      ...(always && { always }),
    }),
  );

/** `live`: others work on it too. It is read again however fresh it is, and as often as the floor plan. */
export const useCaisseOrder = (space: string, order: number, live = false) =>
  useQuery(
    read<CaisseOrder>(caisseKeys.order(space, order), tillPath(space, `orders/${order}`), {
      ...idIf(order),
      ...(live && { always: live, every: 15 * SECOND }),
    }),
  );

/** Several bills that others work on too. */
export const useCaisseOrders = (space: string, orders: number[], isShown: boolean) =>
  useQueries({
    queries: orders.map((order) =>
      read<CaisseOrder>(caisseKeys.order(space, order), tillPath(space, `orders/${order}`), {
        when: isShown,
        fresh: 0,
        every: 15 * SECOND,
      }),
    ),
  });

export const useCaisseArticleForm = (space: string, config: number, enabled = true) =>
  useQuery(
    read<CaisseArticleForm>(caisseKeys.articleForm(space, config), tillPath(space, `configs/${config}/article-form`), {
      when: enabled && config > 0,
      fresh: 5 * MINUTE,
    }),
  );

/** `live`: the day goes on, so it is read again every two minutes. */
export const useCaisseDay = (space: string, config: number, date: string, live = false) =>
  useQuery(
    read<CaisseDayBoard>(caisseKeys.day(space, config, date), tillPath(space, `configs/${config}/day`), {
      when: config > 0 && date !== "",
      params: { date },
      ...(live && { every: 120 * SECOND }),
    }),
  );

/** Without a network, or when it fails on the way: the customers that the phone holds, if it ever got them. */
export function useCaisseCustomers(space: string, q: string) {
  const fetchedAhead = useQuery(read<unknown[]>(preloadKeys(space).customers, "", { when: false })).data;
  return useQuery<CaisseCustomers>({
    ...read<CaisseCustomers>(caisseKeys.customers(space, q), "", { keep: true, persist: false }),
    networkMode: fetchedAhead ? "always" : "online",
    async queryFn({ signal }) {
      const held = () => searchPreloadedCustomers(queryClient, space, q, CUSTOMERS_SHOWN);
      if (!isOnline()) return held();
      const path = tillPath(space, "customers") + queryString({ q, limit: CUSTOMERS_SHOWN });
      return api<CaisseCustomers>(path, { signal }).catch((failure) => {
        if (isNetworkError(failure) && fetchedAhead && !signal.aborted) return held();
        throw failure;
      });
    },
  });
}

/** Did the space receive the offline sale with this key? Never answered from memory. */
export const useOfflineEntry = (space: string, key: string | undefined, enabled = true) =>
  useQuery({
    ...read<OfflineEntryStatus>(
      caisseKeys.offlineEntry(space, key ?? ""),
      `/erp/${encodeURIComponent(space)}/offline/entries/${encodeURIComponent(key ?? "")}`,
      { when: enabled && !!space && !!key, fresh: 0, persist: false },
    ),
    gcTime: 0,
    retry: 1,
  });

const byDate = () => "date_desc";

export const sessionOrderList = (space: string, session: number | null | undefined): ListSource<CaisseOrderRow> => ({
  key: caisseKeys.orders(space, session || 0),
  path: tillPath(space, `sessions/${session}/orders`),
  filters: CAISSE_ORDER_FILTERS,
  sort: byDate,
  when: !!session,
  keep: true,
});

/** `config`: of one register only. */
export const orderList = (space: string, config?: number | null): ListSource<CaisseOrderRow> => ({
  key: caisseKeys.allOrders(space),
  path: tillPath(space, "orders"),
  params: { config },
  filters: CAISSE_ORDER_FILTERS,
  sort: byDate,
  when: space !== "",
  keep: true,
});

export const sessionList = (space: string, config?: number | null): ListSource<CaisseSessionRow> => ({
  key: caisseKeys.sessions(space),
  path: tillPath(space, "sessions"),
  params: { config },
  filters: CAISSE_SESSION_FILTERS,
  sort: byDate,
  when: space !== "",
  keep: true,
});
