import { useEffect, useState } from "react";
import { useTranslations } from "use-intl";
import { useAuth } from "@/core/auth";
import { useLockedCount } from "@/offline/outbox/useOutbox";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { countUnsoldCarts } from "./account/unsoldCarts";

/** Beside a way to sign out that asks no more: the sales and payments that stay on the phone, and the carts that don't. */
export function SignOutNote({ color = colors.mutedForeground }: { color?: string }) {
  const t = useTranslations("app.ui.account");
  const { principalKey } = useAuth();
  const kept = useLockedCount();
  const [unsold, setUnsold] = useState(0);
  useEffect(() => {
    if (principalKey) void countUnsoldCarts(principalKey).then(setUnsold);
  }, [principalKey]);
  const notes = [
    kept > 0 && t("signOutLockedKept", { count: kept }),
    unsold > 0 && t("signOutUnsold", { count: unsold }),
  ].filter(Boolean);
  if (!notes.length) return null;
  return (
    <T variant="small" color={color} style={{ textAlign: "center" }}>
      {notes.join(" ")}
    </T>
  );
}
