/*
 * Puts the lock through cold starts, questions to the phone and trips to the background, with a
 * scripted phone and a fake clock. startApp loads a fresh copy of the module, so its store, its
 * open question and its time of leaving begin anew in each test. A test then sets the phone's
 * answer, calls unlock or setLockEnabled, reports app states by hand and reads getLock.
 */
import type { PhoneAnswer } from "@/core/device/phoneLock";

const mockPhone = { isSet: jest.fn(async () => true), ask: jest.fn<Promise<PhoneAnswer>, []>() };
// Jest lifts this call above the imports and lets it use mockPhone because of the "mock" in front.
// The factory runs later, when startApp requires the lock.
jest.mock("@/core/device/phoneLock", () => ({ phoneLock: mockPhone }));
const mockHooks: (() => Promise<void>)[] = [];
jest.mock("@/core/auth", () => ({ onSignOut: (_phase: string, hook: () => Promise<void>) => mockHooks.push(hook) }));

const TEXTS = { message: "", cancel: "", fallback: "" };
const NOON = Date.parse("2026-03-02T12:00:00Z");

/** A cold start of the app. */
async function startApp(flag?: string) {
  // loadLock reads the storage once per copy of the module, so a cold start needs a new copy.
  jest.resetModules();
  // Requiring the lock registers its sign-out hook again. Without this line the last test would
  // also run the hooks of earlier copies.
  mockHooks.length = 0;
  const { secureStorage } = require("@/core/device/secure") as typeof import("@/core/device/secure");
  if (flag) await secureStorage.set("tembra.lock", flag);
  const lock = require("./lock") as typeof import("./lock");
  await lock.loadLock(true);
  return { ...lock, stored: () => secureStorage.get("tembra.lock") };
}

beforeEach(() => {
  jest.useFakeTimers({ now: NOON });
  mockPhone.isSet.mockResolvedValue(true);
  // mockReset also drops one-time answers left over, and the call count that one test checks.
  mockPhone.ask.mockReset().mockResolvedValue("success");
});
afterEach(() => jest.useRealTimers());

test.each([
  ["in the background for 119 seconds", "background", 119, false],
  ["in the background for 120 seconds", "background", 120, true],
  ["behind a panel of the phone for an hour", "inactive", 3600, false],
])("%s", async (_, state, seconds, isLocked) => {
  const lock = await startApp("1");
  await lock.unlock(TEXTS);
  // "inactive" covers the app but notes no time of leaving; only "background" does. In the third
  // row that time stays unset, so even an hour locks nothing.
  lock.onAppStateChange("inactive");
  lock.onAppStateChange(state);
  expect(lock.getLock()).toMatchObject({ covered: true, locked: false });
  // The limit is inclusive: 119,000 ms is below 120,000 and keeps the app open, 120,000 ms locks
  // it.
  jest.setSystemTime(NOON + seconds * 1000);
  lock.onAppStateChange("active");
  expect(lock.getLock()).toMatchObject({ covered: false, locked: isLocked });
});

test.each([
  ["set back an hour", 10, -3600, true],
  ["set back by less than the time away", 130, -60, true],
  ["set forward a little", 10, 60, false],
])("the phone's clock is %s meanwhile", async (_, seconds, change, isLocked) => {
  const lock = await startApp("1");
  await lock.unlock(TEXTS);
  lock.onAppStateChange("background");
  // Advancing the timers moves both clocks, setSystemTime only the phone's. The rows give 10 -
  // 3600 = -3590 s, negative, so locked; 130 - 60 = 70 s against 130 s on the steady clock, where
  // the larger counts, so locked; 10 + 60 = 70 s, so still open.
  jest.advanceTimersByTime(seconds * 1000);
  jest.setSystemTime(Date.now() + change * 1000);
  lock.onAppStateChange("active");
  expect(lock.getLock().locked).toBe(isLocked);
});

test.each<[PhoneAnswer, object]>([
  ["success", { locked: false, error: null }],
  ["cancel", { locked: true, error: null }],
  ["lockout", { locked: true, error: "lockout" }],
  ["failed", { locked: true, error: "failed" }],
  ["unavailable", { locked: false, available: false }], // a phone that lost its own lock
])("a cold start is locked, and the phone answers %s", async (answer, expected) => {
  const { getLock, unlock } = await startApp("1");
  expect(getLock()).toMatchObject({ ready: true, locked: true });
  mockPhone.ask.mockResolvedValue(answer);
  await unlock(TEXTS);
  expect(getLock()).toMatchObject(expected);
});

test("the phone's own prompt takes the app to the background, which locks nothing", async () => {
  const { getLock, unlock, onAppStateChange } = await startApp("1");
  // 300 s is past the limit of 120 s, so the return does find a lock due. The success that comes
  // after it sets locked to false again.
  mockPhone.ask.mockImplementation(async () => {
    onAppStateChange("background");
    jest.setSystemTime(NOON + 300_000);
    onAppStateChange("active");
    return "success";
  });
  expect(await unlock(TEXTS)).toBe(true);
  expect(getLock()).toMatchObject({ locked: false, covered: false });
});

test("whoever leaves the app while the phone asks is away all the same", async () => {
  const { getLock, unlock, setLockEnabled, onAppStateChange } = await startApp("1");
  await unlock(TEXTS);
  mockPhone.ask.mockImplementation(async () => {
    onAppStateChange("background");
    return "cancel";
  });
  expect(await setLockEnabled(false, TEXTS)).toBe(false);
  expect(getLock().covered).toBe(true);
  jest.setSystemTime(NOON + 3_600_000);
  onAppStateChange("active");
  expect(getLock()).toMatchObject({ locked: true, covered: false });
});

test("an hour away behind the phone's question locks the app, unless it is answered", async () => {
  const { getLock, unlock, setLockEnabled, onAppStateChange } = await startApp("1");
  await unlock(TEXTS);
  // The return to "active" locks the app before the answer is in, and a cancel doesn't undo that.
  mockPhone.ask.mockImplementation(async () => {
    onAppStateChange("background");
    jest.setSystemTime(NOON + 3_600_000);
    onAppStateChange("active");
    return "cancel";
  });
  expect(await setLockEnabled(false, TEXTS)).toBe(false);
  expect(getLock()).toMatchObject({ locked: true, covered: false });
});

test("a question that the phone dropped keeps the app neither open nor locked", async () => {
  const { getLock, unlock, setLockEnabled, onAppStateChange } = await startApp("1");
  await unlock(TEXTS);
  mockPhone.ask.mockReturnValueOnce(new Promise(() => {}));
  void setLockEnabled(false, TEXTS);
  // Same text and less than 3000 ms later, so it joins the open question instead of calling the
  // phone.
  void unlock(TEXTS); // a second tap, before the question shows
  onAppStateChange("background");
  jest.advanceTimersByTime(3_600_000);
  onAppStateChange("active");
  expect(getLock().locked).toBe(true);
  expect(await unlock(TEXTS)).toBe(true);
  // The first unlock, the dropped question and the last unlock; the second tap added none.
  expect(mockPhone.ask).toHaveBeenCalledTimes(3);
});

test("whoever is back at once, after the phone dropped its question, is asked anew by the first press", async () => {
  const { unlock, onAppStateChange } = await startApp("1");
  mockPhone.ask.mockReturnValueOnce(new Promise(() => {}));
  void unlock(TEXTS);
  onAppStateChange("background");
  // 1000 ms is still within the 3000 ms in which the same question is joined. Had the trip to the
  // background not aged it, the last unlock would wait forever on a promise that never settles.
  jest.advanceTimersByTime(1000);
  onAppStateChange("active");
  expect(await unlock(TEXTS)).toBe(true);
});

test("whoever opens the app doesn't answer an earlier question to turn its lock off", async () => {
  const { getLock, unlock, setLockEnabled, onAppStateChange } = await startApp("1");
  await unlock(TEXTS);
  let cancel = (_answer: PhoneAnswer) => {};
  mockPhone.ask.mockReturnValueOnce(new Promise((done) => (cancel = done)));
  // The other message makes this a different question. With the same text, its caller would be
  // handed the answer to the newer one, and that success would turn the lock off.
  const turnedOff = setLockEnabled(false, { ...TEXTS, message: "Turn off?" });
  onAppStateChange("background");
  jest.advanceTimersByTime(3_600_000);
  onAppStateChange("active");
  mockPhone.ask.mockImplementationOnce(async () => {
    cancel("cancel"); // a new question ends the one that is open
    return "success";
  });
  expect([await unlock(TEXTS), await turnedOff, getLock().enabled]).toEqual([true, false, true]);
});

test("a finger on the power button opens the app as the person leaves it: it locks again all the same", async () => {
  const { getLock, unlock, onAppStateChange } = await startApp("1");
  mockPhone.ask.mockImplementation(async () => {
    // A success restarts the time of leaving but doesn't clear it, so the hour counts from the
    // answer.
    onAppStateChange("background");
    return "success";
  });
  expect(await unlock(TEXTS)).toBe(true);
  jest.advanceTimersByTime(3_600_000);
  onAppStateChange("active");
  expect(getLock().locked).toBe(true);
});

test("turning the lock on and off asks the phone, and a refusal changes nothing", async () => {
  const { getLock, setLockEnabled, stored } = await startApp();
  // Only the first call gets this answer; the next falls back to the success set in beforeEach.
  mockPhone.ask.mockResolvedValueOnce("cancel");
  expect([await setLockEnabled(true, TEXTS), await stored()]).toEqual([false, null]);
  expect([await setLockEnabled(true, TEXTS), await stored()]).toEqual([true, "1"]);
  mockPhone.ask.mockResolvedValueOnce("failed");
  expect([await setLockEnabled(false, TEXTS), await stored()]).toEqual([false, "1"]);
  expect([await setLockEnabled(false, TEXTS), await stored()]).toEqual([true, null]);
  expect(getLock().enabled).toBe(false);
});

test("the lock goes with the session", async () => {
  const { getLock, stored } = await startApp("1");
  for (const hook of mockHooks) await hook();
  expect([getLock().enabled, getLock().locked, await stored()]).toEqual([false, false, null]);
});
