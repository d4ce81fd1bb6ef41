import { TOO_OLD } from "@/offline/outbox/changes";
import { type OutboxSnapshot, REPLAY_MAX_AGE } from "@/offline/outbox/records";
import type { Time } from "@/offline/outbox/testing/time";
import type { SessionEndNotice } from "@/offline/sessionEndNotice";
import type { Inspection } from "./inspection";
import type { Body, ServerSession, Space } from "./space";

/** What a person wanted done, once, however often it was tapped and sent. */
export type Intent = {
  n: number;
  by: string;
  space: string;
  sort: "ordinary" | "payment" | "sale";
  told?: string; // the last that its person heard of it
  isNoted?: true; // before it was sent
  isRefused?: true; // by the space
  wasCutOff?: true; // by the app's end or the session's, before its person heard of it: it must be finished
  madeAt: number;
  leftAt?: number; // its first send
  isUndated?: boolean; // then the phone's clock was days behind: the app may take it for as old as the last answer before
  isDamaged?: true; // the phone lost what it held of it
  excused?: string; // why it need not be applied
  place?: number; // in the queue; 0 for what has none: sent directly, or stopped there
};

const DAY = 86_400_000;
const PROMISES = ["sent", "saved", "made"];
const REFUSAL = /^failed (?!network|error|idempotency|offline|outbox|session|invalid|token)/;

/** Knows what was wanted and what was told, looks at the phone and the space, and notes what must never be. */
export function createJudge(onPhone: Inspection, space: Space, time: Time, note: (line: string) => void) {
  const intents: Intent[] = [];
  const wrongs = new Set<string>();
  const owed = new Map<string, Intent>(); // money that the app took on, by key: on the phone until the space has it or the cashier knows
  const unclear = new Set<Intent>(); // left in this run of the app, without a clear answer
  const over = new Set<ServerSession>(); // signed out: never to be stored again
  let places = 0;

  const say = (line: string) => note(`${time.seconds().toFixed(1)}s ${line}`);
  const accuse = (wrong: string) => void wrongs.add(wrong);
  const named: Intent = { n: 0, by: "", space: "", sort: "ordinary", madeAt: 0 }; // all that a damaged queue left of a write
  const intentOf = (body: unknown) => (body ? intents[(body as Body).n - 1]! : named);
  const isApplied = ({ n }: Intent) => space.applied.some((each) => each.n === n);
  const nameOf = ({ n, sort, by, told }: Intent) => `#${n} ${sort} of ${by} (${told})`;

  const isToldRefused = ({ told = "" }: Intent) => REFUSAL.test(told);
  /** Its person counts on it: they haven't heard that it was refused, or that the phone couldn't keep it. */
  const isMissed = (made: Intent) =>
    made.sort === "ordinary"
      ? !isToldRefused(made) && made.told !== "failed outbox_not_saved"
      : [...owed.values()].includes(made);

  function lookIntoJournals(): void {
    for (const { mode, request } of onPhone.entries()) if (mode === "queue") intentOf(request.body).isNoted = true;
  }

  function checkStopped(): void {
    for (const { body, failedAt, lastError, files = [] } of onPhone.items()) {
      if (!failedAt) continue;
      const made = intentOf(body);
      made.place = 0;
      const now = Math.max(time.now(), failedAt); // set ahead, the phone's clock is believed until the platform answers
      const mayHaveLeftAt = made.wasCutOff ? made.madeAt : (made.leftAt ?? now); // cut off, the app can't know
      if (lastError?.message === TOO_OLD.message && !made.isUndated && now - mayHaveLeftAt < REPLAY_MAX_AGE)
        accuse(`#${made.n} called too old`);
      const hadCopy = files[0]?.uri.startsWith("outbox/");
      if (lastError?.code === "file_missing" && hadCopy && !isApplied(made)) accuse(`#${made.n} lost its photo`);
    }
  }

  return {
    say,
    accuse,
    intentOf,
    isApplied,
    nameOf,
    intents,
    wrongs,
    owed,

    intend(sort: Intent["sort"], by: string, space: string): Intent {
      const made = { n: intents.length + 1, by, sort, space, madeAt: time.now() };
      intents.push(made);
      return made;
    },
    /** Ordinary writes that may go: their person was warned. */
    excuse(by: string, why: string): void {
      for (const made of intents)
        if (made.by === by && made.sort === "ordinary" && !isApplied(made)) made.excused ??= why;
    },
    /** A session has ended, and its outbox was looked through. Nobody hears any more what became of what was on its way. */
    sessionEnded(key: string, notice: SessionEndNotice | null): void {
      lookIntoJournals();
      for (const made of intents) {
        if (made.by !== key.split("/")[0] || isApplied(made)) continue;
        if (onPhone.holdsFor(key, made.n)) {
          const isDropped = ["cancel", "dismiss", "cleared"].includes(made.excused ?? ""); // the phone may still refuse to forget it
          if (notice?.key === key && !isDropped) made.excused = undefined;
          else if (!made.excused && isMissed(made)) accuse(`${nameOf(made)} left behind, and nobody was told`);
        }
        if (made.told || made.isRefused || made.wasCutOff) continue;
        if (!made.isNoted) made.excused ??= "untold";
        else if (onPhone.holdsIntent(made.n)) made.wasCutOff = true;
        else if (!made.excused) accuse(`${nameOf(made)} lost without a word`);
      }
    },
    /** The phone can't read this text any more. */
    damaged(text: string): void {
      for (const made of intents) {
        if (!text.includes(`{"n":${made.n},`) && !text.includes(`"productId":${made.n},`)) continue;
        Object.assign(made, { isDamaged: true, excused: "damaged", place: 0 });
        for (const [id, each] of owed) if (each === made) owed.delete(id);
      }
    },
    /** Another person: what left before is no matter to them. */
    forgetUnclear: () => unclear.clear(),
    /** `isFull`: the phone refused to store, so the app may have taken back what it had noted, just before it could say so. */
    appStopped(isFull: boolean): void {
      unclear.clear();
      for (const made of intents) {
        if (!made.isNoted || made.told || made.isRefused) continue;
        if (isFull && !made.leftAt && !onPhone.holdsIntent(made.n)) made.excused ??= "taken back";
        else made.wasCutOff = true;
      }
    },
    mustStayOut(sessions: ServerSession[]): void {
      for (const session of sessions) over.add(session);
    },

    leaves(made: Intent, key: string, phoneTime: number): void {
      if (made.excused === "cancelled") accuse(`#${made.n} sent after it was cancelled`);
      if (made.sort === "sale" && !made.isDamaged) owed.set(key, made);
      made.place ??= 0;
      made.isUndated ??= time.now() - phoneTime > DAY;
      made.leftAt ??= time.now();
      unclear.add(made);
    },
    refused(made: Intent, key: string, isHeardNow: boolean): void {
      made.isRefused = true;
      unclear.delete(made);
      if (isHeardNow) owed.delete(key);
    },
    queueShows({ pending, failed }: OutboxSnapshot): void {
      for (const { body } of failed) intentOf(body).place = 0;
      for (const { body, maybeSent, kind } of pending) intentOf(body).place ??= maybeSent && !kind ? 0 : ++places;
    },
    cancelled(made: Intent, how: string): void {
      if (how === "cancel" && unclear.has(made)) accuse(`#${made.n} cancelled, yet perhaps applied`);
      made.excused = how;
      made.place = 0;
      say(`#${made.n} ${how}`);
    },

    hears(n: number, what: string, key = ""): void {
      const made = intents[n - 1]!;
      made.told = what;
      say(`#${n} ${made.sort} of ${made.by}: ${what}`);
      if (what === "queued") {
        if (!onPhone.holdsKey(key)) accuse(`#${n} called queued, but not stored`);
        if (made.sort !== "ordinary" && !made.isDamaged) owed.set(key, made);
      }
      if (PROMISES.includes(what) && !isApplied(made)) accuse(`#${n} called ${what}, but not applied`);
      if (what === "refused") {
        owed.delete(key);
        unclear.delete(made);
      }
      if (isToldRefused(made)) for (const [id, each] of owed) if (each === made) owed.delete(id);
      if (/outbox_not_saved|offline_unavailable/.test(what) && unclear.has(made))
        accuse(`#${n} called not saved, yet perhaps applied`);
      if (what.includes("Error")) accuse(`crash: ${what}`);
    },

    /** What must hold at every moment. */
    check(): void {
      lookIntoJournals();
      if (onPhone.sessions().some((session) => over.has(session))) accuse("signed out, yet still stored");
      for (const made of intents)
        if (made.excused === "cancel" && !onPhone.holdsIntent(made.n)) made.excused = "cancelled"; // from now on it must not leave
      for (const [id, made] of owed) {
        if (isApplied(made) || onPhone.holdsKey(id)) continue;
        if (!onPhone.isInCart(made.n)) accuse(`${nameOf(made)} is neither applied nor on the phone`);
        owed.delete(id);
      }
      checkStopped();
    },
  };
}
export type Judge = ReturnType<typeof createJudge>;
