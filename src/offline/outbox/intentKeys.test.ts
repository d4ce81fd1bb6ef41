import { ApiError } from "@/core/apiError";
import { IntentKeyHolder, UNKNOWN_HOLD_MS } from "./intentKeys";

const photo = { uri: "a", name: "photo.jpg", type: "image/jpeg" };
const request = { method: "POST", path: "/notes", body: { text: "a", tags: [1, 2] }, files: [photo] };
const holder = () => {
  let ids = 0;
  return new IntentKeyHolder(() => `key${++ids}`);
};

test.each([
  ["members in another order, one without a value", { body: { tags: [1, 2], more: undefined, text: "a" } }, true],
  ["a list in another order", { body: { text: "a", tags: [2, 1] } }, false],
  ["another address", { path: "/notes/2" }, false],
  ["another method", { method: "PATCH" }, false],
  ["another photo of the same name", { files: [{ ...photo, uri: "b" }] }, false],
])("%s: the same intent? %#", (_, change, isSame) => {
  const keys = holder();
  expect(keys.keyFor({ ...request, ...change }) === keys.keyFor(request)).toBe(isSame);
});

test.each([
  ["applied", undefined, false],
  ["applied before", new ApiError(409, "idempotency_write_done"), false],
  ["refused", new ApiError(422, "validation_failed"), false],
  ["no answer", new ApiError(0, "network"), true],
  ["a session to renew", new ApiError(401, "token_expired"), true],
])("%s: the next press keeps the key? %#", (_, failure, isKept) => {
  const keys = holder();
  keys.settle("another key");
  const key = keys.keyFor(request);
  keys.settle(key, failure);
  expect(keys.keyFor(request) === key).toBe(isKept);
});

test("an intent whose outcome nobody knows keeps its key for five minutes, however often it is pressed", () => {
  const keys = holder();
  const unknown = new ApiError(409, "idempotency_write_unknown");
  const key = keys.keyFor(request, 0);
  keys.settle(key, unknown, 0);
  keys.settle(key, unknown, 60_000);
  expect(keys.keyFor(request, UNKNOWN_HOLD_MS - 1)).toBe(key);
  expect(keys.keyFor(request, UNKNOWN_HOLD_MS)).not.toBe(key);
});
