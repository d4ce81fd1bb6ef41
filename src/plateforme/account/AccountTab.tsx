import { useTranslations } from "use-intl";
import { OnboardingReplayRow } from "@/plateforme/presentation/OnboardingReplayRow";
import { AccountSettings } from "@/shell/account/AccountSettings";
import { ActivityBell } from "@/shell/bar/ActivityBell";
import { SpaceTab } from "@/shell/SpaceTab";
import { PlatformAccountSection } from "./PlatformAccountSection";

/** The first screen of the Account tab. */
export function AccountTab() {
  const t = useTranslations("app.ui.account");
  return (
    <SpaceTab title={t("title")} right={<ActivityBell />}>
      <AccountSettings mode="space">
        <PlatformAccountSection />
        <OnboardingReplayRow />
      </AccountSettings>
    </SpaceTab>
  );
}
