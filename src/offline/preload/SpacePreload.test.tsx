import { IsRestoringProvider, QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { act, render } from "@testing-library/react-native";
import { useCurrentSpace } from "@/core/currentSpace";
import { observable } from "@/core/observable";
import { preloadSpace } from "./preloadSpace";
import { PRELOAD_NETWORK_AGE, PRELOAD_OPEN_AGE, SpacePreload } from "./SpacePreload";

jest.mock("./preloadSpace", () => ({ preloadSpace: jest.fn() }));
jest.mock("@/core/currentSpace", () => ({ useCurrentSpace: jest.fn() }));
jest.mock("@/offline/connectivity", () => ({
  isOnline: () => mockNetwork.get().online,
  subscribeConnectivity: (listener: () => void) => mockNetwork.subscribe(listener),
}));
jest.mock("@/offline/outbox/phoneOutbox", () => ({
  getOutbox: () => mockOutbox.get(),
  subscribeOutbox: (listener: () => void) => mockOutbox.subscribe(listener),
}));
const mockNetwork = observable({ online: true, type: "wifi" });
const mockOutbox = observable({ pending: [] as string[], flushing: false });

const client = new QueryClient();
const preloads = () => {
  const { calls } = jest.mocked(preloadSpace).mock;
  return calls.splice(0).map(([, space, { maxAge }]) => [space, maxAge]);
};
function app(subdomain: string, { status = "active", isRestoring = false } = {}) {
  jest.mocked(useCurrentSpace).mockReturnValue({ space: { subdomain, status }, ready: true } as never);
  return (
    <QueryClientProvider client={client}>
      <IsRestoringProvider value={isRestoring}>
        <SpacePreload />
      </IsRestoringProvider>
    </QueryClientProvider>
  );
}

test("a preload starts when a space opens, the network returns or the queue has emptied", async () => {
  const { rerender, unmount } = render(app("lac", { isRestoring: true }));
  rerender(app("kasai", { status: "provisioning" }));
  expect(preloads()).toEqual([]);
  rerender(app("lac"));
  expect(preloads()).toEqual([["lac", PRELOAD_OPEN_AGE]]);

  await act(() => mockNetwork.set({ type: "cellular" }));
  await act(() => mockNetwork.set({ online: false }));
  expect(preloads()).toEqual([]);
  await act(() => mockNetwork.set({ online: true }));
  expect(preloads()).toEqual([["lac", PRELOAD_NETWORK_AGE]]);

  await act(() => mockOutbox.set({ flushing: true })); // a write that never waited
  await act(() => mockOutbox.set({ flushing: false }));
  await act(() => mockOutbox.set({ pending: ["sale"], flushing: true }));
  await act(() => mockOutbox.set({ pending: [] }));
  expect(preloads()).toEqual([]);
  await act(() => mockOutbox.set({ flushing: false }));
  expect(preloads()).toEqual([["lac", 0]]);

  jest.useFakeTimers();
  for (let run = 0; run < 3; run++) jest.mocked(preloadSpace).mockResolvedValueOnce("failed");
  rerender(app("fleuve"));
  expect(preloads()).toEqual([["fleuve", PRELOAD_OPEN_AGE]]);
  for (const minutes of [2, 4, 8]) {
    await act(() => jest.advanceTimersByTimeAsync(minutes * 60_000 - 1000));
    expect(preloads()).toEqual([]);
    await act(() => jest.advanceTimersByTimeAsync(1000));
    expect(preloads()).toEqual([["fleuve", PRELOAD_OPEN_AGE]]);
  }
  await act(() => jest.advanceTimersByTimeAsync(3_600_000));
  expect(preloads()).toEqual([]);
  unmount();
  await act(() => mockNetwork.set({ online: false }));
  await act(() => mockNetwork.set({ online: true }));
  expect(preloads()).toEqual([]);
});
