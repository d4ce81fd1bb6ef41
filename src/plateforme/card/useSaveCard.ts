import { useState } from "react";
import { useTranslations } from "use-intl";
import type { Space } from "@/contract/spaces";
import { api } from "@/core/api";
import { refreshPrincipal } from "@/core/auth/auth";
import { refreshed } from "@/offline/reads";
import { useAsker } from "@/offline/useAsker";
import { errorCodeOf, retryMinutesOf } from "@/plateforme/errors";
import { PLATFORM_KEYS } from "@/plateforme/reads";
import { toast } from "@/ui/toast";
import type { useJetonCarte } from "./useJetonCarte";
import type { MvCardInput } from "./useMvCardInput";

type SaveOptions = {
  space: Space;
  mode: "numero" | "compte";
  input: MvCardInput;
  check: ReturnType<typeof useJetonCarte>;
  askNumber: () => void;
  onSaved: () => void;
};

async function register(space: Space, mvCard: string | null, headers?: Record<string, string>): Promise<void> {
  await api(`/spaces/${space.id}/carte-mv`, { method: "PUT", body: mvCard ? { mvCard } : {}, headers });
  await refreshed(PLATFORM_KEYS.spaces);
  await refreshPrincipal().catch(() => null); // the space bar asks for the card too
}

/** Sends the card, or asks Mirovia to confirm the account's. */
export function useSaveCard({ space, mode, input, check, askNumber, onSaved }: SaveOptions) {
  const t = useTranslations("account.mvCard");
  const [isSaving, setSaving] = useState(false);
  const asker = useAsker();
  const refuse = (failure: unknown) => {
    const code = errorCodeOf(failure);
    if (mode === "compte" && code === "mv_card_invalid") {
      askNumber();
      input.setServerError("mv_card_required");
    } else input.setServerError(code, retryMinutesOf(failure));
  };
  const save = async (forcerConnexion = false) => {
    const number = mode === "numero" ? input.submit() : null;
    if (isSaving || (mode === "numero" && !number)) return;
    setSaving(true);
    const asked = asker();
    const message = t(space.mvCardAction ? "confirmed" : "saved");
    const prepared = await check.preparer({ carteSaisie: true, forcerConnexion }).catch(refuse);
    if (prepared?.envoyer) {
      await register(space, number, prepared.headers).then(() => {
        onSaved();
        if (!asked.isOver()) toast.show({ message, tone: "success" });
      }, refuse);
    }
    setSaving(false);
  };
  return { save, isSaving };
}
