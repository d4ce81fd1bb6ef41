import type { ReactNode } from "react";
import { useTranslations } from "use-intl";
import { ActivityBell } from "@/shell/bar/ActivityBell";
import { SpaceTab } from "@/shell/SpaceTab";
import { AccountSettings } from "./AccountSettings";

/** The first screen of the Account tab; `children` are the platform account's sections. */
export function AccountTab({ children }: { children?: ReactNode }) {
  const t = useTranslations("app.ui.account");
  return (
    <SpaceTab title={t("title")} right={<ActivityBell />}>
      <AccountSettings mode="space">{children}</AccountSettings>
    </SpaceTab>
  );
}
