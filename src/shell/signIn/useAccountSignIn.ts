import { useRef, useState } from "react";
import { useTranslations } from "use-intl";
import { effacerMessageConnexion, retenirIssueConnexion, signalerEchecConnexion, useAuth } from "@/core/auth";
import { toast } from "@/ui/toast";

export type AccountAction = "login" | "register";

/** Sends an account holder to the provider's page and says how that ended. Once signed in, the group's layout leaves. */
export function useAccountSignIn() {
  const t = useTranslations("app.ui.welcome");
  const { signInAccount } = useAuth();
  const [running, setRunning] = useState<AccountAction | null>(null);
  const isBusy = useRef(false); // known at once: a second tap may come before the button is drawn as busy
  const start = async (action: AccountAction) => {
    if (isBusy.current) return;
    isBusy.current = true;
    setRunning(action);
    effacerMessageConnexion();
    try {
      const outcome = await signInAccount({ register: action === "register" });
      if (retenirIssueConnexion(outcome) === "cancelled") toast.show({ message: t("cancelled") });
    } catch {
      signalerEchecConnexion();
    }
    isBusy.current = false;
    setRunning(null);
  };
  return { running, start };
}
