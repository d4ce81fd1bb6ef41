import LayoutDashboard from "lucide-react-native/icons/layout-dashboard";
import { useTranslations } from "use-intl";
import { useAppMode } from "@/core/auth";
import { BoardArt, IncidentArt, ModesArt, RequestsArt } from "./art/team";
import { OnboardingPager } from "./OnboardingPager";
import type { ProfileProps } from "./OnboardingScreen";

/** For a member of the platform's team: the console, and the two ways to work. */
export function TeamPresentation({ leave, initialPage }: Omit<ProfileProps, "principal">) {
  const t = useTranslations("app.onboarding.team");
  const { canSwitch, setMode } = useAppMode();
  const arts = {
    board: <BoardArt />,
    incidents: <IncidentArt />,
    requests: <RequestsArt />,
    modes: <ModesArt canSwitch={canSwitch} />,
  };
  const pages = (Object.keys(arts) as (keyof typeof arts)[]).map((key) => ({
    key,
    eyebrow: t(`${key}.eyebrow`),
    title: t(`${key}.title`),
    body: key === "modes" && canSwitch ? t("modes.bodySwitch") : t(`${key}.body`),
    art: arts[key],
  }));
  const open = () => {
    setMode("team");
    leave({ to: "/admin/tableau" });
  };
  return (
    <OnboardingPager
      pages={pages}
      initialPage={initialPage}
      onSkip={() => leave()}
      primary={{ label: t("modes.open"), icon: LayoutDashboard, onPress: open }}
    />
  );
}
