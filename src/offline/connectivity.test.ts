import NetInfo from "@react-native-community/netinfo";
import { onlineManager } from "@tanstack/react-query";
import { api, letArrive } from "@/core/api";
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
  jest.spyOn(console, "warn").mockImplementation(() => {});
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

/** The app asks something of its own. Undefined: no answer comes. */
async function request(status?: number): Promise<void> {
  const answer = new Response("{}", { status });
  const { fetch } = globalThis;
  globalThis.fetch = (async () => (status ? answer : new Promise(() => {}))) as never;
  void api("/orders").catch(() => {});
  await jest.advanceTimersByTimeAsync(0);
  globalThis.fetch = fetch;
}

test.each(["silence", "failure", 503] as const)("a platform that answers with %s counts as no network", async (how) => {
  answer = how;
  await jest.advanceTimersByTimeAsync(2 * MINUTE);
  expect(getConnectivity()).toEqual({ online: false, type: "wifi", reachable: false });
  answer = 401;
  await jest.advanceTimersByTimeAsync(20_000);
  expect(isOnline()).toBe(true);
  expect(changes).toEqual([false, true]);
});

test.each([
  ["silence", 9000],
  [503, 4000], // the platform starts anew
] as const)("one question that is answered with %s tells nobody anything", async (how, lasts) => {
  answer = how;
  await jest.advanceTimersByTimeAsync(MINUTE + lasts);
  answer = 404;
  await jest.advanceTimersByTimeAsync(MINUTE);
  expect(probe).toHaveBeenCalledTimes(2);
  expect(changes).toEqual([]);
});

test("while the platform answers the app, it isn't asked; any answer ends a question, and the silence", async () => {
  answer = "silence";
  for (let second = 0; second < 600; second += 50) {
    await request(403);
    await jest.advanceTimersByTimeAsync(50_000);
  }
  expect(probe).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(25_000); // asked twice by now
  await request(200);
  expect(changes).toEqual([]);
  await jest.advanceTimersByTimeAsync(2 * MINUTE);
  expect(changes).toEqual([false]);
  await request(502);
  expect(isOnline()).toBe(false);
  await request(409);
  expect(isOnline()).toBe(true);
});

test("a line that dies while somebody works is known 25 seconds after what they asked for", async () => {
  answer = "silence";
  await request();
  await jest.advanceTimersByTimeAsync(24_900);
  expect(isOnline()).toBe(true);
  await jest.advanceTimersByTimeAsync(200);
  expect(isOnline()).toBe(false);
});

test.each([
  ["the phone says so", 0, () => report(false)],
  ["nothing answers", 24_900, () => {}],
])("a lost line ends the write that somebody waits for, and none that is tried later: %s", async (_, after, loseIt) => {
  answer = "silence";
  const ended: string[] = [];
  const write = (name: string) => api(`/${name}`, { body: {} }).catch(() => ended.push(name));
  void write("before");
  void write("left");
  await jest.advanceTimersByTimeAsync(after);
  letArrive("/left");
  expect(ended).toEqual([]);
  loseIt();
  await jest.advanceTimersByTimeAsync(200);
  expect([isOnline(), ended]).toEqual([false, []]); // it may be back in a moment
  void write("later");
  await jest.advanceTimersByTimeAsync(5000);
  expect(ended).toEqual(["before"]);
  await jest.advanceTimersByTimeAsync(40_000);
  expect(ended).toEqual(["before"]);
});

test("a line that dies just after another answer is known as soon", async () => {
  answer = "silence";
  const ended = jest.fn();
  void api("/orders", { body: {} }).catch(ended);
  await jest.advanceTimersByTimeAsync(1000);
  await request(200);
  await jest.advanceTimersByTimeAsync(31_000);
  expect([isOnline(), ended.mock.calls.length]).toEqual([false, 1]);
});

test("a network that blinks ends no write", async () => {
  answer = "silence";
  const ended = jest.fn();
  void api("/orders", { body: {} }).catch(ended);
  report(false);
  await jest.advanceTimersByTimeAsync(3000);
  answer = 404;
  report(true);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(ended).not.toHaveBeenCalled();
});

test("an answer that comes once the phone has lost its network doesn't bring it back", async () => {
  report(false, "none");
  await request(200);
  expect(isOnline()).toBe(false);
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
