import type { Href } from "expo-router";
import BellRing from "lucide-react-native/icons/bell-ring";
import { StyleSheet } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { InboxNotification } from "@/contract/push";
import { useCurrentSpace } from "@/core/auth";
import { addDays, dayOf, noonOf } from "@/core/dates";
import { RowList } from "@/erp/framework/list/RowList";
import { openScreen } from "@/erp/framework/open";
import { ListFallback } from "@/erp/framework/states";
import { useConnectivity } from "@/offline/connectivity";
import { isAppRoute } from "@/shell/push/isAppRoute";
import { pushState } from "@/shell/push/pushState";
import { Button } from "@/ui/Button";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { SectionHeading } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useToday } from "@/ui/useToday";
import { useNotifications } from "./data";
import { NotificationItem } from "./NotificationItem";

/** What the platform has told the person: the same in each tab, above what is open there. */
export function NotificationsScreen() {
  const title = useTranslations("app.coque.notifications")("title");
  const t = useTranslations("app.ui.notifications");
  const activity = useTranslations("erp.accueil.activity");
  const { markRead, ...list } = useNotifications();
  const { online } = useConnectivity();
  const { space } = useCurrentSpace();
  const dayLabel = useDayLabel();
  const open = ({ id, kind, read, data: { route } }: InboxNotification) => {
    if (!read) void markRead({ ids: [id] });
    if (!isAppRoute(route)) return;
    const subdomain = new URLSearchParams(route.split("?")[1]).get("space"); // of an activity
    if (!subdomain || subdomain === space?.subdomain) openScreen(route as Href);
    else pushState.set({ pending: { route, subdomain, kind, channelId: null } }); // as a tapped notification opens it
  };
  const hasUnread = list.items.some(({ read }) => !read);
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ ...list, loadPrevious: undefined }} // it would hold the rows in place, and news would come in out of sight
        heading={({ createdAt }) => dayLabel(dayOf(createdAt))}
        caption={(label) => <DayLabel label={label} />}
        header={
          <>
            <ScreenTitle title={title} />
            {hasUnread && <SectionHeading action={{ label: t("markAll"), onPress: () => markRead({ all: true }) }} />}
          </>
        }
        fallback={
          <ListFallback
            query={list.query}
            rows={4}
            empty={{ icon: BellRing, title: activity("noNotification"), body: activity("noNotificationHint") }}
          />
        }
        footer={
          list.hasMore && (
            <Button
              label={activity("more")}
              variant="ghost"
              size="md"
              loading={list.query.isFetchingNextPage}
              disabled={!online}
              onPress={list.loadMore}
              style={styles.more}
            />
          )
        }
      >
        {(item) => <NotificationItem item={item} onOpen={open} />}
      </RowList>
    </Screen>
  );
}

/** Days are the space's, as the times beside the notifications are. */
function useDayLabel(): (day: string) => string {
  const t = useTranslations("erp.accueil.activity");
  const format = useFormatter();
  const today = useToday();
  const yesterday = addDays(today, -1);
  return (day) => {
    if (day === today) return t("today");
    if (day === yesterday) return t("yesterday");
    return format.dateTime(noonOf(day), { weekday: "long", day: "numeric", month: "long" });
  };
}

export function DayLabel({ label }: { label: string }) {
  return (
    <T variant="overline" color={colors.mutedForeground} role="heading" aria-level={2}>
      {label}
    </T>
  );
}

const styles = StyleSheet.create({ more: { marginTop: spacing.sm, alignSelf: "center" } });
