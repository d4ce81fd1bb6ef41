import type { QueryClient } from "@tanstack/react-query";
import { ApiError } from "@/core/apiError";
import { isOnline } from "@/offline/connectivity";
import { outboxKey } from "@/offline/outbox/phoneOutbox";
import { preloadKeys } from "./preloadKeys";
import { readSpace } from "./readSpace";
import { changesIn, createPut, type PreloadState, storeSpace } from "./storeSpace";

/** "skipped": offline, or nobody is signed in. "abandoned": somebody else signed in meanwhile. "failed": only a part has come. */
export type PreloadOutcome = "skipped" | "fresh" | "abandoned" | "done" | "failed";

const running = new Map<string, Promise<PreloadOutcome>>();

/** Fetches what offline work in a space needs, unless it was done less than `maxAge` milliseconds ago. Callers share a run. */
export function preloadSpace(
  client: QueryClient,
  space: string,
  { maxAge, now = Date.now }: { maxAge: number; now?: () => number },
): Promise<PreloadOutcome> {
  const key = `${outboxKey() ?? ""}|${space}`;
  const run = running.get(key) ?? preloadNow(client, space, maxAge, now).finally(() => running.delete(key));
  running.set(key, run);
  return run;
}

/** One run. It stores all that has come, which the next run needn't fetch again: the till's part at once, the rest at its end. */
export async function preloadNow(
  client: QueryClient,
  space: string,
  maxAge: number,
  now: () => number,
): Promise<PreloadOutcome> {
  const owner = outboxKey();
  if (!owner || !space || !isOnline()) return "skipped";
  const former = client.getQueryData<PreloadState>(preloadKeys(space).state) ?? { at: 0, pages: {}, etags: {} };
  const age = now() - former.at; // below 0 once the phone's clock was set back
  if (age >= 0 && age < maxAge) return "fresh";

  const isChanged = changesIn(client, space);
  const startedAt = now(); // the age of all that is found: a screen may read something newer before the run ends
  try {
    const found = await readSpace(client, space, former, now, createPut(client, isChanged, startedAt));
    if (outboxKey() !== owner) return "abandoned";
    storeSpace(client, space, found, former, isChanged, startedAt);
    return found.failure ? failed(found.failure) : "done";
  } catch (failure) {
    return failed(failure);
  }
}

function failed(failure: unknown): PreloadOutcome {
  console.warn(`[préchargement] interrompu (${failure instanceof ApiError ? failure.status : "erreur"})`);
  return "failed";
}
