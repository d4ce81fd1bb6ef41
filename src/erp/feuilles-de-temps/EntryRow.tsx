import Clock from "lucide-react-native/icons/clock";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import { useTeamFormat } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import type { WaitingEntry } from "./waitingEntries";

export function EntryRow({ entry, onPress }: { entry: WaitingEntry; onPress?(): void }) {
  const t = useTranslations("erp.feuilles-de-temps.week");
  const shared = useTranslations("erp.employes.shared");
  const unread = useTranslations("app.form.unread");
  const { hours } = useTeamFormat();
  const { project, task, description, locked, waits, isLeaving } = entry;
  const waiting = { create: shared("pending"), update: t("pendingUpdate"), delete: t("pendingDelete") };
  return (
    <ListRow
      icon={locked ? Lock : waits ? CloudUpload : Clock}
      iconTone={locked || waits ? "neutral" : "brand"}
      title={project.name}
      titleLines={2}
      subtitle={[task?.name, description].filter(Boolean).join("\n")}
      subtitleLines={3}
      value={hours(entry.hours)}
      pill={locked ? t("locked") : isLeaving ? unread("leaving") : waits && waiting[waits]}
      onPress={onPress}
    />
  );
}
