import type { UseQueryResult } from "@tanstack/react-query";
import { errorCode, isAccessDenied } from "./errorCode";

export type ReadState = Pick<UseQueryResult, "data" | "error" | "fetchStatus" | "isLoading">;

/** What a screen shows of a read. What it already has goes first: a failed refresh never takes it away. */
export function stateOf({ data, error, fetchStatus, isLoading }: ReadState) {
  if (data !== undefined) return "data";
  if (fetchStatus === "paused") return "unseen";
  if (isLoading) return "loading";
  if (isAccessDenied(error)) return "denied";
  if (errorCode(error) === "not_found") return "missing";
  return error ? "failed" : "idle";
}
