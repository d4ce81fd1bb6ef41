import { useSegments } from "expo-router";
import Bell from "lucide-react-native/icons/bell";
import { useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework/open";
import { TAB_HREFS, tabOfRoute } from "@/shell/navigation/tabs";
import { IconButton } from "@/ui/IconButton";
import { useActivityBadge } from "./badges";

/** Unread notifications. The inbox opens in the tab that one is in. */
export function ActivityBell({ onPress }: { onPress?: () => void }) {
  const t = useTranslations("app.ui.shell");
  const { notifications } = useActivityBadge();
  const tab = (useSegments() as string[]).map(tabOfRoute).find(Boolean) ?? "applis";
  const openInbox = () => openScreen(`${TAB_HREFS[tab]}/notifications`);
  return <IconButton icon={Bell} label={t("notifications")} badge={notifications} onPress={onPress ?? openInbox} />;
}
