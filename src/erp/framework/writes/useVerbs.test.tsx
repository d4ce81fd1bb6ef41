/*
 * Runs `useVerbs` with a mock in place of the outbox and looks at what a person would notice: the
 * record and the lists in the query cache, the toasts, and the keys under which requests left. The
 * turns, the decisions and the query cache are the real ones and outlive a test, so `beforeEach`
 * empties or refills what the next one would trip over. A test sets `mockAnswer` before it runs a
 * verb, because the mock calls it at the moment of sending. Where an answer is held back, the run
 * isn't awaited, and the test lets the answer go later.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react-native";
import { NavigationContext } from "expo-router/react-navigation";
import type { ReactNode } from "react";
import { IntlProvider } from "use-intl";
import { ApiError } from "@/core/apiError";
import { MESSAGES } from "@/messages";
import type { WriteKeys } from "@/offline/outbox/intentKeys";
import type { WriteRequest } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import { toastQueue } from "@/ui/toast";
import { patch } from "./cachePatch";
import { decisions } from "./decisions";
import { useVerbs, type Verb } from "./useVerbs";

type Answer = { id?: number; state?: string; status?: string };
/**
 * The prefix `mock` is needed: Jest lifts `jest.mock` above the imports and lets its factory refer
 * to outside variables when they are named so.
 */
let mockAnswer: (request: WriteRequest) => unknown;
const mockSent: { request: WriteRequest; key: string }[] = [];
const mockNoted: WriteRequest[] = [];
const mockWaiting: (() => void)[] = []; // what ends the queued writes
jest.mock("@/offline/outbox/phoneOutbox", () => {
  // Required in here for the same reason: the imported `ApiError` is out of the factory's reach.
  const { ApiError: Failure } = jest.requireActual("@/core/apiError");
  return {
    // Keeps `end` instead of calling it, so that a queued write goes on showing its patch until
    // `afterEach`.
    whenOver: (_: string, end: () => void) => mockWaiting.push(end),
    // `push` gives the new length, so the ids run `noted1`, `noted2`. A test that expects these
    // names has to empty `mockNoted` first.
    noteWrite: async (request: WriteRequest) => ({ id: `noted${mockNoted.push(request)}`, request }),
    offlineWrite: async (request: WriteRequest, { keys }: { keys: WriteKeys }) => {
      // Fails before a key is taken and before anything lands in `mockSent`: such a write
      // certainly never left, so no decision stays open for it.
      if (!mockOnline) throw new Failure(0, "offline");
      const key = keys.keyFor(request);
      mockSent.push({ request, key });
      try {
        const answer = (await mockAnswer(request)) as { status: string };
        // For the keys "saved" is the error that says the write was done before, while the caller
        // gets it as a plain answer.
        keys.settle(key, answer.status === "saved" ? new Failure(409, "idempotency_write_done") : undefined);
        return answer;
      } catch (failure) {
        // The keys must hear of the failure before the caller does: by it they tell a lost answer,
        // whose key is kept, from a refusal.
        keys.settle(key, failure);
        throw failure;
      }
    },
  };
});
// `decisions.ts` calls `onSignOut` while it loads, so the mock has to offer it even though no test
// signs out.
jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => null }, onSignOut: () => undefined }));
/**
 * Read through a function at each call, so a test can change it after the hook was rendered.
 */
let isInFront = true;
let mockOnline = true;

/**
 * The 7 at the end of `key` is what an answer's id is compared with. `["orders"]` doesn't cover
 * that key, so it shows whether the places around the record were read again too.
 */
const place = { path: "/erp/kivu/orders/7", key: ["order", 7], refresh: [["orders"]] };
const screen = { isFocused: () => isInFront } as never;
const wrapper = ({ children }: { children: ReactNode }) => (
  <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
    <QueryClientProvider client={queryClient}>
      <NavigationContext value={screen}>{children}</NavigationContext>
    </QueryClientProvider>
  </IntlProvider>
);
const verbs = () => renderHook(() => useVerbs<Answer>(place), { wrapper }).result;
const told = () => toastQueue.get().toasts.map(({ message, tone }) => [tone ?? "neutral", message]);
const record = () => queryClient.getQueryData(place.key);
/**
 * Nothing observes `["orders"]` here, so once it is invalidated it keeps the mark and no fetch
 * takes it away.
 */
const isStale = (key: unknown[]) => queryClient.getQueryState(key)?.isInvalidated;

beforeEach(() => {
  // A key held since a lost answer would otherwise be used again by the same verb in the next
  // test.
  decisions.forget();
  mockSent.length = 0;
  isInFront = true;
  toastQueue.set({ toasts: [] });
  queryClient.clear();
  queryClient.setQueryData(place.key, { id: 7, state: "draft" });
  queryClient.setQueryData(["orders"], []);
});

// Ends the queued writes as not applied, since `cancel` gets no argument. `splice(0)` empties the
// list as well, so none is ended twice.
afterEach(() => mockWaiting.splice(0).forEach((cancel) => cancel()));
afterAll(() => queryClient.clear()); // its timers would keep the run alive

const confirm: Verb<Answer> = { key: "confirm", done: "Confirmé." };
const shown = { patch: [patch<Answer>(place.key, (order) => ({ ...order, state: "confirmed" }))], queue: "Commande" };
const sent = (data: Answer) => ({ status: "sent", id: "k", data });

// Each row adds to `confirm`, gives the outbox's answer, and names what remains. The record starts
// as "draft", so that state at the end means that the answer wasn't taken over or the patch was
// undone. When another kind answers, its id is 7 too, and `record: false` alone keeps "invoice"
// out of the record. When refused, the patch shows "confirmed" until `turn.end(false)`; the orders
// stay fresh because no earlier write yielded. A question returns before anything is told or read
// again.
test.each<[string, Partial<Verb<Answer>>, () => unknown, { state?: string; told: string[][]; stale: boolean }]>([
  ["sent", {}, () => sent({ id: 7, state: "done" }), { state: "done", told: [["success", "Confirmé."]], stale: true }],
  [
    "another kind answers",
    { record: false },
    () => sent({ id: 7, state: "invoice" }),
    { state: "draft", told: [["success", "Confirmé."]], stale: true },
  ],
  [
    "the record lies within",
    { record: (answer) => (answer as { order: Answer }).order },
    () => sent({ order: { id: 7, state: "sent" } } as Answer),
    { state: "sent", told: [["success", "Confirmé."]], stale: true },
  ],
  [
    "saved before",
    {},
    () => ({ status: "saved", id: "k" }),
    { state: "draft", told: [["success", "Confirmé."]], stale: true },
  ],
  [
    "queued",
    shown,
    () => ({ status: "queued", id: "k" }),
    { state: "confirmed", told: [["neutral", MESSAGES.fr.app.form.record.queued]], stale: false },
  ],
  [
    "refused",
    shown,
    () => Promise.reject(new ApiError(422, "odoo_user_error", "Stock insuffisant.")),
    { state: "draft", told: [["danger", "Stock insuffisant."]], stale: false },
  ],
  [
    "changed since it was seen",
    { check: () => Promise.reject(new ApiError(409, "erp_record_changed")) },
    () => sent({ id: 7, state: "done" }),
    { state: "draft", told: [["danger", MESSAGES.fr.errors.erp_record_changed]], stale: false },
  ],
  [
    "asked back",
    { ...shown, asks: ({ status }) => status === "backorder" },
    () => sent({ status: "backorder" }),
    { state: "draft", told: [], stale: false },
  ],
])("%s: what shows, what is told, what is read again", async (_, verb, answer, expected) => {
  mockAnswer = answer;
  const { current } = verbs();
  await act(async () => void (await current.run({ ...confirm, ...verb })));
  expect({ state: (record() as Answer).state, told: told(), stale: isStale(["orders"]) }).toEqual(expected);
});

test("a double tap is sent once; a different write waits its turn", async () => {
  const order: string[] = [];
  mockAnswer = async ({ body }) => {
    order.push(`begin ${JSON.stringify(body)}`);
    // Leaves a gap: a write that didn't wait for its turn would put its "begin" before this "end".
    await Promise.resolve();
    order.push("end");
    return sent({ id: 7 });
  };
  const { current } = verbs();
  const count = (quantity: number) => current.run({ key: "count", body: { quantity } });
  // The first two have the same fingerprint, so the second gets the promise of the first. The
  // third differs and starts after that one.
  await act(async () => void (await Promise.all([count(1), count(1), count(2)])));
  expect(order).toEqual(['begin {"quantity":1}', "end", 'begin {"quantity":2}', "end"]);
});

test("a repeat after a lost answer is the same write; after another write it is a new one", async () => {
  const lost = () => Promise.reject(new ApiError(0, "network"));
  const applied = () => sent({ id: 7 });
  const { current } = verbs();
  // The last `cancel` equals the first two in every part; what sets it apart is that they have
  // been answered since.
  for (const [key, answer] of [
    ["cancel", lost],
    ["cancel", applied],
    ["reopen", applied],
    ["cancel", applied],
  ] as const) {
    mockAnswer = answer;
    await act(async () => void (await current.run({ key })));
  }
  const keys = mockSent.map(({ key }) => key);
  expect(keys[1]).toBe(keys[0]);
  // Four requests, three keys: the lost `cancel` and its repeat share one, `reopen` and the later
  // `cancel` have their own.
  expect(new Set(keys).size).toBe(3);
});

test("a payment of unknown fate is offered again, under its key, until it is answered", async () => {
  // Kept whole, because `unanswered` tells what its own render saw: `press` has to read
  // `result.current` after the run.
  const result = verbs();
  const pay: Verb<Answer> = { key: "pay", body: { amount: 40 }, makes: "payment" };
  const held = { verb: "pay", body: pay.body };
  const press = async (verb: Verb<Answer>, answer: () => unknown) => {
    mockAnswer = answer;
    await act(async () => void (await result.current.run(verb)));
    return result.current.unanswered("pay");
  };
  const lost = () => Promise.reject(new ApiError(0, "network"));
  mockOnline = false;
  expect(await press(pay, lost)).toBeUndefined(); // it never left
  mockOnline = true;
  expect(await press(pay, lost)).toMatchObject(held);
  expect(isStale(["orders"])).toBe(true); // perhaps it was applied
  // Another write that succeeds in between doesn't settle the payment.
  expect(await press({ key: "email" }, () => sent({ id: 7 }))).toMatchObject(held);
  expect(await press(pay, () => ({ status: "saved", id: "k" }))).toBeUndefined();
  // The try without a network isn't in `mockSent`. It holds the lost payment, the email and the
  // repeat, so the first and the last must match.
  expect(mockSent.at(-1)?.key).toBe(mockSent[0]?.key);
});

test("of two counts the later one shows, and stays shown whatever becomes of the first", async () => {
  const seen: (string | undefined)[] = [];
  const show = () => seen.push((record() as Answer).state);
  const answers = [() => Promise.reject(new ApiError(422, "refused")), () => sent({ id: 7, state: "7, counted" })];
  mockAnswer = async () => {
    show();
    return answers.shift()!();
  };
  const { current } = verbs();
  const count = (state: string) =>
    current.run({ key: "count", body: { state }, patch: [patch<Answer>(place.key, (was) => ({ ...was, state }))] });
  await act(async () => {
    const first = count("5");
    const second = count("7");
    show();
    // Doesn't reject although the first is refused: without `throws`, `run` tells the person and
    // gives undefined.
    await Promise.all([first, second]);
    show();
  });
  // Seen right after both presses, as the first leaves, as the second leaves, and at the end. By
  // the third look the first was refused, and undoing its patch mustn't bring back "draft" over
  // the "7".
  expect(seen).toEqual(["7", "7", "7", "7, counted"]);
});

test("a count that waits for its turn lies on the phone already, under the key that it leaves with", async () => {
  mockNoted.length = 0;
  let answer = () => {};
  // `answer` is replaced at each sending, so it ends the write that left last.
  mockAnswer = () => new Promise((resolve) => (answer = () => resolve(sent({ id: 7 }))));
  const { current } = verbs();
  // Not awaited: the answer comes from a later step, and `act` would wait for it forever.
  const count = (quantity: number) => void current.run({ key: "count", body: { quantity }, queue: "Comptage" });
  await act(async () => [count(301), count(302)]);
  expect(mockSent).toHaveLength(1);
  expect(mockNoted.map(({ body }) => body)).toEqual([{ quantity: 301 }, { quantity: 302 }]);
  await act(async () => answer());
  // The first call let the second write leave, which put its own `answer` there; this one ends it.
  await act(async () => answer());
  expect(mockSent.map(({ key }) => key)).toEqual(["noted1", "noted2"]);
});

test("'applied before' is no success where the lost answer may have been a question", async () => {
  const result = verbs();
  // The repeat finds "applied before", `wasApplied` denies it, and so the write is sent anew and
  // meets the question again.
  const answers = [{ status: "saved", id: "k" }, sent({ status: "backorder" })];
  mockAnswer = () => answers.shift();
  const isApplied = jest.fn().mockResolvedValue(false);
  const verb: Verb<Answer> = { ...confirm, asks: ({ status }) => status === "backorder", wasApplied: isApplied };
  let answer: unknown;
  await act(async () => void (answer = await result.current.run(verb)));
  expect(answer).toMatchObject({ data: { status: "backorder" } });
  expect(told()).toEqual([]);
  // Under the old key the space would just say "applied before" once more.
  expect(mockSent[1]!.key).not.toBe(mockSent[0]!.key);
  isApplied.mockRejectedValue(new ApiError(0, "network"));
  mockAnswer = () => ({ status: "saved", id: "k" });
  await act(async () => void (answer = await result.current.run(verb)));
  // When it can't be read whether the write stands, the run counts as failed: claiming success
  // might be wrong.
  expect(answer).toBeUndefined();
  expect(told()).toMatchObject([["danger", expect.any(String)]]);
});

test("what is decided on the record as it shows waits while another write of it is on its way", async () => {
  let answer = () => {};
  mockAnswer = () => new Promise((done) => (answer = () => done(sent({ id: 7 }))));
  const result = verbs();
  const isWaiting = () => result.current.action({ key: "confirm", check: async () => {} }).loading;
  expect(isWaiting()).toBe(false);
  await act(async () => void result.current.run({ key: "edit" }));
  // `confirm` has a `check`, so a running `edit` holds it. `cancel` has none, and would show as
  // loading for a run of its own.
  expect([isWaiting(), result.current.action({ key: "cancel" }).loading]).toEqual([true, false]);
  await act(async () => answer());
  expect(isWaiting()).toBe(false);
});

test("whoever left the screen stays where they are", async () => {
  const after = jest.fn();
  mockAnswer = () => sent({ id: 7 });
  const { current } = verbs();
  isInFront = false;
  await act(async () => void (await current.run({ key: "a", after })));
  isInFront = true;
  await act(async () => void (await current.run({ key: "b", after })));
  // Both writes were sent and answered; `after` ran for "b" alone, as the screen was in front
  // then.
  expect(after).toHaveBeenCalledTimes(1);
});

test("a success that says nothing takes back the failure before it", async () => {
  const { current } = verbs();
  mockAnswer = () => Promise.reject(new ApiError(0, "network"));
  await act(async () => void (await current.run({ key: "clear" })));
  expect(told()).toEqual([["danger", MESSAGES.fr.errors.network]]);
  mockAnswer = () => sent({ id: 7 });
  await act(async () => void (await current.run({ key: "clear" })));
  // Without `done` there is no message, and `tell` clears the toast about this record instead.
  expect(told()).toEqual([]);
});
