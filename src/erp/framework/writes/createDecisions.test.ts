import { WRITE_TIMEOUT_MS } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { UNKNOWN_HOLD_MS } from "@/offline/outbox/intentKeys";
import { createTime } from "@/offline/outbox/testing/time";
import { createDecisions, type Decision } from "./createDecisions";

const LOST = new ApiError(0, "network");
const UNSURE = new ApiError(409, "idempotency_write_unknown");
const BEFORE = new ApiError(409, "idempotency_write_done");
const REFUSED = new ApiError(422, "validation_failed");
const PAST = WRITE_TIMEOUT_MS + 1000;

/** A phone: what it remembers, whether a sheet is open, and whether the subject can be read. */
function aPhone(stored: Record<string, Decision> = {}) {
  const time = createTime();
  const phone = { isDeciding: false, isReadable: true, stored };
  let ids = 0;
  const decisions = createDecisions({
    clock: time,
    newId: () => `k${++ids}`,
    isDeciding: () => phone.isDeciding,
    read: async () => phone.isReadable,
    kept: {
      get: async (subject) => phone.stored[subject],
      async set(subject, payment) {
        if (payment) phone.stored[subject] = payment;
        else delete phone.stored[subject];
      },
    },
  });
  /** A press: the key that its request goes out with. */
  async function press(
    request: string,
    answer?: ApiError,
    more: { subject?: string; makes?: Decision["makes"]; shown?: unknown; mayAsk?: boolean } = {},
  ): Promise<string> {
    const { subject = "invoice", mayAsk, ...about } = more;
    const touched = (name: string) => name === subject || name === "stock";
    const sending = await decisions.begin(
      subject,
      { request, verb: request, takes: WRITE_TIMEOUT_MS, ...about },
      touched,
      mayAsk,
    );
    const key = sending.keys.keyFor();
    sending.keys.settle(key, answer);
    sending.over();
    return key;
  }
  return { phone, time, decisions, press };
}

test.each<[string, ApiError | undefined, boolean]>([
  ["an answer", undefined, false],
  ["applied before", BEFORE, false],
  ["a refusal", REFUSED, false],
  ["no answer", LOST, true],
  ["the space can't tell", UNSURE, true],
])("pressed again after %s", async (_, answer, isSame) => {
  const { press } = aPhone();
  const first = await press("pay 40", answer);
  expect((await press("pay 30", REFUSED)) === first).toBe(false); // another request is another decision
  expect((await press("pay 40")) === first).toBe(isSame);
});

test("a payment without an answer stays the same one under an open sheet, however long; after it, until the invoice was read", async () => {
  const { phone, time, press } = aPhone();
  const pay = (answer?: ApiError) => press("pay 40", answer, { makes: "payment" });
  const first = await pay(LOST);
  phone.isReadable = false;
  await time.pass(2 * PAST);
  phone.isDeciding = true; // it is opened again, filled with what was sent
  phone.isReadable = true;
  await time.pass(10 * PAST);
  expect(await pay(LOST)).toBe(first);
  await time.pass(10 * PAST);
  expect(await pay(LOST)).toBe(first);
  phone.isDeciding = false;
  await time.pass(PAST / 2);
  expect(await pay(LOST)).toBe(first);
  await time.pass(PAST);
  expect(await pay()).not.toBe(first);
});

test("a message without an answer stays the same one as long as its field holds a text; 'resolved' beside it doesn't", async () => {
  const { time, decisions, press } = aPhone();
  const send = () => press("message", LOST, { makes: true });
  const emptied = decisions.typing("invoice");
  const first = await send();
  const resolved = await press("resolve", LOST);
  await time.pass(2 * PAST);
  expect(await send()).toBe(first);
  expect(await press("resolve", LOST)).not.toBe(resolved);
  await time.pass(2 * PAST);
  emptied();
  expect(await send()).not.toBe(first);
});

test("what the space can't tell is held longer", async () => {
  const { time, press } = aPhone();
  const first = await press("pay 40", UNSURE);
  await time.pass(UNKNOWN_HOLD_MS - 1000);
  expect(await press("pay 40", UNSURE)).toBe(first);
  await time.pass(PAST);
  expect(await press("pay 40")).not.toBe(first);
});

test("an e-mail without an answer stays the same one for minutes, until what it sends was changed", async () => {
  const { time, press } = aPhone();
  const send = () => press("send", LOST, { makes: "email" });
  const first = await send();
  await time.pass(2 * PAST); // it was read again, which doesn't tell
  await press("confirm", undefined, { subject: "stock" });
  expect(await send()).toBe(first);
  await press("edit");
  const second = await send();
  expect(second).not.toBe(first);
  await time.pass(UNKNOWN_HOLD_MS + PAST);
  expect(await send()).not.toBe(second);
});

test("a payment outlives the app; another write doesn't", async () => {
  const { phone, press } = aPhone();
  await press("email", LOST, { makes: true });
  const first = await press("pay 40", LOST, { makes: "payment" });
  const next = aPhone(phone.stored);
  await next.decisions.recall("invoice");
  expect(next.decisions.state.get().bySubject.invoice).toMatchObject([{ key: first, verb: "pay 40", isOpen: true }]);
  expect(await next.press("pay 40", undefined, { makes: "payment" })).toBe(first);
  expect(next.phone.stored).toEqual({});
});

test.each<[string, true | undefined, boolean]>([
  ["that sets a state is new", undefined, false],
  ["that makes something is the same", true, true],
])("after another write of the subject, or a read that shows it changed, a write %s", async (_, makes, isSame) => {
  const { decisions, press } = aPhone();
  const apply = () => press("apply", LOST, { subject: "stock", makes, shown: { status: "counted" } });
  const first = await apply();
  decisions.wasRead("stock", { status: "counted" });
  expect(await apply()).toBe(first);
  decisions.wasRead("stock", { status: "applied" });
  const second = await apply();
  expect(second === first).toBe(isSame);
  await press("count 7", undefined, { subject: "line" }); // it changes the stock too
  const third = await apply();
  expect(third === second).toBe(isSame);
  await press("count 8", LOST, { subject: "line" }); // this one perhaps
  expect((await apply()) === third).toBe(isSame);
});

test("'applied before' doesn't end what may have been answered by a question; what never left changes nothing", async () => {
  const { decisions, press } = aPhone();
  const first = await press("validate", BEFORE, { mayAsk: true });
  const unsent = await decisions.begin("invoice", { request: "validate", verb: "", takes: 0 }, () => false);
  unsent.over();
  expect(await press("validate", LOST)).toBe(first);
  (await decisions.begin("order", { request: "confirm", verb: "", takes: 0 }, () => false)).over();
  expect(decisions.state.get().bySubject.order).toBeUndefined();
});
