import { useTranslations } from "use-intl";
import { effacerMessageConnexion, useMessageConnexion } from "@/core/auth";
import { AlertNote } from "@/ui/AlertNote";

/** Why the last account sign-in didn't end signed in, until it is dismissed or tried again. */
export function SignInAlert() {
  const t = useTranslations("app.ui.welcome");
  const message = useMessageConnexion();
  if (!message) return null;
  return (
    <AlertNote
      title={t("messageTitle")}
      message={t(message)}
      onClose={effacerMessageConnexion}
      closeLabel={t("closeMessage")}
    />
  );
}
