import type { PushData, PushNotice } from "@/core/device/push";
import { isFirstTime } from "@/core/links/isFirstTime";
import { refreshed } from "@/offline/reads";
import { NOTIFICATIONS_QUERY_KEY } from "@/shell/bar/badges";
import { isAppRoute } from "./isAppRoute";
import { pushState } from "./pushState";
import { refreshFromPush } from "./refreshFromPush";

const textOr = (value: unknown) => (typeof value === "string" ? value : undefined);

export async function onTapped({ id, data }: PushNotice): Promise<void> {
  if (!(await isFirstTime(id))) return;
  const { route, kind, channelId, messageId, subdomain } = data;
  if (isAppRoute(route))
    pushState.set({
      pending: { route, kind, channelId, messageId: textOr(messageId), subdomain: textOr(subdomain) },
    });
  else refreshFromPush(data);
}

/** While the app is open. */
export function onReceived({ data }: PushNotice): void {
  refreshFromPush(data);
  if (data.kind !== "chat_message") void refreshed(NOTIFICATIONS_QUERY_KEY);
}

/** Whoever reads a conversation needs no notice of its messages. */
export const isShown = ({ kind, route }: PushData, path: string): boolean =>
  !(kind === "chat_message" && isAppRoute(route) && route === path);
