import { useEffect, useState } from "react";
import { useTranslations } from "use-intl";
import { useAuth } from "@/core/auth";
import { useConnectivity } from "@/offline/connectivity";
import { useLockedCount } from "@/offline/outbox/useOutbox";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { countUnsoldCarts } from "./account/unsoldCarts";

/**
 * Beside a way to sign out that asks no more: the sales and payments that stay on the phone, the carts that don't, and that
 * nobody gets in without a network.
 */
export function SignOutNote({ color = colors.mutedForeground }: { color?: string }) {
  const t = useTranslations("app.ui.account");
  const { principalKey } = useAuth();
  const { online } = useConnectivity();
  const kept = useLockedCount();
  const [unsold, setUnsold] = useState(0);
  useEffect(() => {
    if (principalKey) void countUnsoldCarts(principalKey).then(setUnsold);
  }, [principalKey]);
  const notes = [
    kept > 0 && t("signOutLockedKept", { count: kept }),
    unsold > 0 && t("signOutUnsold", { count: unsold }),
    !online && t("signOutOffline"),
  ].filter(Boolean);
  if (!notes.length) return null;
  return (
    <T variant="small" color={color} style={{ textAlign: "center" }}>
      {notes.join(" ")}
    </T>
  );
}
