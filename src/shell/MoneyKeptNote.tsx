import { useTranslations } from "use-intl";
import { useLockedCount } from "@/offline/outbox/useOutbox";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";

/** Beside a way to sign out: sales and payments that wait stay on the phone. */
export function MoneyKeptNote({ color = colors.mutedForeground }: { color?: string }) {
  const t = useTranslations("app.ui.account");
  const count = useLockedCount();
  if (!count) return null;
  return (
    <T variant="small" color={color} style={{ textAlign: "center" }}>
      {t("signOutLockedKept", { count })}
    </T>
  );
}
