import ArrowRight from "lucide-react-native/icons/arrow-right";
import Fingerprint from "lucide-react-native/icons/fingerprint-pattern";
import { useTranslations } from "use-intl";
import type { SpaceUserPrincipal } from "@/contract/mobile";
import { useLockSettings } from "@/shell/lock/useLock";
import { Button } from "@/ui/Button";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { EmployeeAppsArt, EmployeeSpaceArt, LockArt, QueueArt, ScanArt } from "./art/employee";
import { firstWord } from "./firstWord";
import { OnboardingPager } from "./OnboardingPager";
import type { ProfileProps } from "./OnboardingScreen";

/** For an employee: their space, and working without a network. */
export function EmployeePresentation({ principal, leave, initialPage }: ProfileProps<SpaceUserPrincipal>) {
  const t = useTranslations("app.onboarding.employee");
  const { name, space } = principal;
  const arts = {
    space: <EmployeeSpaceArt name={name} space={space} />,
    apps: <EmployeeAppsArt subdomain={space.subdomain} />,
    offline: <QueueArt />,
    scan: <ScanArt />,
    lock: <LockPageArt />,
  };
  const pages = (Object.keys(arts) as (keyof typeof arts)[]).map((key) => ({
    key,
    eyebrow: t(`${key}.eyebrow`, { name: firstWord(name) }),
    title: t(`${key}.title`),
    body: t(`${key}.body`, { company: space.companyName }),
    art: arts[key],
    ...(key === "lock" && { extra: <LockToggle key="lock" /> }),
  }));
  return (
    <OnboardingPager
      pages={pages}
      initialPage={initialPage}
      onSkip={() => leave()}
      primary={{ label: t("lock.start"), icon: ArrowRight, onPress: () => leave({ to: "/accueil" }) }}
    />
  );
}

function LockPageArt() {
  const t = useTranslations("app.onboarding.employee.lock");
  const { enabled } = useLockSettings();
  return <LockArt enabled={enabled} label={t(enabled ? "enabled" : "disabled")} />;
}

function LockToggle() {
  const t = useTranslations("app.onboarding.employee.lock");
  const { enabled, available, setEnabled } = useLockSettings();
  if (enabled) return null;
  if (!available) {
    return (
      <T variant="small" color={colors.mutedForeground}>
        {t("unavailable")}
      </T>
    );
  }
  const enable = async () => {
    const isOn = await setEnabled(true).catch(() => false);
    if (!isOn) toast.show({ message: t("failed"), tone: "danger" });
  };
  return <Button label={t("enable")} icon={Fingerprint} variant="neutral" size="md" onPress={enable} />;
}
