import { onlineManager, QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseConfig } from "@/contract/caisse";
import { api } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { preloadKeys } from "@/offline/preload/preloadKeys";
import { queryClient } from "@/offline/queryClient";
import { useCaisseCatalog, useCaisseConfig, useCaisseCustomers, useOfflinePass } from "./data";

jest.mock("@/core/api", () => ({ api: jest.fn() }));
jest.mock("@/offline/connectivity", () => ({ isOnline: () => mockOnline, subscribeConnectivity: () => () => {} }));
let mockOnline = true;
const asked = jest.mocked(api);

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
const settle = () => act(() => jest.advanceTimersByTimeAsync(10_000)); // with its tries
const goOnline = (isOn: boolean) => {
  mockOnline = isOn;
  act(() => onlineManager.setOnline(isOn));
};

beforeEach(() => {
  jest.useFakeTimers();
  jest.resetAllMocks();
  queryClient.clear();
  goOnline(true);
});
afterEach(() => jest.useRealTimers());

const register = { offline: { enabled: true }, session: { id: 7, state: "opened" } } as CaisseConfig;
test.each([
  [503, 4], // three tries, and once more
  [408, 2], // a wait was wait enough
  [403, 1],
])("a pass answered with %s is asked %s times in all", async (status, times) => {
  asked.mockRejectedValue(new ApiError(status, "error"));
  const first = renderHook(() => useOfflinePass("lac", register), { wrapper });
  await settle();
  asked.mockResolvedValue({ sessionId: 7, login: 4 });
  goOnline(false);
  goOnline(true);
  await settle();
  first.unmount();
  const { result } = renderHook(() => useOfflinePass("lac", register), { wrapper });
  await settle();
  expect(asked).toHaveBeenCalledTimes(times);
  expect(result.current.data).toEqual(times > 1 ? { sessionId: 7, login: 4 } : undefined);
});

test("a register read last stands, though its list was read under a later date", async () => {
  const closed = { id: 1, session: null } as CaisseConfig;
  const opened = { id: 1, session: { id: 7, state: "opened" } } as CaisseConfig;
  const inAnHour = Date.now() + 3_600_000; // the phone's clock was set back since
  queryClient.setQueryData(caisseKeys.configs("lac"), [closed], { updatedAt: inAnHour });
  asked.mockResolvedValue(opened);
  const { result } = renderHook(() => useCaisseConfig("lac", 1), { wrapper });
  expect(result.current.data?.session).toBeNull();
  await settle();
  expect(result.current.data?.session).toEqual(opened.session);
});

test("a catalogue is an answer of now, never one of the phone's own HTTP cache; unchanged it isn't sent again", async () => {
  asked.mockImplementation(async (_path, options) => {
    options?.onHeaders?.(new Headers({ etag: '"v2"' }));
    return { products: [] };
  });
  const { result } = renderHook(() => useCaisseCatalog("lac", 1), { wrapper });
  await settle();
  expect(asked.mock.calls[0]![1]).toMatchObject({ headers: { "Cache-Control": "no-cache" } });
  expect(result.current.data).toEqual({ products: [], etag: '"v2"' });

  asked.mockRejectedValue(new ApiError(304, "error"));
  act(() => void result.current.refetch());
  await settle();
  expect(asked.mock.calls[1]![1]).toMatchObject({ headers: { "If-None-Match": '"v2"' } });
  expect(result.current.data).toEqual({ products: [], etag: '"v2"', fetchedAt: expect.any(String) });
});

test("without a network the customers are those that the phone holds; before it got any, none were seen", async () => {
  goOnline(false);
  const { result, rerender } = renderHook(({ q }: { q: string }) => useCaisseCustomers("lac", q), {
    wrapper,
    initialProps: { q: "" },
  });
  await settle();
  expect(result.current).toMatchObject({ data: undefined, fetchStatus: "paused" });
  act(() => void queryClient.setQueryData(preloadKeys("lac").customers, [{ id: 1, name: "Aline", city: null }]));
  rerender({ q: "ali" });
  await settle();
  expect(result.current.data?.items).toMatchObject([{ id: 1 }]);
  expect(asked).not.toHaveBeenCalled();
});
