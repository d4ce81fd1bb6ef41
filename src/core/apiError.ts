/** The one failure that crosses layers. Status 0: no answer came, or nothing was sent. Ask its code, never its text. */
export class ApiError extends Error {
  override name = "ApiError";
  constructor(
    readonly status: number,
    readonly code: string,
    message: string = code,
    readonly details?: unknown,
  ) {
    super(message);
  }
}

/** Something on the way answered in the platform's place, a gateway's page or a maintenance notice: it decides nothing. */
export const notFromPlatform = () => new ApiError(502, "error", "réponse d'un intermédiaire");

/** What any failure says, for the log and for an `ApiError` made of it. */
export const reasonOf = (failure: unknown): string => (failure instanceof Error ? failure.message : String(failure));

export const isNetworkError = (failure: unknown) => failure instanceof ApiError && failure.status === 0;

export const isTimeout = (failure: unknown) =>
  failure instanceof ApiError && (failure.details as { timeout?: unknown } | undefined)?.timeout === true;

const isConflict = (failure: unknown, code: string) =>
  failure instanceof ApiError && failure.status === 409 && failure.code === code;

/** The platform had already applied the write with this key. */
export const isWriteDone = (failure: unknown) => isConflict(failure, "idempotency_write_done");

/** The platform can't tell whether the write with this key was applied. */
export const isWriteUnknown = (failure: unknown) => isConflict(failure, "idempotency_write_unknown");

const IN_PROGRESS = ["idempotency_in_progress", "caisse_offline_in_progress"];

/** An earlier send of the same write is still being applied. */
export const isInProgress = (failure: unknown) => failure instanceof ApiError && IN_PROGRESS.includes(failure.code);

/** Nobody knows whether the write was applied: no answer came, or none that tells. */
export const isUnanswered = (failure: unknown) =>
  isWriteUnknown(failure) ||
  isInProgress(failure) ||
  (failure instanceof ApiError && (failure.code === "network" || failure.status >= 500));

/** The same request may succeed later. What is no `ApiError` counts as such. */
export const isTransientError = (failure: unknown) =>
  !(failure instanceof ApiError) ||
  failure.status === 0 ||
  failure.status >= 500 ||
  [401, 408, 429].includes(failure.status) ||
  isInProgress(failure);
