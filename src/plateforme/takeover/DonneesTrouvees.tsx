import ExternalLink from "lucide-react-native/icons/external-link";
import { useEffect, useEffectEvent, useState } from "react";
import { useTranslations } from "use-intl";
import type { CompanyTakeover, TakeoverSummary } from "@/contract/takeoverRules";
import { useAuth } from "@/core/auth";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { type JetonLecture, ouvrirConsentement } from "@/plateforme/card/JetonLecture";
import { Button } from "@/ui/Button";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { Remarque, TakeoverCard, Working } from "./parts";
import { RepriseFaite } from "./RepriseFaite";
import { type Notice, type ReadStep, readCompany } from "./readCompany";
import { Trouvees } from "./Trouvees";

export type InAppTakeover = {
  jeton: JetonLecture;
  retour: "accorde" | "refuse" | "invalide" | null; // of the consent page, while the app was closed
  onRetourVu: () => void;
  onApply: (taken: CompanyTakeover) => void;
};
type DonneesTrouveesProps = InAppTakeover & {
  onSkip: () => void;
  resultat: TakeoverSummary | null;
  onRemove: () => void;
};
type Step = ReadStep | { k: "loading" | "repris" | "ferme" };

/** Reads company data at Mirovia in the app itself, and lets the person choose what to take. */
export function DonneesTrouvees(props: DonneesTrouveesProps) {
  const { jeton, retour, onRetourVu, onApply, onSkip, resultat, onRemove } = props;
  const t = useTranslations("start.company.mv");
  const own = useTranslations("erp.plateforme.start.mvNatif");
  const { principal } = useAuth();
  const { locale } = useLocaleSetting();
  const [step, setStep] = useState<Step>({ k: "idle" });
  const [notice, setNotice] = useState<Notice | undefined>(retour && retour !== "accorde" ? retour : undefined);

  const read = async (forcerConnexion = false) => {
    setStep({ k: "loading" });
    setNotice(undefined);
    const loginHint = principal?.kind === "account" ? principal.email : null;
    const next = await readCompany(jeton, { locale, loginHint }, forcerConnexion);
    setStep(next);
    setNotice(next.k === "idle" ? next.notice : undefined);
  };
  const allow = async (page: string) => {
    const result = await ouvrirConsentement(page);
    if (result === "accorde") return read();
    if (result === "annule") return setNotice("consentCancelled");
    setStep({ k: "idle" });
    setNotice(result === "refuse" ? "refuse" : "invalide");
  };
  const takeIn = useEffectEvent(() => {
    onRetourVu();
    if (retour === "accorde") void read();
  });
  useEffect(() => {
    if (retour) takeIn();
  }, [retour]);

  const told = notice && (notice === "refuse" || notice === "invalide" ? t(`return.${notice}`) : own(notice));
  const skip = () => {
    setStep({ k: "ferme" });
    setNotice(undefined);
    onSkip();
  };
  const isAtRest = step.k === "idle" || step.k === "repris" || step.k === "ferme";
  if (resultat && isAtRest) {
    const remove = () => {
      setStep({ k: "idle" });
      setNotice(undefined);
      onRemove();
    };
    return (
      <RepriseFaite
        resultat={resultat}
        onAgain={() => void read()}
        onRemove={remove}
        notice={step.k === "idle" ? told : undefined}
      />
    );
  }
  if (step.k === "ferme") {
    return (
      <TakeoverCard lead={t("skipped")}>
        <Button label={t("reopen")} variant="ghost" size="md" onPress={() => setStep({ k: "idle" })} />
      </TakeoverCard>
    );
  }
  const without = <Button label={t("skip")} variant="neutral" size="md" onPress={skip} />;
  return (
    <TakeoverCard lead={t("lead")}>
      {told && step.k !== "loading" && <Remarque>{told}</Remarque>}
      {isAtRest && (
        <>
          <T variant="caption" color={colors.mutedForeground}>
            {own("browser")}
          </T>
          <Button label={t("start")} variant="outline" size="md" onPress={() => void read()} />
          {without}
        </>
      )}
      {step.k === "loading" && <Working label={t("loading")} />}
      {step.k === "a_autoriser" && (
        <>
          <ToAllow step={step} onAllow={allow} />
          {without}
        </>
      )}
      {step.k === "indisponible" && (
        <>
          <Unavailable step={step} onRead={read} />
          {without}
        </>
      )}
      {step.k === "trouvees" && (
        <Trouvees
          data={step.data}
          onAutoriser={(page) => void allow(page)}
          onCancel={() => setStep({ k: "idle" })}
          onApply={(taken) => {
            onApply(taken);
            setStep({ k: "repris" });
          }}
        />
      )}
    </TakeoverCard>
  );
}

type Of<K extends ReadStep["k"]> = Extract<ReadStep, { k: K }>;
type Texts = ReturnType<typeof useTranslations<"start.company.mv">>;
type Key = Parameters<Texts["has"]>[0];

function ToAllow({ step, onAllow }: { step: Of<"a_autoriser">; onAllow: (page: string) => Promise<void> }) {
  const t = useTranslations("start.company.mv");
  const { raison, lienAutorisation } = step;
  const key = `authorize.${raison}` as Key;
  return (
    <>
      <T variant="small">{t(t.has(key) ? key : "authorize.inconnue")}</T>
      {lienAutorisation ? (
        <Button
          label={t("authorize.link")}
          icon={ExternalLink}
          size="md"
          onPress={() => void onAllow(lienAutorisation)}
        />
      ) : (
        <T variant="small">{t("authorize.noLink")}</T>
      )}
    </>
  );
}

type UnavailableProps = { step: Of<"indisponible">; onRead: (forcerConnexion?: boolean) => Promise<void> };

function Unavailable({ step: { motif, reessayerDans }, onRead }: UnavailableProps) {
  const t = useTranslations("start.company.mv");
  const own = useTranslations("erp.plateforme.start.mvNatif");
  const isOther = motif === "compte_different";
  const textOf = () => {
    if (isOther) return own("otherAccount");
    if (motif === "jeton_lecture_refuse") return own("tokenRefused");
    const key = `unavailable.${motif}` as Key;
    const minutes = Math.ceil(reessayerDans / 60);
    return t(t.has(key) ? key : "unavailable.reponse_inattendue", { minutes } as never);
  };
  return (
    <>
      <Remarque>{textOf()}</Remarque>
      <Button
        label={isOther ? own("otherAccountRetry") : t("retry")}
        variant="outline"
        size="md"
        onPress={() => void onRead(isOther)}
      />
    </>
  );
}
