import Bell from "lucide-react-native/icons/bell";
import Building2 from "lucide-react-native/icons/building-2";
import Inbox from "lucide-react-native/icons/inbox";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import ListChecks from "lucide-react-native/icons/list-checks";
import MessageCircle from "lucide-react-native/icons/message-circle";
import { memo } from "react";
import { useTranslations } from "use-intl";
import type { InboxNotification, PushKind } from "@/contract/push";
import { timeOf } from "@/core/dates";
import { isAppRoute } from "@/shell/push/isAppRoute";
import type { Icon } from "@/ui/icon";
import { ListRow } from "@/ui/ListRow";

const ICONS: Record<PushKind, Icon> = {
  space_ready: Building2,
  space_failed: Building2,
  apps_installed: LayoutGrid,
  apps_install_failed: LayoutGrid,
  app_request_handled: Inbox,
  incident_reply: LifeBuoy,
  incident_status: LifeBuoy,
  team_incident_new: LifeBuoy,
  team_incident_reply: LifeBuoy,
  team_request_new: Inbox,
  team_apps_requested: Inbox,
  chat_message: MessageCircle,
  activity_assigned: ListChecks,
};

type NotificationItemProps = { item: InboxNotification; onOpen: (item: InboxNotification) => void };

export const NotificationItem = memo(function NotificationItem({ item, onOpen }: NotificationItemProps) {
  const t = useTranslations("app.ui.notifications");
  const { kind, title, body, createdAt, read, data } = item;
  return (
    <ListRow
      icon={ICONS[kind as PushKind] ?? Bell}
      iconTone={kind === "space_failed" || kind === "apps_install_failed" ? "attention" : "brand"}
      title={title}
      titleLines={2}
      subtitle={body}
      value={timeOf(createdAt)}
      pill={read ? undefined : t("unread")}
      pillTone="info"
      chevron={isAppRoute(data.route)}
      onPress={() => onOpen(item)}
    />
  );
});
