import { type ApiOptions, api, configureApi, formDataOf, READ_TIMEOUT_MS, writesOnTheirWay } from "./api";
import { isTimeout } from "./apiError";
import { localStore } from "./localStore";
import { __resetClock, clockRead } from "./serverClock";

jest.mock("./config", () => ({ config: { apiUrl: "https://platform/api" } }));

jest.mock("./device/filePart", () => ({ filePart: async () => new Blob(), partName: (field: string) => field }));

const unauthorised = jest.fn();
const renew = jest.fn<Promise<string | null>, []>();
const sent = jest.fn<Promise<Response>, [string, RequestInit]>();

beforeEach(() => {
  jest.resetAllMocks();
  jest.spyOn(console, "warn").mockImplementation(() => {});
  configureApi(async (asked) => (asked ? renew() : "old"), unauthorised);
  global.fetch = sent as unknown as typeof fetch;
});

const answers = (...all: Response[]) => {
  for (const answer of all) sent.mockResolvedValueOnce(answer);
};
const refusal = (status: number, body?: object) => new Response(body && JSON.stringify(body), { status });
const headersSent = () => sent.mock.calls.map(([, { headers }]) => headers as Record<string, string>);

test("an expired token is renewed once, and the request goes again with the new one", async () => {
  renew.mockResolvedValue("new");
  answers(refusal(401), Response.json({ id: 1 }));
  expect(await api("/orders", { body: { a: 1 } })).toEqual({ id: 1 });
  expect(headersSent().map(({ Authorization }) => Authorization)).toEqual(["Bearer old", "Bearer new"]);
  expect(unauthorised).not.toHaveBeenCalled();
});

test.each<[string, string | null, ApiOptions, object, number, unknown[][]]>([
  ["the renewed token is refused too", "new", {}, { code: "token_expired" }, 2, [["token_expired", "new"]]],
  ["the session is over, so nobody renews", null, {}, { code: "token_expired" }, 1, [["token_expired", "old"]]],
  ["the session was closed", "new", {}, { code: "session_revoked" }, 1, [["session_revoked", "old"]]],
  ["a wrong password is no end of a session", "new", {}, { code: "invalid_credentials" }, 1, []],
  ["the request was sent without the session", "new", { auth: false }, { code: "invalid_token" }, 1, []],
])("refused: %s", async (_, renewed, options, body, requests, ends) => {
  renew.mockResolvedValue(renewed);
  answers(refusal(401, body), refusal(401, body));
  await expect(api("/orders", options)).rejects.toMatchObject({ status: 401, ...body });
  expect(sent).toHaveBeenCalledTimes(requests);
  expect(unauthorised.mock.calls).toEqual(ends);
});

test.each([401, 403])("a gateway's page with %s says nothing of the session, nor of a right", async (status) => {
  renew.mockResolvedValue("new");
  const page = () => new Response("<html>Forbidden</html>", { status, headers: { "content-type": "text/html" } });
  answers(page(), page());
  await expect(api("/orders")).rejects.toMatchObject({ status: 502 });
  expect(unauthorised).not.toHaveBeenCalled();
});

test.each([
  [413, undefined, { code: "file_too_large" }],
  [500, undefined, { code: "error" }],
  [304, undefined, { status: 304 }],
  [422, { code: "validation_failed", message: "No", details: [1] }, { message: "No", details: [1] }],
])("a failure of status %s with %j", async (status, body, expected) => {
  answers(refusal(status, body));
  await expect(api("/orders")).rejects.toMatchObject(expected);
});

test("a write's answer may be empty", async () => {
  const empty = { "content-type": "application/json", "content-length": "0" };
  answers(new Response(null, { status: 204 }), new Response(""), new Response("", { headers: empty }));
  const write = () => api("/orders", { method: "POST" });
  expect([await write(), await write(), await write()]).toEqual([undefined, null, null]);
});

/** A phone's `text()` gives what came before the line broke, as if that were the whole answer. */
test.each<[string, number, string, Record<string, string>]>([
  ["nothing of a sale's answer came", 200, "", {}],
  ["half of it came", 200, '{"id":1,"na', {}],
  ["a refusal broke off", 409, '{"code":"idempotency_wri', {}],
  ["nothing of a refusal came", 409, "", {}],
  ["a web page in place of the platform", 200, "<html></html>", { "content-type": "text/html" }],
  ["a notice in place of the platform", 200, '{"message":"maintenance"}', {}],
  ["a read that brings nothing", 200, "", { "content-type": "text/plain", "content-length": "0" }],
])("no answer: %s", async (_, status, text, headers) => {
  answers(new Response(text, { status, headers: { "content-type": "application/json; charset=utf-8", ...headers } }));
  await expect(api("/orders")).rejects.toMatchObject({ status: 0, code: "network" });
});

/** The line is up, and nothing comes over it until the request is given up. */
const silence = (signal?: AbortSignal | null) =>
  new Promise<never>((_, fail) => signal?.addEventListener("abort", () => fail(new Error("aborted"))));
/** A phone then gives what it has, in place of failing. */
const silenceOnPhone = (signal?: AbortSignal | null) =>
  new Promise<string>((give) => signal?.addEventListener("abort", () => give("")));

test.each<[string, ApiOptions, number]>([
  ["a read", {}, 20],
  ["a write without a body", { method: "DELETE" }, 75],
  ["a write", { body: {} }, 75],
  ["a limit of its own", { timeoutMs: 500 }, 0.5],
])("no request waits for ever: %s", async (_, options, seconds) => {
  jest.useFakeTimers();
  // The first hangs before its answer, the others in the middle of it.
  sent.mockImplementationOnce((_address, { signal }) => silence(signal));
  sent.mockImplementationOnce(async (_address, { signal }) =>
    Object.assign(new Response(), { text: () => silence(signal) }),
  );
  sent.mockImplementationOnce(async (_address, { signal }) =>
    Object.assign(new Response(), { text: () => silenceOnPhone(signal) }),
  );
  for (const _stage of ["before", "within", "within, on a phone"]) {
    const failure = api("/orders", options).catch((thrown) => thrown);
    await jest.advanceTimersByTimeAsync(seconds * 1000);
    expect(await failure).toMatchObject({ status: 0, code: "network", message: `délai de ${seconds} s dépassé` });
    expect(isTimeout(await failure)).toBe(true);
  }
  jest.useRealTimers();
});

test.each<[string, ApiOptions, boolean]>([
  ["a write", { body: {} }, true],
  ["files: they take long", { body: new FormData() }, false],
  ["a session's renewal", { body: {}, auth: false, timeoutMs: READ_TIMEOUT_MS }, false],
  ["a read", {}, false],
])("a lost line ends a write, and nothing else: %s", async (_, options, isOver) => {
  jest.useFakeTimers();
  sent.mockImplementation((_address, { signal }) => silence(signal));
  const ended = jest.fn();
  void api("/orders", options).catch(ended);
  await jest.advanceTimersByTimeAsync(0);
  writesOnTheirWay()();
  await jest.advanceTimersByTimeAsync(0);
  expect(ended.mock.calls.map(([failure]) => [failure.status, failure.code])).toEqual(isOver ? [[0, "network"]] : []);
  await jest.runAllTimersAsync();
  jest.useRealTimers();
});

test("what the caller gives up fails as the caller knows it", async () => {
  const abort = new AbortController();
  sent.mockImplementationOnce((_address, { signal }) => silence(signal));
  const attempt = api("/orders", { signal: abort.signal });
  setTimeout(() => abort.abort());
  await expect(attempt).rejects.toThrow("aborted");
  expect(console.warn).not.toHaveBeenCalled();
});

test("answers set the clock, unless they come out of a cache", async () => {
  await localStore.remove("tembra.caisse.clock");
  __resetClock();
  const date = new Date(Date.now() + 3_600_000).toUTCString();
  answers(Response.json({}, { headers: { date, age: "0" } }), Response.json({}, { headers: { date } }));
  const offset = async () => Math.round(((await clockRead(0)).phone ?? 0) / 60_000);
  await api("/orders");
  expect(await offset()).toBe(0);
  await api("/orders");
  expect(await offset()).toBe(60);
});

test("a form holds what has a value, then the files", async () => {
  const file = { uri: "file:///photo.jpg", name: "photo.jpg", type: "" };
  const form = await formDataOf([file, { ...file, field: "receipt" }], { note: null, sent: false, lines: [{ id: 1 }] });
  const parts = [...form.entries()].map(([name, value]) => [name, value instanceof File ? value.name : value]);
  expect(parts).toEqual([
    ["sent", "false"],
    ["lines", '[{"id":1}]'],
    ["file", "photo.jpg"],
    ["receipt", "photo.jpg"],
  ]);
});
