import type { ReactNode } from "react";
import { useTranslations } from "use-intl";
import { TeamTab } from "@/shell/TeamTab";
import { AccountSettings } from "./AccountSettings";

/** The Account tab of the platform team's console; `children` are the console's own sections. */
export function TeamAccountTab({ children }: { children?: ReactNode }) {
  const t = useTranslations("app.ui.account");
  return (
    <TeamTab title={t("title")}>
      <AccountSettings mode="team">{children}</AccountSettings>
    </TeamTab>
  );
}
