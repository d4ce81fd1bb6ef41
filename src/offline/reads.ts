import { keepPreviousData, type QueryKey, type UseQueryOptions, type UseQueryResult } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { api } from "@/core/api";
import { notFromPlatform } from "@/core/apiError";
import { sessions } from "@/core/auth/auth";
import { isOnline, subscribeConnectivity } from "./connectivity";
import { freshFor, queryClient } from "./queryClient";

export type Params = Record<string, string | number | boolean | null | undefined>;
export type ReadOptions<T = unknown> = {
  params?: Params; // empty ones are left out
  when?: boolean; // true; false: not asked yet
  fresh?: number; // milliseconds; 30 s
  every?: number | ((answer?: T) => number | false); // milliseconds; absent: not polled
  always?: true; // asked again each time a screen opens on it, however fresh
  keep?: true; // the former answer stays while another search loads
  persist?: false; // not on the phone
  pinned?: true; // kept on the phone before others
  offPhone?: string[]; // members of the answer that are never written there
  timeoutMs?: number;
  onAnswer?(answer: T): void; // an answer that feeds something else, such as a badge
  isAnswer?(answer: unknown): boolean; // for what the whole app is drawn from: another one is a failed request
};

const SEARCH_MAX = 100; // characters that the platform reads

/** "?q=…", or nothing. */
export function queryString(params: Params): string {
  const given = Object.entries(params).filter(([, value]) => value !== undefined && value !== null && value !== "");
  const pairs = given.map(([name, value]) => {
    const text = name === "q" ? String(value).slice(0, SEARCH_MAX) : String(value);
    return `${encodeURIComponent(name)}=${encodeURIComponent(text)}`;
  });
  return pairs.length ? `?${pairs.join("&")}` : "";
}

/** One answer. What comes after the session that asked has ended feeds nothing. */
export async function fetchAnswer<T>(
  path: string,
  { onAnswer, isAnswer, timeoutMs }: Pick<ReadOptions<T>, "onAnswer" | "isAnswer" | "timeoutMs">,
  signal?: AbortSignal,
): Promise<T> {
  const asker = sessions.current();
  const answer = await api<T>(path, { signal, timeoutMs });
  if (isAnswer?.(answer) === false) throw notFromPlatform();
  if (onAnswer && sessions.current() === asker) onAnswer(answer);
  return answer;
}

/** No `meta` where nothing is asked: it would undo a pin that the preload made. */
export const metaOf = ({ persist, pinned, offPhone }: Pick<ReadOptions, "persist" | "pinned" | "offPhone">) =>
  persist === false ? { meta: { persist } } : pinned ? { meta: { pinned } } : offPhone ? { meta: { offPhone } } : {};

const LAST_READS = 30; // what one screen asks for, and its neighbours
const lastReads = new Map<string, QueryKey>(); // by address, the last one at the end

export function noteRead(path: string, key: QueryKey): void {
  lastReads.delete(path);
  lastReads.set(path, key);
  if (lastReads.size > LAST_READS) lastReads.delete([...lastReads.keys()][0]!);
}

/**
 * For a screen that can't draw an answer: it never comes to ask for a better one. What screens asked for last is read
 * again; where that fails, the answer stays.
 */
export function readAgain(): Promise<void> {
  const queries = [...lastReads.values()].map((queryKey) => queryClient.getQueryCache().find({ queryKey }));
  return whileOnline(Promise.allSettled(queries.map((query) => query?.state.data !== undefined && query.fetch())));
}

/** A read as data, for `useQuery`. */
export function read<T>(key: QueryKey, path: string, options: ReadOptions<T> = {}): UseQueryOptions<T> {
  const { params = {}, when = true, fresh, every, always, keep } = options;
  if (when) noteRead(path, key);
  return {
    queryKey: key,
    queryFn: ({ signal }) => fetchAnswer(path + queryString(params), options, signal),
    enabled: when,
    ...(fresh !== undefined && { staleTime: freshFor(fresh) }),
    ...(every !== undefined && {
      refetchInterval: typeof every === "function" ? ({ state }) => every(state.data) : every,
    }),
    ...(always && { refetchOnMount: "always" as const }),
    ...(keep && { placeholderData: keepPreviousData as UseQueryOptions<T>["placeholderData"] }),
    ...metaOf(options),
  };
}

/** A read of a space's ERP: its key lies below ["erp", space], its path below /erp/<space>/. */
export function erpRead<T>(
  space: string,
  key: QueryKey,
  path: string,
  options: ReadOptions<T> = {},
): UseQueryOptions<T> {
  const when = space !== "" && options.when !== false;
  return read<T>(["erp", space, ...key], `/erp/${encodeURIComponent(space)}/${path}`, { ...options, when });
}

/** A read with `keep`. Once the network is away its former answer would stay, and pass for that of the new question. */
export const withoutFormer = <Query extends Pick<UseQueryResult, "data" | "isPlaceholderData" | "fetchStatus">>(
  query: Query,
): Query => (query.isPlaceholderData && query.fetchStatus === "paused" ? { ...query, data: undefined } : query);

/** Keeps an answer that came another way. A fetch under way began before it, so it is stopped. Undefined: nothing is kept there any more. */
export function putAnswer(key: QueryKey, answer: unknown): void {
  void queryClient.cancelQueries({ queryKey: key, exact: true });
  if (answer === undefined) queryClient.removeQueries({ queryKey: key, exact: true });
  else queryClient.setQueryData(key, answer);
}

/** Done when the work is, or as soon as the network goes: the work would then last until the network is back. */
export function whileOnline(work: Promise<unknown>): Promise<void> {
  if (!isOnline()) return Promise.resolve();
  return new Promise((done) => {
    const end = () => {
      stop();
      done();
    };
    const stop = subscribeConnectivity(() => {
      if (!isOnline()) end();
    });
    work.then(end, end);
  });
}

/** What lies under the keys is stale. Done once what shows was read again. */
export const refreshed = (...keys: QueryKey[]): Promise<void> =>
  whileOnline(Promise.all(keys.map((queryKey) => queryClient.invalidateQueries({ queryKey }))));

/** Reads exactly these again whenever the screen comes back to the front. */
export function useRefetchOnFocus(...keys: QueryKey[]): void {
  const latest = useRef(keys);
  const isFirst = useRef(true); // the first showing reads by itself
  useEffect(() => {
    latest.current = keys;
  });
  useFocusEffect(
    // A new function would run at every drawing.
    useCallback(() => {
      if (!isFirst.current)
        for (const queryKey of latest.current) void queryClient.invalidateQueries({ queryKey, exact: true });
      isFirst.current = false;
    }, []),
  );
}

/** For a list's or a screen's pull. Offline it does nothing. */
export function usePullRefresh(refetch: () => Promise<unknown>): { refreshing: boolean; onRefresh(): void } {
  const [refreshing, setRefreshing] = useState(false);
  const onRefresh = () => {
    if (!isOnline()) return;
    setRefreshing(true);
    void whileOnline(refetch()).then(() => setRefreshing(false));
  };
  return { refreshing, onRefresh };
}
