import CalendarClock from "lucide-react-native/icons/calendar-clock";
import { useTranslations } from "use-intl";
import { useCurrentSpace } from "@/core/auth";
import { ActivityBell } from "@/shell/bar/ActivityBell";
import { NoSpaceState } from "@/shell/home/HomeScreen";
import { SpaceTab } from "@/shell/SpaceTab";
import { EmptyState } from "@/ui/EmptyState";
import { Activities } from "./Activities";
import { Sends } from "./Sends";

/** The Activities tab: what is planned in the space, and what this phone still has to send. */
export function ActivityScreen() {
  const t = useTranslations("app.coque.activities");
  const activity = useTranslations("erp.accueil.activity");
  const status = useTranslations("app.ui.shell.status");
  const { space } = useCurrentSpace();
  if (space?.status === "active") return <Activities key={space.subdomain} space={space.subdomain} />;
  return (
    <SpaceTab title={t("title")} right={<ActivityBell />}>
      <Sends />
      {space ? (
        <EmptyState icon={CalendarClock} title={status(space.status)} body={activity("notOpen")} />
      ) : (
        <NoSpaceState />
      )}
    </SpaceTab>
  );
}
