import { type ApiOptions, api } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { isWorthRetrying } from "@/offline/queryClient";

/** Nobody waits for it, and a weak network needs its time. */
const PATIENCE = 120_000; // milliseconds
const PAUSE = 1000; // milliseconds, then twice as long

const TRIES = 3;

/** A fetch ahead is some 20 requests, and a weak line loses one of them: it is asked again, as a screen's own read is. */
export async function ask<Answer>(path: string, options?: ApiOptions): Promise<Answer> {
  for (let left = TRIES - 1; ; left--) {
    const answer = await api<Answer>(path, { timeoutMs: PATIENCE, ...options }).then(
      (data) => ({ data }),
      (failure: unknown) => ({ failure }),
    );
    if ("data" in answer) return answer.data;
    if (!left || !isWorthRetrying(answer.failure)) throw answer.failure;
    await new Promise((done) => setTimeout(done, PAUSE * 2 ** (TRIES - 1 - left)));
  }
}

/**
 * An answer of now. Phones and browsers keep answers of their own and ask with their tag: unchanged, the app would get the
 * first one again, with the time that it bore then.
 */
const AFRESH = { "Cache-Control": "no-cache" };

/** The space has said no; the same question would get the same answer. */
export const isRefusal = (failure: unknown) =>
  failure instanceof ApiError &&
  failure.status >= 400 &&
  failure.status < 500 &&
  failure.status !== 408 &&
  failure.status !== 429;

/** `etag`: the version that the phone holds. "same": it is still the newest. */
export async function tagged<Body>(path: string, etag?: string): Promise<{ body: Body; etag?: string } | "same"> {
  let found: string | undefined;
  try {
    const body = await ask<Body>(path, {
      headers: etag ? { "If-None-Match": etag } : AFRESH,
      onHeaders: (headers) => (found = headers.get("etag") ?? undefined),
    });
    return { body, etag: found };
  } catch (failure) {
    if (etag && failure instanceof ApiError && failure.status === 304) return "same";
    throw failure;
  }
}
