import type { Clock } from "@/core/async";
import { observable } from "@/core/observable";
import { fate } from "@/offline/outbox/fate";
import { UNKNOWN_HOLD_MS } from "@/offline/outbox/intentKeys";

/**
 * One decision of a person is applied once; two decisions are applied twice, or the second is told as failed. The space
 * applies each key once, so it is the key that makes two presses one decision. A key lives by these rules:
 *
 * 1. The same request about the same subject keeps its key; another request gets a key of its own.
 * 2. It ends with its answer: applied, applied before, refused. It also ends when the outbox takes the write over.
 * 3. Without an answer, a read of the subject ends it, begun once the space must be done with the write. By then the
 *    person sees what became of it, and pressing again is a new decision.
 * 4. While a sheet or form is open, nothing but an answer ends a key: its person presses again on what they saw before.
 *    What would have ended it does so when the sheet closes. A message that is typed outside of them keeps its own key
 *    in the same way: for as long as a text or photos stand in its field.
 * 5. A write that only sets a state (apply, suspend, cancel) also loses its key when the person changes the subject by
 *    another write, or when a read shows it changed. One that makes something (a payment, a return, a message) doesn't.
 * 6. The key of a payment outlives the app.
 * 7. No read tells whether an e-mail left: without an answer it keeps its key for some minutes, unless the person changes
 *    what it sends.
 */
export type Decision = {
  request: string; // what was asked: its fingerprint
  key: string;
  verb: string; // with its body: what the screen offers again
  body?: unknown;
  makes?: true | "payment" | "email";
  takes: number; // milliseconds after which the space is done with it
  sentAt: number;
  shown?: unknown; // the subject as it was then
  isOpen?: true; // no answer came
  heldUntil?: number; // neither the space nor a read can tell whether it was applied
  isPast?: true; // ends as soon as no sheet is open
};
export type NewDecision = Pick<Decision, "request" | "verb" | "body" | "makes" | "takes" | "shown"> & { key?: string };

type Ports = {
  clock: Clock;
  newId(): string;
  isDeciding(): boolean; // a sheet or form is open
  /** Reads the subject again, once there is a network. False: that failed. */
  read(subject: string): Promise<boolean>;
  /** The payment without an answer that the phone remembers for a subject. */
  kept: {
    get(subject: string): Promise<Decision | undefined>;
    set(subject: string, payment?: Decision): Promise<void>;
  };
};

const MARGIN = 1000; // milliseconds
const LOOK_AGAIN = 30_000; // milliseconds after a failed read

/** From then on, what is read shows what became of it. */
const readFrom = ({ sentAt, takes, heldUntil = 0 }: Decision) => Math.max(sentAt + takes + MARGIN, heldUntil);
const isSame = (one: unknown, other: unknown) => one === other || JSON.stringify(one) === JSON.stringify(other);

export function createDecisions({ clock, newId, isDeciding, read, kept }: Ports) {
  const state = observable<{ bySubject: Record<string, Decision[]> }>({ bySubject: {} });
  const onTheirWay = new Set<string>(); // keys
  const looks = new Map<string, () => void>(); // by key: the undo of the next look
  const typed = new Set<string>(); // subjects with a message in its field

  const at = (subject: string): Decision[] => state.get().bySubject[subject] ?? [];
  const find = (subject: string, key: string) => at(subject).find((one) => one.key === key);
  const isWaiting = ({ key, isOpen }: Decision) => !!isOpen && !onTheirWay.has(key);

  function put(subject: string, decisions: Decision[]): void {
    const { [subject]: _former, ...others } = state.get().bySubject;
    state.set({ bySubject: decisions.length ? { ...others, [subject]: decisions } : others });
  }
  function change(subject: string, isMeant: (decision: Decision) => boolean, next: Partial<Decision>): void {
    if (!at(subject).some(isMeant)) return;
    put(
      subject,
      at(subject).map((one) => (isMeant(one) ? { ...one, ...next } : one)),
    );
  }
  function end(subject: string, isOver: (decision: Decision) => boolean): void {
    const over = at(subject).filter(isOver);
    if (!over.length) return;
    put(
      subject,
      at(subject).filter((one) => !over.includes(one)),
    );
    for (const { key, makes } of over) {
      looks.get(key)?.();
      looks.delete(key);
      if (makes === "payment") void kept.set(subject);
    }
  }

  /** What is past ends now, or when the last sheet closes, or when its field is empty. */
  function sweep(): void {
    if (isDeciding()) return;
    for (const subject of Object.keys(state.get().bySubject))
      end(subject, (one) => !!one.isPast && !onTheirWay.has(one.key) && !(one.makes && typed.has(subject)));
  }

  function lookLater(subject: string, key: string, wait: number): void {
    looks.get(key)?.();
    looks.set(
      key,
      clock.after(Math.max(0, wait), () => void look(subject, key)),
    );
  }
  async function look(subject: string, key: string): Promise<void> {
    const asked = find(subject, key);
    if (!asked || !isWaiting(asked)) return; // it was sent again: that send looks later
    const isRead = await read(subject).catch(() => false);
    const now = find(subject, key);
    if (!now || !isWaiting(now) || now.sentAt !== asked.sentAt) return;
    if (!isRead) return lookLater(subject, key, LOOK_AGAIN);
    change(subject, (one) => one.key === key, { isPast: true });
    sweep();
  }

  /** A write about `changed` touched them: what only set a state before it is past, and so is an e-mail about the same. */
  function passStates(changed: string, isTouched: (subject: string) => boolean): void {
    for (const subject of Object.keys(state.get().bySubject).filter(isTouched)) {
      const isPast = ({ makes }: Decision) => !makes || (makes === "email" && subject === changed);
      change(subject, (one) => isPast(one) && isWaiting(one), { isPast: true });
    }
    sweep();
  }

  /** One sending of a decision. `isTouched`: the subjects that it changes. `mayAsk`: its answer may be a question. */
  async function begin(
    subject: string,
    decision: NewDecision,
    isTouched: (subject: string) => boolean,
    mayAsk = false,
  ) {
    const former = at(subject).find(({ request }) => request === decision.request);
    const key = former?.key ?? decision.key ?? newId();
    const sent: Decision = { ...former, ...decision, key, sentAt: clock.now(), isPast: undefined };
    const isThis = (one: Decision) => one.key === key;
    let hasLeft = false;
    onTheirWay.add(key);
    put(subject, [...at(subject).filter((one) => one !== former), sent]);
    if (sent.makes === "payment") await kept.set(subject, { ...sent, shown: undefined, isOpen: true });

    function settle(known: ReturnType<typeof fate>): void {
      if (known === "done" || known === "refused") end(subject, isThis);
      else change(subject, isThis, { isOpen: true });
      if (known !== "refused") passStates(subject, isTouched); // without an answer it may be applied all the same
      if (known === "unknown" || (known === "open" && sent.makes === "email"))
        change(subject, isThis, { heldUntil: sent.heldUntil ?? clock.now() + UNKNOWN_HOLD_MS });
    }
    return {
      /** What the write calls ask for a key, and tell what became of it. */
      keys: {
        keyFor(): string {
          hasLeft = true;
          return key;
        },
        settle(_: string, failure?: unknown): void {
          const known = failure === undefined ? "done" : fate(failure);
          settle(mayAsk && failure && known === "done" ? "open" : known); // "applied before": perhaps it only asked
        },
        release: () => settle("done"), // the outbox has it
      },
      end: () => settle("done"),
      /** To be called whatever came of it. What never left changes nothing. True: it left, and had no answer. */
      over(): boolean {
        onTheirWay.delete(key);
        if (!hasLeft && !former) end(subject, isThis);
        else if (!hasLeft) change(subject, isThis, former!);
        const now = find(subject, key);
        if (now) lookLater(subject, key, readFrom(now) - clock.now());
        sweep();
        return hasLeft && !!now;
      },
    };
  }

  return {
    state,
    begin,
    sweep,
    /** A message about the subject stands in its field. Gives what says that the field is empty. */
    typing(subject: string): () => void {
      typed.add(subject);
      return () => {
        typed.delete(subject);
        sweep();
      };
    },
    /** A read of the subject has come. */
    wasRead(subject: string, shown: unknown): void {
      change(subject, (one) => !one.makes && isWaiting(one) && !isSame(one.shown, shown), { isPast: true });
      sweep();
    },
    /** What an earlier run of the app sent, and never heard of. */
    async recall(subject: string): Promise<void> {
      const payment = await kept.get(subject);
      if (!payment || find(subject, payment.key)) return;
      put(subject, [...at(subject), payment]);
      lookLater(subject, payment.key, readFrom(payment) - clock.now());
    },
    /** Somebody else may sign in next. */
    forget(): void {
      for (const stop of looks.values()) stop();
      looks.clear();
      state.set({ bySubject: {} });
    },
  };
}
export type Decisions = ReturnType<typeof createDecisions>;
