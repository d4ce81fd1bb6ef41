/*
 * Turns a notification's payload into the query keys whose data it outdates, and has them
 * refreshed. Unknown kinds give an empty list.
 */
import type { QueryKey } from "@tanstack/react-query";
import { erpBadgesKey } from "@/contract/badges";
import type { PushData } from "@/core/device/push";
import { refreshed } from "@/offline/reads";
import { accueilKey } from "@/shell/home/data";

/** What a notification makes stale, besides the inbox. */
export function staleAfter({ kind, subdomain, channelId }: PushData): QueryKey[] {
  // Both prefixes are tested before the subdomain, so these kinds need none. String() turns a
  // missing kind into "undefined", which matches neither.
  if (String(kind).startsWith("incident_")) return [["incidents"]];
  if (String(kind).startsWith("team_")) return [["admin"]]; // all that the console shows
  if (typeof subdomain !== "string" || !subdomain) return [];
  const discussions = ["erp", subdomain, "discussions"];
  if (kind === "chat_message")
    return [
      erpBadgesKey(subdomain),
      [...discussions, "channels"],
      ...(typeof channelId === "number" ? [[...discussions, "thread", channelId]] : []),
    ];
  return kind === "activity_assigned" ? [erpBadgesKey(subdomain), accueilKey(subdomain)] : [];
}

export const refreshFromPush = (data: PushData): void => void refreshed(...staleAfter(data));
