import Hourglass from "lucide-react-native/icons/hourglass";
import { useTranslations } from "use-intl";
import { EmptyState } from "@/ui/EmptyState";
import { ActivityBell } from "./bar/ActivityBell";
import { SpaceTab } from "./SpaceTab";

/** The first screen of a tab whose own is yet to come. */
export function NotBuiltTab() {
  const t = useTranslations("app.ui.notFound");
  return (
    <SpaceTab right={<ActivityBell />}>
      <EmptyState icon={Hourglass} title={t("title")} />
    </SpaceTab>
  );
}
