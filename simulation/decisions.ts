// How a person decides is put to the test here with the framework's own module: a payment in its sheet, a message in its
// field, and the applying of counts.
import { ApiError } from "@/core/apiError";
import { createDecisions, type Decision } from "@/erp/framework/writes/createDecisions";
import { fingerprintOf } from "@/offline/outbox/intentKeys";
import type { WriteRequest } from "@/offline/outbox/records";
import { createRandom, createTime } from "@/offline/outbox/testing/time";
import { createWrites } from "@/offline/outbox/writes";

type Shown = { paid: number[]; counts: number[]; said: number[] };
type Payment = { need: number; amount: number };
type Sheet = { payment?: Payment }; // one that was sent without an answer fills it; else its person types
export type DecisionVerdict = { wrongs: string[]; writes: number };

const LIMIT = 75_000; // milliseconds that a write may take
const STEPS = 50;
const calm = { online: true, lost: 0, slow: 0, unsure: 0 };
const never = new Promise<never>(() => {});

/**
 * Of each bill that must be paid, each message and each count that must become the stock, the person knows only what the
 * phone shows. A bill may be paid and a message said once; what is told as done must be done.
 */
export async function playDecisions(seed: number, note: (line: string) => void = () => {}): Promise<DecisionVerdict> {
  const random = createRandom(seed);
  const { chance, pick } = random;
  const time = createTime();
  const wrongs = new Set<string>();
  const say = (line: string) => note(`${time.seconds().toFixed(1)}s ${line}`);
  const faults = { ...calm };

  // The space.
  const space: Shown = { paid: [], counts: [], said: [] };
  const keys = new Map<string, "done" | "unsure">();
  let counts = 0;
  const count = () => space.counts.push(++counts);

  function apply(request: WriteRequest, key: string): unknown {
    const former = keys.get(key);
    if (former) throw new ApiError(409, former === "done" ? "idempotency_write_done" : "idempotency_write_unknown");
    const { need, amount } = (request.body ?? {}) as Partial<Payment>;
    if (need !== undefined) {
      if (amount! > 100) throw new ApiError(422, "too_much");
      space.paid.push(need);
      if (space.paid.filter((one) => one === need).length > 1) wrongs.add(`bill ${need} paid twice`);
    } else if (request.path === "/message") {
      const message = request.body as number;
      if (space.said.includes(message)) wrongs.add(`message ${message} said twice`);
      space.said.push(message);
    } else if (request.path === "/count") count();
    else space.counts = [];
    keys.set(key, chance(faults.unsure) ? "unsure" : "done");
    say(`   ${request.path} ${need ?? ""} applied under ${key}`);
    return { ...space };
  }

  async function travel<T>(work: () => T): Promise<T> {
    const wait = () =>
      new Promise<void>((done) => time.after(chance(faults.slow) ? random.random() * 30_000 : 50, done));
    if (!faults.online) throw new ApiError(0, "network");
    await wait();
    if (chance(faults.lost / 3)) throw new ApiError(0, "network"); // it never arrived
    const late = chance(faults.lost / 3); // applied only after the phone has given up
    if (late)
      time.after(
        random.random() * 40_000,
        () =>
          void Promise.resolve()
            .then(work)
            .catch(() => undefined),
      );
    const answer = late ? undefined : work();
    await wait();
    if (late || !faults.online || chance(faults.lost)) throw new ApiError(0, "network");
    return answer as T;
  }

  // The phone: what it shows and remembers, and the run of the app.
  let shown: Shown = { paid: [], counts: [], said: [] };
  let sheet: Sheet | undefined;
  const stored = new Map<string, string>();
  let ids = 0;
  let needs = 1;
  let message = 1;
  let emptied: (() => void) | undefined; // while the message stands in its field
  let writes = 0;
  let reads = 0;

  async function read(): Promise<boolean> {
    const mine = ++reads; // a later one stops it
    try {
      const answer = await travel(() => structuredClone(space));
      if (mine !== reads) return false;
      shown = answer;
    } catch {
      return false;
    }
    run.decisions.wasRead("stock", shown.counts);
    return true;
  }
  function start() {
    const life = { isAlive: true };
    const newId = () => `k${++ids}`;
    const decisions = createDecisions({
      clock: { now: time.now, after: (ms, work) => time.after(ms, () => life.isAlive && work()) },
      newId,
      isDeciding: () => sheet !== undefined,
      read,
      kept: {
        get: async (subject) => JSON.parse(stored.get(subject) ?? "null") ?? undefined,
        async set(subject, payment?: Decision) {
          if (!life.isAlive) return never; // nothing that it began goes on
          if (payment) stored.set(subject, JSON.stringify(payment));
          else stored.delete(subject);
        },
      },
    });
    const { onlineWrite } = createWrites({
      outbox: undefined as never, // nothing here is queued or noted
      sendRequest: (request, key) => travel(() => apply(request, key)),
      session: () => null,
      isOnline: () => faults.online,
      newKeys: () => {
        throw new Error("each write has a decision");
      },
    });
    void decisions.recall("invoice");
    return { life, decisions, onlineWrite };
  }
  let run = start();

  /** As the framework writes: what came of it, in the words that its person is told. */
  async function write(subject: string, request: WriteRequest, makes?: true | "payment"): Promise<string> {
    const { life, decisions, onlineWrite } = run;
    writes += 1;
    const about = { request: fingerprintOf(request), verb: request.path, body: request.body, makes, takes: LIMIT };
    const touched = (name: string) => name === subject || (request.path === "/count" && name === "stock");
    const sending = await decisions.begin(subject, { ...about, shown: shown.counts }, touched);
    const heard = await onlineWrite(request, sending.keys).then(
      ({ status }) => status,
      (failure) => `failed ${(failure as ApiError).code}`,
    );
    if (!life.isAlive) return "unheard";
    if (sending.over()) void read();
    say(`${request.path} ${JSON.stringify(request.body ?? "")}: ${heard}`);
    return heard;
  }

  const unanswered = () =>
    run.decisions.state.get().bySubject.invoice?.find(({ isOpen }) => isOpen)?.body as Payment | undefined;
  /** Until the phone shows it as paid, the person pays the same bill. */
  function open(): void {
    if (shown.paid.includes(needs)) needs += 1;
    sheet = { payment: unanswered() };
    say(`the sheet opens ${sheet.payment ? `with what was sent for bill ${sheet.payment.need}` : `for bill ${needs}`}`);
  }
  async function press(): Promise<void> {
    const mine = sheet;
    if (!mine) return;
    const payment = (mine.payment ??= { need: needs, amount: chance(0.2) ? 200 : 100 });
    const heard = await write("invoice", { method: "POST", path: "/payment", body: payment }, "payment");
    const isDone = ["sent", "saved"].includes(heard);
    if (isDone && !space.paid.includes(payment.need)) wrongs.add(`bill ${payment.need} called paid`);
    if (isDone && payment.need === needs) needs += 1;
    if (heard === "failed too_much" || heard === "failed offline") mine.payment = unanswered(); // to be corrected
    if (isDone && sheet === mine) close();
  }
  function close(): void {
    sheet = undefined;
    run.decisions.sweep();
  }
  /** Until it shows in the thread, the person writes the same message. */
  function type(): void {
    if (shown.said.includes(message)) message += 1;
    emptied = run.decisions.typing("thread");
  }
  function empty(): void {
    emptied?.();
    emptied = undefined;
  }
  async function sayIt(): Promise<void> {
    const heard = await write("thread", { method: "POST", path: "/message", body: message }, true);
    if (!["sent", "saved"].includes(heard)) return;
    if (!space.said.includes(message)) wrongs.add(`message ${message} called said`);
    message += 1;
    empty();
  }
  /** The button stays: the same request each time. */
  async function applyCounts(): Promise<void> {
    const before = [...shown.counts];
    const heard = await write("stock", { method: "POST", path: "/apply" });
    const isLeft = before.some((one) => space.counts.includes(one));
    if (["sent", "saved"].includes(heard) && isLeft) wrongs.add("counts called applied, and still waiting");
  }
  function restart(): void {
    say("the app is started again");
    run.life.isAlive = false;
    sheet = undefined;
    emptied = undefined;
    message += 1; // its key has gone with the app: the person looks into the thread, and says the next thing
    run = start();
  }

  let isBusy = false;
  const alone = async (work: () => Promise<unknown>) => {
    if (isBusy) return; // the button turns
    const of = run;
    isBusy = true;
    await work();
    if (of === run) isBusy = false;
  };
  for (let step = 0; step < STEPS; step++) {
    random.startStep(step);
    random.pickWeighted<() => unknown>([
      [6, () => (sheet ? alone(press) : open())],
      [4, () => sheet && alone(press)],
      [3, () => sheet && !isBusy && close()],
      [3, () => !sheet && alone(() => write("line", { method: "POST", path: "/count" }))],
      [4, () => !sheet && alone(applyCounts)],
      [4, () => !sheet && (emptied ? alone(sayIt) : type())],
      [1, () => !isBusy && empty()],
      [2, () => [say("a colleague counts"), count()]],
      [1, read],
      [1, () => [restart(), (isBusy = false)]],
      [
        5,
        () =>
          Object.assign(
            faults,
            pick([{ online: chance(0.6) }, { lost: random.random() }, { slow: 0.4 }, { unsure: 0.2 }]),
          ),
      ],
      [3, () => Object.assign(faults, calm)],
    ])();
    await time.pass(pick([0, 100, 3000, 20_000, 80_000, 80_000, 400_000]));
  }
  // All is well again: what is pressed now is done.
  Object.assign(faults, calm);
  close();
  await time.pass(600_000);
  await Promise.all([read(), time.pass(1000)]);
  open();
  for (let presses = 0; sheet && presses < 20; presses++) await Promise.all([press(), time.pass(1000)]); // too much is refused
  await Promise.all([applyCounts(), time.pass(1000)]);
  if (sheet || space.counts.length) wrongs.add("a press that does nothing");
  return { wrongs: [...wrongs], writes };
}
