import { ApiError, notFromPlatform, reasonOf } from "./apiError";
import { config } from "./config";
import { type FilePart, filePart, partName } from "./device/filePart";
import { noteServerTime, serverTimeOf } from "./serverClock";

export type WriteFile = FilePart & { field?: string };

export type ApiOptions = {
  method?: string;
  body?: unknown;
  headers?: Record<string, string>;
  /** false: without the session's token, and without ending the session on a refusal. */
  auth?: boolean;
  signal?: AbortSignal;
  timeoutMs?: number;
  onHeaders?: (headers: Headers) => void;
};

type TokenProvider = (asked?: { force: true; rejected: string }) => Promise<string | null>;
type UnauthorisedHook = (code: string, accessToken: string | null) => void;
type LineWatch = { asked(): void; answered(status: number): void };

export const READ_TIMEOUT_MS = 20_000;
export const WRITE_TIMEOUT_MS = 75_000;
export const UPLOAD_TIMEOUT_MS = 120_000;

const REFRESH_CODES = ["unauthenticated", "invalid_token", "token_expired"];
const SESSION_END_CODES = [...REFRESH_CODES, "session_revoked", "session_expired"];
const DEFAULT_CODES: Record<number, string> = { 401: "unauthenticated", 413: "file_too_large" };

let tokenProvider: TokenProvider = async () => null;
let unauthorised: UnauthorisedHook = () => {};
let line: LineWatch = { asked() {}, answered() {} };
const givesUp = new Map<() => void, string>(); // of each write that somebody waits for, with its path

/** The session gives its tokens, and hears when the platform refuses one. */
export function configureApi(provider: TokenProvider, hook: UnauthorisedHook): void {
  tokenProvider = provider;
  unauthorised = hook;
}

/** `watch` hears of each request as it leaves, and of its answer twice: as it begins, and once all of it has come. */
export function watchLine(watch: LineWatch): void {
  line = watch;
}

export const isWriteAwaited = (): boolean => givesUp.size > 0;

/** Gives what ends the writes that are on their way now: who waits for an answer hears then what a time limit would tell later. */
export function writesOnTheirWay(): () => void {
  const mine = [...givesUp.keys()];
  return () => {
    for (const giveUp of mine) if (givesUp.has(giveUp)) giveUp();
  };
}

/** Who sent something there has left, and can't send it again: a lost line doesn't end it, for it may still arrive. */
export function letArrive(path: string): void {
  for (const [giveUp, sentTo] of givesUp) if (sentTo === path) givesUp.delete(giveUp);
}

export const apiUrl = (path: string): string => config.apiUrl + path;
export const currentToken = (): Promise<string | null> => tokenProvider();

/** Sends one request to the platform and gives its parsed answer. Every failure is an `ApiError`, but for the caller's own abort. */
export async function api<Answer = unknown>(path: string, options: ApiOptions = {}): Promise<Answer> {
  const withSession = options.auth !== false;
  let token = withSession ? await tokenProvider() : null;
  let reply = await attempt(path, options, token);
  if (reply.status === 401 && token !== null && REFRESH_CODES.includes(failureOf(reply).code)) {
    const renewed = await tokenProvider({ force: true, rejected: token });
    if (renewed !== null) {
      token = renewed;
      reply = await attempt(path, options, token);
    }
  }
  const { ok, status, headers, body, arrivedAt } = reply;
  const isCurrent = !headers.get("age"); // an old answer tells an old time
  if (isCurrent) void noteServerTime(serverTimeOf(headers), arrivedAt).catch(() => undefined);
  options.onHeaders?.(headers);
  if (!ok) {
    if (body === null && (status === 401 || status === 403)) throw notFromPlatform(); // it refuses in JSON
    const failure = failureOf(reply);
    if (status === 401 && withSession && SESSION_END_CODES.includes(failure.code)) unauthorised(failure.code, token);
    throw failure;
  }
  return body as Answer;
}

type Head = Pick<Response, "ok" | "status" | "statusText" | "headers">;
type Reply = Head & { body: unknown; arrivedAt: number };

async function attempt(path: string, options: ApiOptions, token: string | null): Promise<Reply> {
  const { body, signal } = options;
  const method = options.method ?? (body === undefined ? "GET" : "POST");
  const timeoutMs = options.timeoutMs ?? (method === "GET" ? READ_TIMEOUT_MS : WRITE_TIMEOUT_MS);
  const isForm = body instanceof FormData;
  const abort = new AbortController();
  const cancel = () => abort.abort(signal?.reason);
  let limit: string | undefined; // the one that was reached
  const end = (reached: string) => {
    limit = reached;
    abort.abort();
  };
  const timer = setTimeout(end, timeoutMs, `délai de ${timeoutMs / 1000} s dépassé`);
  const giveUp = () => end("ligne perdue");
  // Files take long on a slow line. A session's renewal waits no longer than a read, and must have its answer.
  if (method !== "GET" && !isForm && timeoutMs > READ_TIMEOUT_MS) givesUp.set(giveUp, path);
  if (signal?.aborted) cancel();
  signal?.addEventListener("abort", cancel);
  line.asked();
  try {
    const answer = await fetch(apiUrl(path), {
      method,
      headers: {
        Accept: "application/json",
        ...options.headers,
        ...(token !== null && { Authorization: `Bearer ${token}` }),
        ...(body !== undefined && !isForm && { "Content-Type": "application/json" }),
      },
      body: isForm ? body : body === undefined ? undefined : JSON.stringify(body),
      signal: abort.signal,
    });
    const arrivedAt = Date.now();
    line.answered(answer.status);
    const text = await answer.text(); // within the limit: a weak network may stop halfway
    if (abort.signal.aborted) throw new Error("aborted"); // a phone gives the half that it has
    const { ok, status, statusText, headers } = answer;
    const head = { ok, status, statusText, headers };
    const reply = { ...head, body: bodyOf(head, text, method === "GET"), arrivedAt };
    givesUp.delete(giveUp);
    line.answered(status);
    return reply;
  } catch (failure) {
    if (signal?.aborted) throw failure;
    const description = limit ?? reasonOf(failure);
    console.warn(`[api] ${apiUrl(path)} : ${description}`);
    throw new ApiError(0, "network", description, { timeout: limit !== undefined });
  } finally {
    clearTimeout(timer);
    givesUp.delete(giveUp);
    signal?.removeEventListener("abort", cancel);
  }
}

/**
 * What an answer says: nothing for a 204, null for an empty one. Throws when it isn't all there: on Android `text()`
 * doesn't fail when the line breaks, it gives what came until then. A success that is a web page or a notice is no answer
 * either: a sale would pass for recorded. Nor is a read's that brings nothing: it would take the place of what the phone has.
 */
function bodyOf({ ok, status, headers }: Head, text: string, isRead: boolean): unknown {
  if (status === 204 || status === 304) return undefined;
  const isJson = !!headers.get("content-type")?.includes("json");
  const isWhole = !isJson || headers.get("content-length") === "0";
  if (text === "" && isWhole && !(ok && isRead)) return null;
  if (!ok && !isJson) return parsed(text);
  const body = JSON.parse(text);
  if (ok && isNotice(body)) throw new Error(body.message);
  return body;
}

/** `{"message":"maintenance"}`, say: the platform's own answers bring more. */
const isNotice = (body: Refusal | null): body is { message: string } =>
  typeof body?.message === "string" && Object.keys(body).length === 1;

/** Null for what is no JSON: the error page of a proxy, say. */
function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

type Refusal = { code?: string; message?: string; details?: unknown };

function failureOf({ status, statusText, body }: Reply): ApiError {
  const { code, message, details } = (body as Refusal | null | undefined) ?? {};
  return new ApiError(status, code || (DEFAULT_CODES[status] ?? "error"), message || statusText, details);
}

/** A multipart body: the fields that have a value, records and lists as JSON, then the files. */
export async function formDataOf(files: WriteFile[], fields: Record<string, unknown> = {}): Promise<FormData> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields))
    if (value !== null && value !== undefined)
      form.append(name, typeof value === "object" ? JSON.stringify(value) : String(value));
  for (const file of files) form.append(partName(file.field ?? "file", file), await filePart(file), file.name);
  return form;
}

type UploadOptions = Pick<ApiOptions, "headers" | "signal"> & {
  path?: string;
  field?: string;
  fields?: Record<string, unknown>;
};

export async function upload<Answer = unknown>(file: WriteFile, options: UploadOptions = {}): Promise<Answer> {
  const { path = "/files", field, fields, headers, signal } = options;
  const body = await formDataOf([{ ...file, field }], fields).catch((failure) => {
    throw new ApiError(0, "network", reasonOf(failure));
  });
  return api<Answer>(path, { method: "POST", body, headers, signal, timeoutMs: UPLOAD_TIMEOUT_MS });
}
