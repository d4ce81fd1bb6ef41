import NetInfo from "@react-native-community/netinfo";
import { onlineManager } from "@tanstack/react-query";
import { getConnectivity, isOnline, newId, startConnectivity, subscribeConnectivity } from "./connectivity";

const MINUTE = 60_000;
let report: (isConnected: boolean | null, type?: string) => void;
let answer: number | "silence" | "failure" = 404;
const changes: boolean[] = [];
const probe = jest.fn((_: string, { signal }: RequestInit) => {
  if (answer === "failure") return Promise.reject(new TypeError());
  if (answer !== "silence") return Promise.resolve({ status: answer });
  return new Promise((_, reject) => signal!.addEventListener("abort", () => reject(signal!.reason)));
});

beforeAll(async () => {
  jest.useFakeTimers();
  globalThis.fetch = probe as never;
  const listen = jest.mocked(NetInfo.addEventListener).mockReturnValue(() => {});
  expect(getConnectivity()).toEqual({ online: true, type: "unknown", reachable: null });
  startConnectivity();
  startConnectivity();
  expect(listen).toHaveBeenCalledTimes(1);
  report = (isConnected, type = "wifi") => listen.mock.calls[0]![0]({ isConnected, type } as never);
  subscribeConnectivity(() => changes.push(isOnline()));
});
beforeEach(async () => {
  answer = 404;
  report(false);
  report(true);
  await jest.advanceTimersByTimeAsync(0);
  changes.length = 0;
  probe.mockClear();
});

test("the network lost and back is known at once, to reads too, and told once", async () => {
  report(false, "none");
  report(false, "none");
  expect([isOnline(), onlineManager.isOnline()]).toEqual([false, false]);
  report(true, "cellular");
  expect([isOnline(), onlineManager.isOnline()]).toEqual([true, true]);
  await jest.advanceTimersByTimeAsync(0);
  expect(getConnectivity()).toEqual({ online: true, type: "cellular", reachable: true });
  expect(changes).toEqual([false, true, true]);
  report(null, "unknown");
  expect(isOnline()).toBe(true);
});

test.each(["silence", "failure", 503] as const)("a platform that answers with %s counts as no network", async (how) => {
  answer = how;
  await jest.advanceTimersByTimeAsync(2 * MINUTE);
  expect(getConnectivity()).toEqual({ online: false, type: "wifi", reachable: false });
  answer = 401;
  await jest.advanceTimersByTimeAsync(20_000);
  expect(isOnline()).toBe(true);
  expect(changes).toEqual([false, true]);
});

test("a network that comes and goes leaves one question a minute behind", async () => {
  answer = "silence";
  for (let round = 0; round < 10; round++) {
    await jest.advanceTimersByTimeAsync(21_000); // a second question is under way
    report(false);
    report(true);
  }
  answer = 404;
  await jest.advanceTimersByTimeAsync(MINUTE);
  probe.mockClear();
  await jest.advanceTimersByTimeAsync(10 * MINUTE);
  expect(probe).toHaveBeenCalledTimes(10);
});

test("an id has the form that the platform checks", () => {
  expect(newId()).toMatch(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/);
});
