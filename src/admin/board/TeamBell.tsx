import Bell from "lucide-react-native/icons/bell";
import { useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework/open";
import { IconButton } from "@/ui/IconButton";
import { useAdminNotifications } from "../reads";

export function TeamBell() {
  const t = useTranslations("admin.notifications");
  const unread = useAdminNotifications().data?.unread ?? 0;
  return (
    <IconButton icon={Bell} label={t("title")} badge={unread} onPress={() => openScreen("/admin/notifications")} />
  );
}
