import { type QueryKey, type UseQueryResult, useQuery } from "@tanstack/react-query";
import { useGlobalSearchParams, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { homeKey } from "@/contract/cacheKeys";
import { ApiError } from "@/core/apiError";
import { isSubdomain, recordId } from "@/core/links/addressParams";
import { useIsWriting } from "@/erp/framework/writes/turns";
import { isAllSent, useWaiting } from "@/erp/framework/writes/useWaiting";
import { queryClient } from "@/offline/queryClient";
import { type ReadOptions, read } from "@/offline/reads";
import { stateOf } from "@/ui/stateOf";
import { RECORDS, type RecordKind, type RecordName } from "./recordKinds";

/** Where writes go. Plain data: nothing is read for it. The key ends in the record's id. */
export type Place<T = unknown> = {
  path: string;
  key: QueryKey;
  refresh: QueryKey[];
  list?: string; // where its screens leave to
  screen?: string; // "/erp/kivu/contacts/[id]"
  data?: T;
};
export type RecordState<T> = Place<T> & {
  list: string; // where its screens leave to when nothing lies beneath
  query: UseQueryResult<T>; // data may be a row of a list at first, query.data never is
  pending: boolean; // a write of it waits in the outbox, or was sent since the record was read
  isSent: boolean; // pending, but nothing waits: the space has it all
  isWriting: boolean; // a write of it is on its way
};
export type ErpRecord<T> = RecordState<T> & { space: string; id: number };

const MISSING = new ApiError(404, "not_found");
const isId = (id: number) => Number.isSafeInteger(id) && id > 0;

export const chatterKey = (space: string, kind: string, id: number): QueryKey => ["erp", space, "chatter", kind, id];

/** The space that the screen's address names. Where it names none, as outside any screen: that of the screen in front. */
export function useSpace(): string {
  const { space: shown } = useGlobalSearchParams<{ space?: string | string[] }>();
  const { space = shown } = useLocalSearchParams<{ space?: string | string[] }>();
  return isSubdomain(space) ? space : "";
}

/** The place of a record, for writes from a row or a card. */
export function placeOf(space: string, name: RecordName, id: number): Place & { list: string } {
  const { path, route, list, key, refresh, chatter }: RecordKind = RECORDS[name];
  const app = path.split("/")[0]!;
  const isNew = id === 0;
  return {
    path: `/erp/${space}/${path}${isNew ? "" : `/${id}`}`,
    key: ["erp", space, app, key, id],
    refresh: [
      ...refresh.map((part) => ["erp", space, ...part.split("/")]),
      [...homeKey(space)],
      ...(chatter && !isNew ? [chatterKey(space, chatter, id)] : []),
    ],
    screen: `/erp/${space}/${route}`,
    list: `/erp/${space}/${list ?? route.replace(/\/\[\w+\]$/, "")}`,
  };
}

/** A record outside the table: of the platform account, of the team's console, or a page made of one answer. */
export function useRecordAt<T>(place: Place & { list: string }, options?: ReadOptions<T>): RecordState<T> {
  const query = useQuery(read<T>(place.key, place.path, options));
  const isWriting = useIsWriting(place.key);
  const data = useKept(place.key, query.data);
  const unread = useWaiting(place.path, place.key).filter(
    ({ phase }) => phase === "waiting" || (phase === "sent" && !isWriting && !!query.data),
  );
  return { ...place, data, query, pending: unread.length > 0, isSent: isAllSent(unread), isWriting };
}

/** A record of the space's ERP. `id`: that of the route, unless given; 0: one not made yet. */
export function useRecord<T>(name: RecordName, id?: number): ErpRecord<T> {
  const space = useSpace();
  const routeId = useRouteId(RECORDS[name].route.match(/\[(\w+)\]$/)?.[1]);
  const shown = id ?? routeId;
  const place = placeOf(space, name, shown);
  const isReal = space !== "" && isId(shown);
  const { listedStays, offPhone }: RecordKind = RECORDS[name];
  const record = useRecordAt<T>(place, { when: isReal, offPhone });
  const isWrong = shown !== 0 && !isReal;
  const query = isWrong ? ({ ...record.query, error: MISSING } as UseQueryResult<T>) : record.query;
  const isGone = !listedStays && ["missing", "denied"].includes(stateOf(query));
  const data = record.data ?? (isReal && !isGone ? listedCopy<T>(space, name, shown) : undefined);
  return { ...record, query, data, space, id: shown };
}

/** The id that the address holds. 0 on the screen of a new record; NaN where it names something that is no id. */
export function useRouteId(param = "id"): number {
  const text = useLocalSearchParams()[param];
  return text === undefined ? 0 : recordId(text);
}

/** What was read last, until its screen has left: a record that was removed still shows meanwhile. */
function useKept<T>(key: QueryKey, data: T | undefined): T | undefined {
  const of = JSON.stringify(key);
  const [kept, setKept] = useState({ of, data });
  if (data !== undefined && (kept.data !== data || kept.of !== of)) setKept({ of, data });
  return data ?? (kept.of === of ? kept.data : undefined);
}

type Lists = { pages?: { items: { id: number }[] }[]; items?: { id: number }[] };

/** The row of a list that was read before, so that a screen opens on something. */
function listedCopy<T>(space: string, name: RecordName, id: number): T | undefined {
  const { path, listed = [] }: RecordKind = RECORDS[name];
  const app = path.split("/")[0];
  for (const list of listed) {
    const held = queryClient.getQueriesData<Lists>({ queryKey: ["erp", space, app, list] });
    for (const [, data] of held) {
      const rows = data?.pages?.flatMap(({ items }) => items) ?? data?.items ?? [];
      const row = rows.find((one) => one.id === id);
      if (row) return row as T;
    }
  }
  return undefined;
}
