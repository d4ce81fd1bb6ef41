import { ApiError, isInProgress, isTransientError, isWriteDone, isWriteUnknown, reasonOf } from "@/core/apiError";
import type { Failure, Tries } from "./records";

/** done: applied before. open: perhaps applied, send again. unknown: the space can't tell. refused: not applied. */
export type Fate = "done" | "open" | "unknown" | "refused";

type Verdict = ({ again: true } & Tries) | { again: false; serverFailures: number };

const SERVER_FAILURE_LIMIT = 8;
const FIRST_WAIT = 2000;
const LONGEST_WAIT = 300_000;

/** The one judgement of a failed write. */
export function fate(failure: unknown): Fate {
  if (isWriteDone(failure)) return "done";
  if (isWriteUnknown(failure)) return "unknown";
  if (failure instanceof ApiError && failure.code === "file_missing") return "refused";
  return isTransientError(failure) ? "open" : "refused";
}

export const failureOf = (failure: unknown): Failure =>
  failure instanceof ApiError
    ? { status: failure.status, code: failure.code, message: failure.message }
    : { status: 0, code: "network", message: reasonOf(failure) };

/** Did the space have its say? A dead network never brings a write nearer to stopping. */
const isAnswered = (failure: unknown) =>
  !(failure instanceof ApiError) || (failure.status !== 0 && !isInProgress(failure));

/** `random`: from 0 up to 1, so that many phones don't come back at once. */
export const backOff = (attempts: number, random: number): number =>
  Math.round(Math.min(LONGEST_WAIT, FIRST_WAIT * 2 ** Math.max(0, attempts - 1)) * (0.8 + 0.4 * random));

/** Not yet due. A time further off than any wait was noted before the phone's clock was set back. */
export const isResting = ({ nextAttemptAt = 0 }: Partial<Tries>, now: number): boolean =>
  nextAttemptAt > now && nextAttemptAt - now <= 1.2 * LONGEST_WAIT;

/** What a failed send means for a write that nobody waits for: when it goes again, or that it stops. */
export function afterFailure(
  write: Partial<Tries>,
  failure: unknown,
  isMoney: boolean,
  now: number,
  random: number,
): Verdict {
  const attempts = (write.attempts ?? 0) + 1;
  const serverFailures = (write.serverFailures ?? 0) + (isAnswered(failure) ? 1 : 0);
  const mayPass = fate(failure) === "open" || (isMoney && failureOf(failure).code === "space_not_open");
  return mayPass && serverFailures < SERVER_FAILURE_LIMIT
    ? { again: true, attempts, serverFailures, nextAttemptAt: now + backOff(attempts, random) }
    : { again: false, serverFailures };
}
