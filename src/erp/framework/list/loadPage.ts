import type { QueryKey } from "@tanstack/react-query";
import { queryClient } from "@/offline/queryClient";

/**
 * Loads a further page of a list, once a refresh under way has ended: the page would end it, also one that waits for the
 * network. The query itself is asked, since one that has just begun isn't drawn yet. What has left the screen by then needs
 * no page.
 */
export function loadPage(queryKey: QueryKey, direction: "forward" | "backward", load: () => Promise<unknown>): void {
  const query = queryClient.getQueryCache().find({ queryKey });
  if (!query || query.state.fetchStatus === "idle") return void load();
  if (query.state.fetchMeta?.fetchMore?.direction === direction) return;
  const next = () => query.isActive() && loadPage(queryKey, direction, load);
  void query.fetch().then(next, next); // joins the refresh
}
