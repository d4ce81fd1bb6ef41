/*
 * Sets the outbox's snapshot and the query cache by hand and asks `useWaiting` which writes a list
 * still lacks. Two notes wait at first; `deliver` moves the first to the delivered ones, and the
 * other steps decide whether the list can be taken to hold it. So "1,2" means that the first is
 * still shown beside the list, and "2" that it no longer is. The date stands still until a test
 * moves it: a read and a delivery may bear the same time, and their order has to be known
 * otherwise.
 */
import { dehydrate, hydrate, type QueryKey, QueryObserver } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react-native";
import { ApiError } from "@/core/apiError";
import { snapshot } from "@/offline/outbox/phoneOutbox";
import type { OutboxSnapshot } from "@/offline/outbox/records";
import { aNote } from "@/offline/outbox/testing/aPhone";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { usePendingWrites, useWaiting } from "./useWaiting";

const PATH = "/erp/kivu/contacts";
const LIST = ["erp", "kivu", "contacts", "list"];
const ALL = [...LIST, { filter: "all" }];
const NOON = 1_800_000_000_000;
const MINUTE = 60_000;
const aContact = (id: string) => aNote({ id, path: PATH, invalidate: [["erp", "kivu", "contacts"]] });
const [first, second] = [aContact("1"), aContact("2")];

const setClock = (minutes: number) => jest.spyOn(Date, "now").mockReturnValue(NOON + minutes * MINUTE);
const outbox = (state: Partial<OutboxSnapshot>) => act(() => snapshot.set(state));
const read = (key: QueryKey = ALL, names: Promise<string[]> | string[] = ["Amani"]) =>
  act(() => queryClient.fetchQuery({ queryKey: key, queryFn: async () => names, staleTime: 0 }));
/** The first of the two is sent. */
async function deliver(): Promise<void> {
  await outbox({ pending: [second], delivered: [{ ...first, deliveredAt: Date.now(), made: 7 }] });
  // The mark also lets a later `read` fetch after the clock was set back, when the data's date
  // lies ahead and would pass for fresh.
  await act(() => queryClient.invalidateQueries({ queryKey: LIST })); // as the outbox does
}
const shown = (key: QueryKey = ALL) =>
  renderHook(() => useWaiting(PATH, key))
    .result.current.map(({ id }) => id)
    .join();

beforeEach(async () => {
  setClock(0);
  queryClient.clear();
  snapshot.set({ pending: [first, second], failed: [], outgoing: [], delivered: [], ready: true });
  // Read while both notes wait, so the list starts out lacking both.
  await read();
});
afterEach(() => jest.restoreAllMocks());
afterAll(() => queryClient.clear()); // its timers would keep the run alive

/**
 * Fills another filter's list, in pages. The delivered note has `made: 7`: a row 7 shows that the
 * contact stands there, a row 8 doesn't.
 */
const readRows = (params: object, ids: number[]) =>
  act(() => queryClient.setQueryData([...LIST, params], { pages: [{ items: ids.map((id) => ({ id })) }] }));

/** Read again while the write was on its way. */
async function readMeanwhile(): Promise<void> {
  let answer = (_: string[]) => {};
  const reading = queryClient.fetchQuery({
    queryKey: ALL,
    queryFn: () => new Promise<string[]>((done) => (answer = done)),
    staleTime: 0,
  });
  // The fetch began before this, so its answer may lack the write although it lands afterwards.
  await deliver();
  await act(async () => {
    answer(["Amani"]);
    await reading;
  });
}
/** The app ends, and finds on the phone what it had. */
function restart(): void {
  // Through text and back, so that nothing survives which couldn't be stored.
  const stored = JSON.parse(JSON.stringify(dehydrate(queryClient)));
  const { delivered } = snapshot.get();
  queryClient.clear();
  snapshot.set({ delivered: [], ready: false });
  // The lists come back while the outbox isn't ready yet; the delivered notes follow with `ready`.
  hydrate(queryClient, stored);
  snapshot.set({ delivered, ready: true });
}

/** The list was scrolled to its end: what stood there before isn't read again. */
const readFurther = () =>
  act(() =>
    queryClient
      .getQueryCache()
      .find({ queryKey: ALL })!
      .fetch({ queryKey: ALL, queryFn: async () => ["Amani"] }, { meta: { fetchMore: { direction: "forward" } } }),
  );

// The steps run in order, and the last entry is what `useWaiting` then gives. A whole read begun
// after the delivery takes the first note away; a further page or a change on the phone doesn't.
// For the preload, the write is delivered at minute 2 and the data is dated minute 1, so the list
// can't hold it yet.
test.each<[string, (() => unknown)[], string]>([
  ["waits", [], "1,2"],
  ["was sent since the list was read", [deliver], "1,2"],
  ["was sent, and the list read again", [deliver, read], "2"],
  ["was sent while the list was being read", [readMeanwhile], "1,2"],
  ["was sent, and only a further page of the list read", [deliver, readFurther], "1,2"],
  ["was sent, and the list read again, then further", [deliver, readFurther, read, readFurther], "2"],
  ["was sent, and the list changed on the phone alone", [deliver, () => change(NOON)], "1,2"],
  [
    "was sent, and the list found by the preload before",
    [() => setClock(2), deliver, () => change(NOON + MINUTE)],
    "1,2",
  ],
  ["was sent, and its answer is what shows", [deliver, () => act(() => putAnswer(ALL, ["Amani", "Zawadi"]))], "2"],
  ["was sent, and stands in another filter's list", [deliver, () => readRows({ filter: "companies" }, [7])], "2"],
  ["was sent, and stands in no list yet", [deliver, () => readRows({ filter: "companies" }, [8])], "1,2"],
  ["was refused", [() => outbox({ pending: [second], failed: [first] })], "2"],
  ["was sent after the clock was set back", [() => setClock(-10), deliver], "1,2"],
  ["was sent, and the list read after the clock was set back", [deliver, () => setClock(-10), read], "2"],
  ["was sent before a restart", [deliver, restart], "1,2"],
  [
    "was sent and read before a restart, with a clock that was wrong",
    [deliver, () => setClock(-10), read, restart],
    "2",
  ],
])("a write that %s: what the list lacks", async (_, steps, expected) => {
  for (const step of steps) await step();
  expect(shown()).toBe(expected);
});
/**
 * May stand below the table, as the steps call it when the tests run.
 */
const change = (updatedAt: number) => act(() => queryClient.setQueryData(ALL, ["Bahati"], { updatedAt }));

test("each list tells for itself; a search that wasn't read yet has no news", async () => {
  const companies = [...LIST, { filter: "companies" }];
  await read(companies);
  await deliver();
  await read();
  // `companies` was last read before the delivery, and reading `ALL` says nothing about it. The
  // search has no data that could lack the first note, so it gives just the one that waits.
  expect([companies, [...LIST, { q: "ama" }]].map(shown)).toEqual(["1,2", "2"]);
});

describe("a read after the write that had no answer", () => {
  const none = new ApiError(0, "network");
  // With `retry` on, the library's own attempts would be counted among the calls.
  const observe = (queryKey: QueryKey, queryFn: () => Promise<unknown>) =>
    new QueryObserver(queryClient, { queryKey, queryFn, retry: false }).subscribe(() => {});
  // `Date` is left to the spy of `setClock`, so the date stands still while the timers run.
  beforeEach(() => jest.useFakeTimers({ doNotFake: ["Date"] }));
  afterEach(() => jest.useRealTimers());

  test("is asked again until it holds the write", async () => {
    const queryFn = jest.fn().mockRejectedValueOnce(none).mockResolvedValue(["Amani", "Zawadi"]);
    const leave = observe(ALL, queryFn);
    await deliver();
    expect(shown()).toBe("1,2");
    await act(() => jest.advanceTimersByTimeAsync(6000));
    expect(shown()).toBe("2");
    await act(() => jest.advanceTimersByTimeAsync(60_000));
    // The first call failed, the second held the write; the further minute brings no third.
    expect(queryFn).toHaveBeenCalledTimes(2);
    leave();
  });

  test("is asked again ever more rarely, and only where the screen has something to show", async () => {
    const [queryFn, neverRead] = [jest.fn().mockRejectedValue(none), jest.fn().mockRejectedValue(none)];
    const leave = [observe(ALL, queryFn), observe([...LIST, { filter: "companies" }], neverRead)];
    await deliver();
    // Pulls by hand that fail mustn't use up the short waits, or fewer than 12 calls would follow.
    for (let pulls = 0; pulls < 4; pulls++) await act(() => queryClient.refetchQueries({ queryKey: ALL }));
    const before = [queryFn, neverRead].map(({ mock }) => mock.calls.length);
    await act(() => jest.advanceTimersByTimeAsync(10 * MINUTE));
    const after = [queryFn, neverRead].map(({ mock }, index) => mock.calls.length - before[index]!);
    // Calls come at 5, 15, 35 and 75 s, then each 60 s from 135 to 555: 4 + 8 = 12 within 600 s,
    // the next being due at 615. The list that never had data isn't asked again.
    expect(after).toEqual([12, 0]); // after 5, 10, 20 and 40 s, then each minute
    for (const stop of leave) stop();
  });
});

test("what was read before the phone's outbox was holds all that was sent before", async () => {
  await outbox({ ready: false, pending: [], delivered: [] });
  await read();
  // The delivery becomes known after the read, but belongs to a time before it: the note counts as
  // held.
  await outbox({ ready: true, pending: [second], delivered: [first] });
  expect(shown()).toBe("2");
});

test("a record with such a write is found by its path", () => {
  snapshot.set({
    pending: [`${PATH}/12`, `${PATH}/123/photo`, `${PATH}/nouveau`].map((path, at) => aNote({ id: `${at}`, path })),
  });
  // 12 and 123 are told apart by the whole path segment, and what follows it doesn't matter.
  // `nouveau` is no number and is left out.
  expect([...renderHook(() => usePendingWrites("kivu", "contacts", ALL)).result.current.keys()]).toEqual([12, 123]);
});
