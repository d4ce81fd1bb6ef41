import { onlineManager, QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { queryClient } from "@/offline/queryClient";
import { joined, usePagedList } from "./lists";

type Row = { id: number };
const mockAsked: string[] = [];
let mockServer: (query: URLSearchParams) => unknown;
jest.mock("@/core/api", () => ({
  api: async (path: string) => {
    const query = path.split("?")[1] ?? "";
    mockAsked.push(query);
    return mockServer(new URLSearchParams(query));
  },
}));
jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => null }, onSignOut: () => undefined }));

const rows = (from: number, count: number) => Array.from({ length: count }, (_, index) => ({ id: from + index }));
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

afterEach(() => {
  queryClient.clear();
  mockAsked.length = 0;
});

/** The four ways in which servers page: each with the parameters of its first and its second page. */
const WAYS = {
  offset: { next: undefined, size: 30 },
  number: {
    next: (page?: { page?: number; total?: number }) =>
      page && page.page! * 30 >= page.total! ? undefined : { page: (page?.page ?? 0) + 1 },
    size: 30,
  },
  cursor: {
    next: (page?: { nextCursor?: number }) => (!page ? {} : page.nextCursor ? { cursor: page.nextCursor } : undefined),
    size: 30,
  },
  whole: { next: (page?: object) => (page ? undefined : {}), size: 400 },
};

test.each(Object.entries(WAYS))("a refresh of a long list begins with its newest rows (%s)", async (_, way) => {
  let newest = 1;
  const total = 400;
  mockServer = (query) => {
    const page = Number(query.get("page") ?? 1);
    const offset = Number(query.get("offset") ?? query.get("cursor") ?? (page - 1) * 30);
    const items = rows(newest + offset, Math.min(way.size, total - offset));
    return { items, total, offset, page, nextCursor: offset + 30 < total ? offset + 30 : undefined };
  };
  const { result } = renderHook(
    () => usePagedList<Row>(["list"], "/list", { q: "" }, true, { next: way.next as never }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.items).toHaveLength(way.size));
  if (way.size < total) {
    for (let page = 2; page <= 12; page += 1) {
      act(() => result.current.loadMore());
      await waitFor(() => expect(result.current.items.at(-1)?.id).toBe(page * 30));
    }
    expect(result.current.items[0]?.id).toBe(61); // ten pages are held
    act(() => result.current.loadPrevious());
    await waitFor(() => expect(result.current.items[0]?.id).toBe(31));
  }

  newest = 1001;
  const asked = mockAsked.length;
  await act(() => result.current.query.refetch());
  await waitFor(() => expect(result.current.items[0]?.id).toBe(1001));
  expect(mockAsked.length - asked).toBe(way.size < total ? 10 : 1);
  act(() => result.current.loadPrevious());
  expect(mockAsked.length - asked).toBe(way.size < total ? 10 : 1); // nothing comes before the first page
});

describe("a page asked for during a refresh doesn't end it", () => {
  let newest: number;
  let isHeld: Promise<void> | undefined;
  let answer: () => void;
  const hold = () => {
    isHeld = new Promise((resolve) => {
      answer = resolve;
    });
  };
  async function open() {
    newest = 1;
    isHeld = undefined;
    mockServer = async (query) => {
      const offset = Number(query.get("offset"));
      await isHeld;
      return { items: rows(newest + offset, 30), total: 90, offset };
    };
    const { result, rerender } = renderHook(({ q }: { q: string }) => usePagedList<Row>(["turns"], "/list", { q }), {
      wrapper,
      initialProps: { q: "all" },
    });
    await waitFor(() => expect(result.current.items).toHaveLength(30));
    newest = 1001;
    return { list: () => result.current, rerender };
  }

  test("which has just begun", async () => {
    const { list } = await open();
    hold();
    await act(async () => {
      void list().query.refetch();
      list().loadMore(); // the list reaches its edge before it is drawn as being read
    });
    answer();
    await waitFor(() => expect(list().items).toHaveLength(60));
    expect(list().items[0]?.id).toBe(1001);
  });

  test("which waits for the network", async () => {
    const { list } = await open();
    onlineManager.setOnline(false);
    await act(async () => void list().query.refetch());
    for (let edge = 0; edge < 2; edge += 1) await act(async () => list().loadMore());
    mockAsked.length = 0;
    await act(async () => onlineManager.setOnline(true));
    await waitFor(() => expect(list().items).toHaveLength(60));
    expect(list().items[0]?.id).toBe(1001);
    expect(mockAsked).toHaveLength(2); // the page only once
  });

  test("nor that of another filter, which shows by then", async () => {
    const { list, rerender } = await open();
    rerender({ q: "paid" });
    await waitFor(() => expect(list().items[0]?.id).toBe(1001));
    void queryClient.invalidateQueries({ queryKey: ["turns", { q: "all" }], refetchType: "none" });
    hold();
    await act(async () => void list().query.refetch());
    await act(async () => list().loadMore());
    rerender({ q: "all" });
    await act(async () => answer());
    await waitFor(() => expect(list().items[0]?.id).toBe(1001));
    expect(list().items).toHaveLength(30);
  });
});

test("a refresh keeps as many rows as the preload had put into one page", async () => {
  const total = 249;
  mockServer = (query) => {
    const [offset, limit] = [Number(query.get("offset")), Number(query.get("limit"))];
    return { items: rows(1001 + offset, Math.min(limit, total - offset)), total, offset };
  };
  queryClient.setQueryData(["preloaded", { q: "" }], {
    pages: [{ items: rows(1, 220), total: 220, offset: 0, limit: 220 }],
    pageParams: [0],
  });
  const { result } = renderHook(() => usePagedList<Row>(["preloaded"], "/list", { q: "" }), { wrapper });
  expect(result.current.items).toHaveLength(220);
  await act(() => result.current.query.refetch());
  const shown = () => result.current.items.map(({ id }) => id);
  await waitFor(() => expect(shown()[0]).toBe(1001));
  expect(shown().length).toBeGreaterThanOrEqual(220);
  act(() => result.current.loadMore());
  await waitFor(() => expect(shown()).toEqual(rows(1001, total).map(({ id }) => id)));
});

test("a row that moved onto the next page shows once", () =>
  expect(joined([{ items: rows(1, 3) }, { items: rows(3, 2) }]).map(({ id }) => id)).toEqual([1, 2, 3, 4]));

test("the rows found outlive a search that fails", async () => {
  mockServer = (query) => {
    if (query.get("q") === "bad") throw new Error("network");
    return { items: rows(1, 2), total: 2, offset: 0 };
  };
  const { result, rerender } = renderHook(
    ({ q }: { q: string }) => usePagedList<Row>(["kept"], "/list", { q }, true, { keep: true }),
    { wrapper, initialProps: { q: "good" } },
  );
  await waitFor(() => expect(result.current.items).toHaveLength(2));
  queryClient.setDefaultOptions({ queries: { ...queryClient.getDefaultOptions().queries, retry: false } });
  rerender({ q: "bad" });
  await waitFor(() => expect(result.current.query.error).toBeTruthy());
  expect(result.current.items).toHaveLength(2);
});
