import ExternalLink from "lucide-react-native/icons/external-link";
import { useEffect, useEffectEvent, useState } from "react";
import { useTranslations } from "use-intl";
import { ERROR_CODES } from "@/contract/errors";
import type { TakeoverConfirmation, WebTakeoverReturn } from "@/contract/takeover";
import type { TakeoverSummary } from "@/contract/takeoverRules";
import { ApiError, isTransientError } from "@/core/apiError";
import { Button } from "@/ui/Button";
import { errorCode } from "@/ui/errorCode";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { Remarque, TakeoverCard, Working } from "./parts";
import { RepriseFaite } from "./RepriseFaite";
import { ecouterRetours, ouvrirReprise, type PageOutcome, recupererConfirmation } from "./website";

export type WebsiteTakeover = {
  retour: WebTakeoverReturn | null; // that came while the app was closed
  onRetourVu: () => void;
  onConfirmee: (confirmation: TakeoverConfirmation) => void;
};
type RepriseMvCarteProps = WebsiteTakeover & {
  onSkip: () => void;
  resultat: TakeoverSummary | null;
  onRemove: () => void;
};

type Notice = "cancelled" | "unreadable" | "refuse" | "invalide" | "indisponible" | "restart" | "network";
type Step =
  | { k: "idle"; notice?: Notice; code?: string } // code: the network failed, what it stands for is still there
  | { k: "attente" | "repris" | "ferme" | "compte_different" };
const WITHOUT_CODE = { refuse: "refuse", retour_invalide: "invalide", indisponible: "indisponible" } as const;

/** Fetches what was confirmed on the website; what stands in its way becomes a step of the card. */
const stepAfterCode = (code: string, onConfirmee: WebsiteTakeover["onConfirmee"]): Promise<Step> =>
  recupererConfirmation(code)
    .then((confirmation): Step => {
      onConfirmee(confirmation);
      return { k: "repris" };
    })
    .catch((failure): Step => {
      const why = errorCode(failure);
      if (why === ERROR_CODES.otherAccount) return { k: "compte_different" };
      if (why === ERROR_CODES.confirmationMissing) return { k: "idle", notice: "restart" };
      const mayPass = failure instanceof ApiError && isTransientError(failure);
      return { k: "idle", notice: "network", code: mayPass ? code : undefined };
    });

/** Takes company data over through the website's own page. */
export function RepriseMvCarte(props: RepriseMvCarteProps) {
  const { retour, onRetourVu, onConfirmee, onSkip, resultat, onRemove } = props;
  const t = useTranslations("start.company.mv");
  const own = useTranslations("erp.plateforme.start.mv");
  const [step, setStep] = useState<Step>({ k: "idle" });
  const handle = async (outcome: PageOutcome) => {
    if (outcome === "annule") return setStep({ k: "idle", notice: "cancelled" });
    if (outcome === "illisible") return setStep({ k: "idle", notice: "unreadable" });
    if ("code" in outcome) {
      setStep({ k: "attente" });
      return setStep(await stepAfterCode(outcome.code, onConfirmee));
    }
    if (outcome.resultat !== "sans") return setStep({ k: "idle", notice: WITHOUT_CODE[outcome.resultat] });
    setStep({ k: "ferme" });
    onSkip();
  };
  const code = step.k === "idle" ? step.code : undefined;
  const open = async (changerCompte = false) => {
    setStep({ k: "attente" });
    await handle(code ? { code } : await ouvrirReprise({ changerCompte }));
  };
  const hear = useEffectEvent((answer: WebTakeoverReturn) => void handle(answer));
  const takeIn = useEffectEvent(onRetourVu);
  useEffect(() => ecouterRetours((answer) => hear(answer)), []);
  useEffect(() => {
    if (!retour) return;
    takeIn();
    hear(retour);
  }, [retour]);

  const noticeText = (notice: Notice) => {
    if (notice === "refuse" || notice === "invalide") return t(`return.${notice}`);
    return own(notice === "indisponible" ? "failed" : notice);
  };
  const notice = step.k === "idle" && step.notice ? noticeText(step.notice) : undefined;
  const isAtRest = step.k === "idle" || step.k === "repris" || step.k === "ferme";
  if (resultat && isAtRest) {
    const remove = () => {
      setStep({ k: "idle" });
      onRemove();
    };
    return <RepriseFaite resultat={resultat} onAgain={() => void open()} onRemove={remove} notice={notice} />;
  }
  if (step.k === "ferme" || step.k === "repris") {
    return (
      <TakeoverCard lead={step.k === "ferme" ? t("skipped") : undefined}>
        <Button label={t("reopen")} variant="ghost" size="md" onPress={() => void open()} />
      </TakeoverCard>
    );
  }
  const isOther = step.k === "compte_different";
  return (
    <TakeoverCard lead={own("lead")}>
      {notice && <Remarque>{notice}</Remarque>}
      {isOther && <Remarque>{own("otherAccount")}</Remarque>}
      {step.k === "attente" ? (
        <Working label={own("loading")} />
      ) : (
        <>
          <Button
            label={isOther ? own("otherAccountRetry") : t(code ? "retry" : "start")}
            icon={code ? undefined : ExternalLink}
            variant="outline"
            size="md"
            onPress={() => void open(isOther)}
          />
          {!code && (
            <T variant="caption" color={colors.mutedForeground}>
              {own("browser")}
            </T>
          )}
          <Button
            label={t("skip")}
            variant="neutral"
            size="md"
            onPress={() => {
              setStep({ k: "ferme" });
              onSkip();
            }}
          />
        </>
      )}
    </TakeoverCard>
  );
}
