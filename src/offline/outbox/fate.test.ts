import { ApiError } from "@/core/apiError";
import { afterFailure, fate } from "./fate";

const refusal = (status: number, code = "error") => new ApiError(status, code);
const HALF = 0.5; // the middle of the spread

test.each([
  [refusal(409, "idempotency_write_done"), "done"],
  [refusal(409, "idempotency_write_unknown"), "unknown"],
  [refusal(409, "idempotency_in_progress"), "open"],
  [refusal(409, "caisse_offline_in_progress"), "open"],
  [refusal(0, "network"), "open"],
  [refusal(0, "file_missing"), "refused"],
  [refusal(401, "token_expired"), "open"],
  [refusal(429), "open"],
  [refusal(503), "open"],
  [refusal(422, "validation_failed"), "refused"],
  [new SyntaxError("an answer that is no JSON"), "open"],
])("%s: %s", (failure, expected) => expect(fate(failure)).toBe(expected));

test("the wait doubles from 2 s to 5 minutes, a fifth more or less", () => {
  const waits = [0, 1, 2, 3, 4, 5, 6, 7, 8, 20].map((attempts) => {
    const verdict = afterFailure({ attempts }, refusal(0, "network"), false, 0, HALF);
    return verdict.again && verdict.nextAttemptAt / 1000;
  });
  expect(waits).toEqual([2, 4, 8, 16, 32, 64, 128, 256, 300, 300]);
  expect(afterFailure({}, refusal(503), false, 100, 0)).toMatchObject({ nextAttemptAt: 1700 });
  expect(afterFailure({}, refusal(503), false, 100, 1)).toMatchObject({ nextAttemptAt: 2500 });
});

test.each([
  ["an eighth answer of a platform in trouble", refusal(500), false, { again: false, serverFailures: 8 }],
  ["a dead network never", refusal(0, "network"), false, { again: true, serverFailures: 7 }],
  ["nor a write still under way", refusal(409, "idempotency_in_progress"), false, { again: true, serverFailures: 7 }],
  ["nor a sale still under way", refusal(409, "caisse_offline_in_progress"), true, { again: true, serverFailures: 7 }],
  ["a space that is closed", refusal(403, "space_not_open"), true, { again: false, serverFailures: 8 }],
])("after seven failures: %s stops a write", (_, failure, isMoney, expected) => {
  expect(afterFailure({ serverFailures: 7 }, failure, isMoney, 0, HALF)).toMatchObject(expected);
});

test("only money waits for a closed space to open", () => {
  const closed = refusal(403, "space_not_open");
  expect(afterFailure({}, closed, true, 0, HALF).again).toBe(true);
  expect(afterFailure({}, closed, false, 0, HALF).again).toBe(false);
});
