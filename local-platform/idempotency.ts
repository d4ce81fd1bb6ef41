// A write's key: what it was used for, and how that ended.
import { createHash } from "node:crypto";
import { refuse } from "./refusals";
import type { Upload } from "./routes";

type Use = { print: string; state: keyof typeof REFUSED_AS };
const REFUSED_AS = {
  running: "idempotency_in_progress",
  done: "idempotency_write_done",
  unknown: "idempotency_write_unknown",
} as const;

const uses = new Map<string, Use>();
export const forgetKeys = () => uses.clear();

/** Two requests are the same one if only the order of their members differs, or when they say that they were sent. */
export function printOf(personId: string, method: string, url: string, input: unknown, files: Record<string, Upload>) {
  const sorted = (_: string, value: unknown) =>
    value && typeof value === "object" && !Array.isArray(value)
      ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)))
      : value;
  const { sentAt, ...body } = (input ?? {}) as { sentAt?: unknown };
  const sent = Object.entries(files).map(([field, { name, bytes }]) => [
    field,
    name,
    createHash("sha1").update(bytes).digest("hex"),
  ]);
  return JSON.stringify([personId, method, url, body, sent], sorted);
}

export function takeKey(key: string, print: string) {
  if (!key) refuse("idempotency_key_missing", undefined, 400);
  const former = uses.get(key);
  if (former) refuse(former.print === print ? REFUSED_AS[former.state] : "idempotency_key_reused");
  uses.set(key, { print, state: "running" });
}
/** The write was applied. `isUnsure`: the platform will say that it can't tell. */
export function closeKey(key: string, isUnsure: boolean) {
  uses.set(key, { ...uses.get(key)!, state: isUnsure ? "unknown" : "done" });
}
/** Nothing was applied: the same press may come again. */
export const freeKey = (key: string) => uses.delete(key);
