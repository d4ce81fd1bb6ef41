import { isDeepStrictEqual } from "node:util";
import { canCancel, headsOf } from "@/offline/outbox/records";
import { createRandom, createTime } from "@/offline/outbox/testing/time";
import { startApp, type World } from "./app";
import { noFaults, SPACES, switchFault } from "./faults";
import { createInspection } from "./inspection";
import { createJudge } from "./judge";
import type { Phone } from "./phone";
import { type Body, createSpace, type Person } from "./space";
import { createUser } from "./user";
import { createVerdict } from "./verdict";

export type Verdict = { wrongs: string[]; writes: number; applied: number };

const people: Person[] = [
  { name: "ana", kind: "space_user" },
  { name: "bob", kind: "space_user" },
  { name: "cas", kind: "account" },
];
const DAY = 86_400_000;

export const allSteps: readonly number[] = Array.from({ length: 60 }, (_, step) => step);

/** One random history, then calm, and what was wrong in it. Only these `steps` of it are played. */
export async function playHistory(
  seed: number,
  steps: readonly number[] = allSteps,
  note: (line: string) => void = () => {},
): Promise<Verdict> {
  const random = createRandom(seed);
  const { chance, pick } = random;
  const time = createTime();
  const faults = { ...noFaults };
  const knownTime = JSON.stringify({ seen: time.now(), offset: 0 }); // from an earlier day
  const phone: Phone = { records: new Map([["tembra.caisse.clock", knownTime]]), vault: new Map(), files: new Map() };
  const hasSteadyKeys = chance(0.5); // one person, one principal key
  const space = createSpace(time, random, faults, hasSteadyKeys);
  const onPhone = createInspection(phone, space);
  const judge = createJudge(onPhone, space, time, note);
  const { checkThrough, conclude } = createVerdict(judge, onPhone, space, hasSteadyKeys);
  let ids = 0;
  const newId = () => `k${++ids}.`;
  const uidsFrom = time.now() + random.random() * 3_000_000;
  const world: World = { time, random, faults, phone, onPhone, space, judge, people, uidsFrom, newId };
  const seenInSpace = new Set<number>(); // sales that a cashier saw in the space's own list

  function start() {
    const app = startApp(world);
    app.start();
    return { app, user: createUser(app, world, seenInSpace) };
  }
  let run = start();
  const restart = () => {
    if (run.app.life.isAlive) return;
    judge.say("the app was stopped, and is started again");
    judge.appStopped(faults.write > 0);
    run = start();
  };

  async function pass(ms: number): Promise<void> {
    const { sessions, outbox, life, person } = run.app;
    const session = sessions.current();
    const wasKnown = !!person();
    const untried = headsOf(outbox.snapshot.get().pending).filter(canCancel);
    await time.pass(ms);
    judge.check();
    const isSame = life.isAlive && session && sessions.current() === session;
    if (ms >= 20_000 && wasKnown && isSame && outbox.outboxKey() !== session.key)
      judge.accuse("signed in without an outbox");
    const isCalm = isSame && isDeepStrictEqual({ ...faults, closed: "" }, noFaults);
    const first = outbox.snapshot.get().pending.find(({ body }) => (body as Body).space !== faults.closed);
    if (ms >= 200_000 && isCalm && first && untried.includes(first))
      judge.accuse(`${first.label} held up by another space`);
  }

  function endSessions(): void {
    judge.say("the space ends sessions");
    for (const each of space.sessions) if (chance(0.7)) each.revoked = true;
  }
  function clearCamera(): void {
    judge.say("the camera's files are cleared");
    for (const uri of [...phone.files.keys()]) if (uri.startsWith("camera/")) phone.files.delete(uri);
  }
  function damageRecord(): void {
    run.app.life.isAlive = false;
    const [key, text] = pick([...phone.records].filter(([name]) => /outbox|carts/.test(name))) ?? [];
    if (!key || !text) return;
    judge.say(`${key} is damaged`);
    const owner = key === "tembra.outboxKept" ? "" : key.split(".").at(-1)!; // that one says whose outboxes they all are
    judge.damaged([...phone.records].filter(([name]) => name.endsWith(owner)).join());
    phone.records.set(key, text.slice(0, text.length / 2));
  }
  /** What can happen now, and how likely each is. */
  function deeds(): [number, () => unknown][] {
    const { app, user } = run;
    const { outbox, sessions, life } = app;
    const someone = () => user.signIn(pick(people));
    if (!sessions.current())
      return [
        [7, someone],
        [3, user.readNotice],
      ];
    if (!user.isReady())
      return [
        [1, () => user.signOut(false)],
        [4, () => user.mayWrite() && (chance(0.5) ? user.pay() : user.note())],
        [1, user.clearFailed],
        [4, () => {}],
      ];
    return [
      [28, user.note],
      [7, () => [user.note(), user.note()]],
      [15, user.pay],
      [25, user.till.sell],
      [7, user.review],
      [3, user.confirm],
      [6, () => user.signOut(chance(0.5))],
      [2, someone], // by a link, over whoever is signed in
      [3, endSessions],
      [1, clearCamera],
      [1, outbox.flushOutbox],
      [2, () => (life.isAlive = false)],
      [chance(0.3) ? 1 : 0, damageRecord],
    ];
  }

  function act(): void {
    const wasOnline = faults.online;
    if (!chance(0.25)) return void random.pickWeighted(deeds())();
    judge.say(switchFault(faults, random));
    if (!wasOnline && faults.online) run.app.outbox.resumeOutbox();
  }

  /** What waits for a closed space holds up no other one of the same person: `pass` looks. */
  async function closeOneSpace(): Promise<void> {
    Object.assign(faults, { online: false, closed: pick(SPACES) });
    for (const write of [run.user.pay, run.user.note, run.user.note, run.user.note]) void write();
    await pass(1000);
    faults.online = true;
    run.app.outbox.resumeOutbox();
    await pass(200_000);
    faults.closed = "";
    await pass(400_000);
  }

  /** All is well again: everybody comes back and closes the till. */
  async function comeBack(person: Person): Promise<void> {
    restart();
    run.app.outbox.resumeOutbox();
    await pass(200_000);
    void run.user.signOut(false);
    await pass(60_000);
    void run.user.readNotice();
    await pass(10_000);
    void run.user.signIn(person);
    await pass(1_000_000);
    if (!run.user.isReady()) judge.accuse(`${person.name} can't write any more`);
    if (person.kind === "account") await closeOneSpace();
    const { outbox } = run.app;
    for (const { id } of outbox.snapshot.get().failed) outbox.retryFailed(id);
    for (let sale = 0; sale < 6; sale++) {
      void run.user.till.sell();
      await pass(400_000);
    }
    if (outbox.snapshot.get().inflight.length) judge.accuse(`the till of ${person.name} is stuck`);
    checkThrough(person);
  }

  for (const step of steps) {
    random.startStep(step);
    restart();
    act();
    await pass(pick([0, 5, 100, 1000, 1000, 20_000, 200_000, chance(0.1) ? DAY : 500]));
  }
  random.startStep(allSteps.length);
  Object.assign(faults, noFaults);
  judge.say("all is well again");
  for (const person of [...people, ...people]) await comeBack(person);
  conclude(people);
  return { wrongs: [...judge.wrongs], writes: judge.intents.length, applied: space.applied.length };
}
