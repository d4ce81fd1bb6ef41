import { keepPreviousData, type QueryKey, type QueryStatus, useInfiniteQuery } from "@tanstack/react-query";
import { useState } from "react";
import { ERP_LIST_DEFAULT_LIMIT, ERP_LIST_MAX_LIMIT } from "@/contract/fields";
import type { AnyQuery } from "@/erp/framework/states";
import { freshFor, queryClient } from "@/offline/queryClient";
import {
  fetchAnswer,
  metaOf,
  noteRead,
  type Params,
  queryString,
  type ReadOptions,
  withoutFormer,
} from "@/offline/reads";
import { loadPage } from "./loadPage";
import { useDebounced } from "./useDebounced";
import { useRubricParam } from "./useRubricParam";

const MOST_PAGES = 10;

type Row = { id: number | string };
/** How a page was asked for, and the one before it: a long list drops its first pages, and must find them again. */
type Ask = { params: Params; before?: Ask };
type Page<Item, More> = More & { items: Item[]; total?: number; offset?: number; asked?: Ask }; // none: the preload put the page there

export type PageOptions<Item, More = object> = Pick<ReadOptions, "fresh" | "keep" | "persist" | "timeoutMs"> & {
  /** Milliseconds after which the list is read again by itself. Default: it isn't. */
  every?: number;
  /** Rows a page. Default: 30. */
  limit?: number;
  /** What asks for the page after this one; without a page, for the first. Default: `offset` and `limit`. */
  next?(page?: More & { items: Item[] }): Params | undefined;
  /** True: every page that was loaded stays, however many. */
  whole?: boolean;
  /** The member that serves as the rows' id, where they have none. Default: `id`. */
  idIn?: string;
};
export type PagedList<Item, More = object> = {
  path: string;
  key: QueryKey;
  query: AnyQuery & {
    data?: { pages: Page<Item, More>[] };
    dataUpdatedAt: number;
    isFetchingNextPage: boolean;
    hasPreviousPage: boolean;
    status: QueryStatus;
  };
  items: Item[];
  total: number;
  hasMore: boolean;
  loadMore(): void;
  loadPrevious(): void;
};

/** For a list that is short enough for one read, and so all on the phone: `{ ...ONE_READ, key, path }`. */
export const ONE_READ = { next: (page?: object) => (page ? undefined : { limit: ERP_LIST_MAX_LIMIT }) };

/** Offsets as the ERP's lists count them. */
function nextOffset(limit: number, page?: { items: unknown[]; total?: number; offset?: number }): Params | undefined {
  if (!page) return { offset: 0, limit };
  const offset = (page.offset ?? 0) + page.items.length;
  return page.items.length && offset < (page.total ?? 0) ? { offset, limit } : undefined;
}

/** Each row once: a record made between two reads moves another one onto the next page. */
export function joined<Item extends Row>(pages: { items: Item[] }[]): Item[] {
  const seen = new Set<Row["id"]>();
  return pages.flatMap(({ items }) => items.filter(({ id }) => !seen.has(id) && seen.add(id)));
}

/** A list that loads page by page, and holds ten of them at most, unless it is to stay whole. A refresh begins at the first page, with as many as were held. */
export function usePagedList<Item extends Row, More = object>(
  baseKey: QueryKey,
  path: string,
  params: Params,
  enabled = true,
  options: PageOptions<Item, More> = {},
): PagedList<Item, More> {
  const { limit = ERP_LIST_DEFAULT_LIMIT, next, idIn, fresh, every, keep } = options;
  const ask = (page?: Page<Item, More>) => (next ? next(page) : nextOffset(limit, page));
  const first: Ask = { params: ask() ?? {} };
  const queryKey = [...baseKey, params];
  type Held = { pages: Page<Item, More>[]; pageParams: Ask[] };
  if (enabled) noteRead(path, queryKey);

  const query = useInfiniteQuery({
    queryKey,
    enabled,
    initialPageParam: first,
    maxPages: options.whole ? undefined : MOST_PAGES,
    async queryFn({ pageParam, signal }) {
      const { data, fetchMeta } = queryClient.getQueryState<Held>(queryKey) ?? {};
      const isRefresh = !fetchMeta && pageParam === data?.pageParams[0]; // it would begin at the first page held
      const asked = isRefresh ? first : pageParam;
      const rowsHeld = isRefresh && !next ? data.pages[0]!.items.length : 0;
      const read = (of: Params) => {
        const many = rowsHeld > limit && { limit: Math.min(rowsHeld, ERP_LIST_MAX_LIMIT) };
        return fetchAnswer<Page<Item, More>>(path + queryString({ ...params, ...of, ...many }), options, signal);
      };
      let page = await read(asked.params);
      // The preload put more rows into one page than the server gives at a time: none of them may go with a refresh.
      for (let more = ask(page); more && page.items.length < rowsHeld; more = ask(page)) {
        const { items: further } = await read(more);
        if (!further.length) break;
        page = { ...page, items: [...page.items, ...further] };
      }
      const items = idIn ? page.items.map((item) => ({ ...item, id: item[idIn as keyof Item] as number })) : page.items;
      return { ...page, items, asked } as Page<Item, More>;
    },
    getNextPageParam: (page: Page<Item, More>): Ask | undefined => {
      const following = ask(page);
      return following && { params: following, before: page.asked };
    },
    getPreviousPageParam: (page: Page<Item, More>): Ask | undefined => page.asked?.before,
    ...(fresh !== undefined && { staleTime: freshFor(fresh) }),
    ...(every !== undefined && { refetchInterval: every }),
    ...(keep && { placeholderData: keepPreviousData }),
    ...metaOf(options),
  });

  // `keep`: the rows also outlive a search that fails.
  const [kept, setKept] = useState(query.data);
  if (keep && query.data && query.data !== kept) setKept(query.data);
  const own = withoutFormer(query);
  const data = own === query ? (query.data ?? (keep ? kept : undefined)) : undefined;

  return {
    path,
    key: queryKey,
    query: { ...query, data } as PagedList<Item, More>["query"],
    items: data ? joined(data.pages) : [],
    total: data?.pages[0]?.total ?? 0,
    hasMore: query.hasNextPage,
    loadMore() {
      if (query.hasNextPage) loadPage(queryKey, "forward", () => query.fetchNextPage());
    },
    loadPrevious() {
      if (query.hasPreviousPage) loadPage(queryKey, "backward", () => query.fetchPreviousPage());
    },
  };
}

export type ListSource<Item, More = object> = PageOptions<Item, More> & {
  key: QueryKey;
  path: string;
  params?: Params;
  /** False: the list isn't read yet. Default: true. */
  when?: boolean;
  /** The choices of the filter. The first one holds at the start. */
  filters?: readonly string[];
  /** The parameter of the screen's address that holds the filter. False: only the screen holds it. Default: "filtre". */
  filterIn?: string | false;
  /** The order in which the space sends the rows, by filter. */
  sort?: (filter: string) => string;
  /** Never set. It tells the types of the rows, and of what an answer says besides them. */
  types?: [Item, More];
};
export type ListState<Item, More = object> = PagedList<Item, More> & {
  first?: More; // the first page's
  refresh(): Promise<unknown>;
  search: string;
  setSearch(text: string): void;
  q: string; // what is asked, 300 ms after the last key
  filter: string;
  filters: readonly string[];
  setFilter(filter: string): void;
};

/** Searches, filters and pages a list that is described as data. */
export function useList<Item extends Row, More = object>(source: ListSource<Item, More>): ListState<Item, More> {
  const { filters = [], filterIn = "filtre" } = source;
  const filterName = filters.length && filterIn ? filterIn : "";
  const [search, setSearch] = useState("");
  const q = useDebounced(search.trim());
  const [filter, setFilter] = useRubricParam<string>(filterName, filters, filters[0] ?? "");
  const params = { ...source.params, q, ...(filters.length && { filter }), sort: source.sort?.(filter) };
  const list = usePagedList<Item, More>(source.key, source.path, params, source.when, source);
  return {
    ...list,
    first: list.query.data?.pages[0],
    refresh: list.query.refetch,
    search,
    setSearch,
    q,
    filter,
    filters,
    setFilter,
  };
}
