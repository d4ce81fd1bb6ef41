import { MvCardAppNote, MvCardAvis, MvCardCompte, MvCardField } from "@/plateforme/card/cardFields";
import type { useJetonCarte } from "@/plateforme/card/useJetonCarte";
import type { MvCardInput } from "@/plateforme/card/useMvCardInput";
import { useCatalog } from "@/plateforme/reads";
import { openWebsite } from "@/plateforme/website";

type CardEntryProps = {
  mode: "numero" | "compte";
  input: MvCardInput;
  check: ReturnType<typeof useJetonCarte>;
  disabled: boolean; // nothing can be sent now
  onChange: () => void;
  onNumber: () => void; // the person would rather type one
  onSend: (options?: { forcerConnexion: boolean }) => void;
};

/** The card that pays for a new space: the account's own, or a number. */
export function CardEntry({ mode, input, check, disabled, onChange, onNumber, onSend }: CardEntryProps) {
  const { catalog } = useCatalog();
  return (
    <>
      {mode === "compte" ? (
        <MvCardCompte
          erreur={input.error}
          minutes={input.retryMinutes}
          lienCarte={catalog.mirovia?.lienCarte}
          onSaisirNumero={() => {
            onNumber();
            input.setServerError(null);
            onChange();
          }}
        />
      ) : (
        <MvCardField
          input={input}
          onEdit={() => {
            onChange();
            check.setAvis(null);
          }}
          onSubmitEditing={() => !disabled && onSend()}
        />
      )}
      {check.actif && <MvCardAppNote />}
      <MvCardAvis
        avis={check.avis}
        site={input.error === "mv_verification_site_seulement"}
        disabled={disabled}
        onRetry={() => onSend()}
        onChangeAccount={() => onSend({ forcerConnexion: true })}
        onSite={() => openWebsite("/demarrer")}
      />
    </>
  );
}
