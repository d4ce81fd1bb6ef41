import { steadyNow } from "@/core/steadyNow";
import { fate } from "./fate";
import type { WriteRequest } from "./records";

/** How long an intent whose outcome the space can't tell keeps its key. */
export const UNKNOWN_HOLD_MS = 300_000;

/** The same text for bodies that say the same: members in one order, none without a value. */
function canonical(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(canonical);
  if (!value || typeof value !== "object") return value;
  const members = Object.entries(value).filter(([, each]) => each !== undefined);
  return Object.fromEntries(
    members.sort(([a], [b]) => (a < b ? -1 : 1)).map(([name, each]) => [name, canonical(each)]),
  );
}

export const fingerprintOf = ({ method, path, body, files = [] }: WriteRequest): string =>
  JSON.stringify([
    method,
    path,
    canonical(body) ?? null,
    files.map(({ field = "file", uri, name, type }) => [field, uri, name, type]),
  ]);

/** One key for one intent: the same request keeps its key until its fate is known, so that the space knows it again. */
export class IntentKeyHolder {
  current: { fingerprint: string; key: string; heldUntil?: number } | null = null;

  constructor(
    private readonly newId: () => string,
    private readonly clock: () => number = steadyNow,
  ) {}

  keyFor(request: WriteRequest, now = this.clock()): string {
    const fingerprint = fingerprintOf(request);
    const { current } = this;
    if (current?.fingerprint === fingerprint && now < (current.heldUntil ?? Infinity)) return current.key;
    this.current = { fingerprint, key: this.newId() };
    return this.current.key;
  }

  /** What became of a send. Without a failure: applied. */
  settle(key: string, failure?: unknown, now = this.clock()): void {
    if (this.current?.key !== key) return;
    const known = failure === undefined ? "done" : fate(failure);
    if (known === "unknown") this.current.heldUntil ??= now + UNKNOWN_HOLD_MS;
    else if (known !== "open") this.forget();
  }

  forget(): void {
    this.current = null;
  }

  /** The outbox has the write, and its key with it. */
  release(key: string): void {
    if (this.current?.key === key) this.forget();
  }
}

/** What the write calls ask: a key before the send, and to be told what became of it. */
export type WriteKeys = Pick<IntentKeyHolder, "keyFor" | "settle" | "release">;
