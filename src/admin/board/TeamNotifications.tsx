import BellOff from "lucide-react-native/icons/bell-off";
import { useEffect, useEffectEvent, useState } from "react";
import { useTranslations } from "use-intl";
import type { AdminNotifications } from "@/contract/admin";
import { api } from "@/core/api";
import { leaveScreen } from "@/erp/framework/open";
import { ListFallback } from "@/erp/framework/states";
import { queryClient } from "@/offline/queryClient";
import { usePullRefresh } from "@/offline/reads";
import { type Asked, useAsker } from "@/offline/useAsker";
import { markRead } from "@/shell/inbox/markRead";
import { FilterChips } from "@/ui/FilterChips";
import { ListGroup } from "@/ui/ListGroup";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { adminKeys, useAdminNotifications } from "../reads";
import { AlertRow } from "./AlertRow";
import { LiveRow, liveKey } from "./LiveRow";

/** All that happened in two weeks. Opening it marks it as seen. */
export function TeamNotifications() {
  const t = useTranslations("admin.notifications");
  const own = useTranslations("erp.admin.notifications");
  const query = useAdminNotifications({ always: true });
  const pull = usePullRefresh(query.refetch);
  const [filter, setFilter] = useState<"all" | "open">("all");
  const fresh = useFreshCount(query);
  const { items = [], live = [] } = query.data ?? {};
  const open = items.filter((alert) => alert.open);
  const isAll = filter === "all";
  const shown = isAll ? items : open;
  return (
    <Screen back={() => leaveScreen("/admin/tableau")} title={t("title")} lead={own("lead")} {...pull}>
      <OfflineBanner readOnly />
      <FilterChips
        label={t("title")}
        value={filter}
        onChange={setFilter}
        options={[
          { value: "all", label: t("tabs.all"), count: query.data && items.length },
          { value: "open", label: t("tabs.open"), count: open.length },
        ]}
      />
      {isAll && live.length > 0 && (
        <Section title={t("live")}>
          <ListGroup>
            {live.map((item) => (
              <LiveRow key={liveKey(item)} item={item} />
            ))}
          </ListGroup>
        </Section>
      )}
      {shown.length > 0 ? (
        <Section title={isAll ? own("latest") : t("tabs.open")}>
          <ListGroup>
            {shown.map((alert) => (
              <AlertRow key={alert.kind + alert.id} alert={alert} fresh={items.indexOf(alert) < fresh} />
            ))}
          </ListGroup>
        </Section>
      ) : (
        <ListFallback query={query} empty={{ icon: BellOff, title: t(isAll ? "empty" : "emptyOpen") }} />
      )}
    </Screen>
  );
}

/**
 * How many were new when the screen opened: they stay marked until it is left, while the bell is emptied at once. What
 * a former answer doesn't have was never shown, so this screen's own read comes first.
 */
function useFreshCount(query: ReturnType<typeof useAdminNotifications>): number {
  const { data, isFetchedAfterMount, isSuccess } = query;
  const asker = useAsker();
  const [fresh, setFresh] = useState<number>();
  const isRead = isFetchedAfterMount && isSuccess;
  const mark = useEffectEvent(() => {
    const unread = data?.unread ?? 0;
    // Neither is worth a word when it fails: the next opening does it again.
    void markSeen(asker()).then(
      () => setFresh(unread),
      () => undefined,
    );
    void markRead({ all: true }).catch(() => undefined);
  });
  useEffect(() => {
    if (isRead) mark();
  }, [isRead]);
  return fresh ?? data?.unread ?? 0;
}

async function markSeen(asked: Asked): Promise<void> {
  await api("/admin/notifications/seen", { method: "POST" });
  if (asked.isOver()) return;
  const seenAt = new Date().toISOString();
  queryClient.setQueryData<AdminNotifications>(
    adminKeys.notifications,
    (known) => known && { ...known, unread: 0, seenAt },
  );
}
