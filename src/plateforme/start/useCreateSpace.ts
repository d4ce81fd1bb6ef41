import { router, useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { useTranslations } from "use-intl";
import type { Space } from "@/contract/spaces";
import { oublierReprise } from "@/contract/takeoverRules";
import { api } from "@/core/api";
import { isTransientError, isWriteUnknown } from "@/core/apiError";
import { useCurrentSpace } from "@/core/auth";
import { refreshPrincipal } from "@/core/auth/auth";
import { onlineWrite } from "@/offline/outbox/phoneOutbox";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import type { WriteResult } from "@/offline/outbox/writes";
import { refreshed } from "@/offline/reads";
import { type Asked, useAsker } from "@/offline/useAsker";
import type { JetonLecture } from "@/plateforme/card/JetonLecture";
import type { Prepared, useJetonCarte } from "@/plateforme/card/useJetonCarte";
import type { MvCardInput } from "@/plateforme/card/useMvCardInput";
import { errorCodeOf, errorFieldOf, retryMinutesOf, tellIfAway, useErrorMessage } from "@/plateforme/errors";
import { PLATFORM_KEYS } from "@/plateforme/reads";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { toast } from "@/ui/toast";
import {
  type Creation,
  creerAvecReprise,
  type EnvoiEnSuspens,
  madeByLost,
  type RepriseBody,
  requestOf,
  type Voie,
  voieInitiale,
} from "./creation";
import { START_STEPS, type StartStep, type StepErrors } from "./form";
import type { useStartDraft } from "./useStartDraft";

type Wizard = Pick<ReturnType<typeof useStartDraft>, "draft" | "setDraft" | "clear" | "validate" | "validSubdomain">;
type CreateOptions = {
  wizard: Wizard;
  card: { mode: "numero" | "compte"; input: MvCardInput; askNumber(): void; show(): void };
  check: ReturnType<typeof useJetonCarte>;
  holder: JetonLecture;
  isReadInApp: boolean; // company data are read with the screen's own token
  setErrors(errors: StepErrors): void;
  setMessage(message: string | undefined): void;
};

type Attempt = { subdomain: string; number: string | null; voie: Voie; now: number; forcerConnexion: boolean };

const STEP_OF: Record<string, StartStep> = {
  solution: "apps",
  apps: "apps",
  name: "company",
  sector: "company",
  size: "company",
  city: "company",
  subdomain: "address",
};
const indexOf = (step: StartStep) => START_STEPS.indexOf(step);

const listerEspaces = () => api<Space[]>("/spaces");
const mayBeMade = (failure: unknown) => isTransientError(failure) || isWriteUnknown(failure);

/** The last step of the form: asks the platform for the space, once, and tells what became of it. */
export function useCreateSpace({ wizard, card, check, holder, isReadInApp, setErrors, setMessage }: CreateOptions) {
  const t = useTranslations("erp.plateforme.start");
  const errorMessage = useErrorMessage();
  const keys = useIntentKeys();
  const { spaces } = useCurrentSpace();
  const asker = useAsker();
  const openMade = useOpenMade();
  const [isCreating, setCreating] = useState(false);
  const [pending, setPending] = useState<EnvoiEnSuspens>(null);
  const { draft, setDraft, clear, validate, validSubdomain } = wizard;
  const { lost = [] } = draft; // with the draft they outlive the screen
  const setLost = (addresses: string[]) => setDraft((now) => ({ ...now, lost: addresses }));
  const goTo = (step: StartStep) => setDraft((now) => ({ ...now, step: indexOf(step) }));

  const dropTakeover = (message: string) => {
    setDraft((now) => ({ ...oublierReprise(now), repriseMv: null, legalLe: null, step: indexOf("company") }));
    setMessage(message);
  };
  const refuseCard = (code: string, minutes: number) => {
    const isNumberNeeded = card.mode === "compte" && code === "mv_card_invalid";
    if (isNumberNeeded) card.askNumber();
    card.input.setServerError(isNumberNeeded ? "mv_card_required" : code, minutes);
    goTo("summary");
    card.show();
  };
  const refuse = (failure: unknown, hasFallenBack: boolean) => {
    const code = errorCodeOf(failure);
    const field = code === "subdomain_taken" ? "subdomain" : errorFieldOf(failure);
    const step = field && STEP_OF[field];
    if (code === "autorisation_retiree") return dropTakeover(errorMessage(code));
    if (field === "mvCard") return refuseCard(code, retryMinutesOf(failure));
    if (field && step) {
      setErrors({ [field]: code });
      return goTo(step);
    }
    const message = errorMessage(failure);
    setMessage(hasFallenBack ? `${message} ${t("mv.kept")}` : message);
  };
  const succeed = async (subdomain: string, asked: Asked) => {
    setPending(null);
    holder.oublier();
    clear();
    await refreshed(PLATFORM_KEYS.spaces);
    if (asked.isOver()) return;
    void refreshPrincipal().catch(() => null);
    toast.show({ message: t("created", { address: addressOf(subdomain) }), tone: "success" });
    openMade(subdomain);
  };
  const finish = async (result: Creation<WriteResult>, subdomain: string, asked: Asked) => {
    if (result.statut === "retirer") return dropTakeover(t("mv.tooOld"));
    if (result.statut === "existant") return succeed(result.espace.subdomain, asked);
    if (result.statut === "cree") {
      const { data } = result;
      return succeed(data.status === "sent" ? (data.data as Space).subdomain : subdomain, asked);
    }
    setPending(result.envoiEnSuspens);
    // The platform let the confirmation go: from now on the data themselves travel.
    if (result.repli)
      setDraft((now) => ({ ...now, repriseMv: null, legalLe: now.legalLe ?? now.repriseMv?.confirmedAt ?? null }));
    refuse(result.erreur, result.repli);
  };

  const send = async ({ subdomain, number, voie, now, forcerConnexion }: Attempt) => {
    const asked = asker();
    const given = requestOf(draft, subdomain, number);
    const tellAway = (failure: unknown) =>
      tellIfAway(asked, t("failed", { address: addressOf(subdomain), reason: errorMessage(failure) }));
    const made = await madeByLost(lost, listerEspaces).catch((unread: unknown) => {
      setMessage(errorMessage(unread));
      tellAway(unread);
      return null;
    });
    if (made === null) return;
    if (made) return succeed(made, asked);

    const lectureNativeAvecLegal = isReadInApp && voie.voie === "legal" && !!voie.legal.espace;
    const prepared = await check
      .preparer({ carteSaisie: true, lectureNativeAvecLegal, forcerConnexion })
      .catch((): Prepared => ({ envoyer: true }));
    if (!prepared.envoyer) return;
    const envoyer = (reprise: RepriseBody) => {
      const body = { ...given, ...reprise };
      return onlineWrite({ method: "POST", path: "/spaces", body }, keys, { headers: prepared.headers });
    };
    const attempt = { reprise: draft, envoiEnSuspens: pending, subdomain, now };
    const isFirst = !lost.includes(subdomain) && !spaces.some((space) => space.subdomain === subdomain);
    if (isFirst) setLost([...lost, subdomain]); // before it leaves: the form may be closed by the time it fails
    const result = await creerAvecReprise({ ...attempt, listerEspaces, envoyer });
    if (result.statut === "echec" && mayBeMade(result.erreur))
      void refreshed(PLATFORM_KEYS.spaces); // it may be there
    else if (isFirst) setLost(lost);
    await finish(result, subdomain, asked);
    if (result.statut === "echec") tellAway(result.erreur);
  };

  const create = async ({ forcerConnexion = false } = {}) => {
    if (isCreating) return;
    const wrong = START_STEPS.findIndex((_, step) => Object.keys(validate(step)).length > 0);
    if (wrong >= 0 || !validSubdomain) {
      setErrors(validate(wrong));
      return goTo(START_STEPS[wrong] ?? "address");
    }
    const number = card.mode === "numero" ? card.input.submit() : null;
    if (card.mode === "numero" && !number) {
      card.show();
      return setMessage(errorMessage(card.input.value ? "mv_card_invalid" : "mv_card_required"));
    }
    const now = Date.now();
    const voie = voieInitiale(draft, pending, now);
    if (voie.voie === "retirer") return dropTakeover(t("mv.tooOld"));

    setCreating(true);
    setMessage(undefined);
    await send({ subdomain: validSubdomain, number, voie, now, forcerConnexion });
    setCreating(false);
  };
  return { create, isCreating };
}

/** Opens the page of the new space in place of the form: at once, or when somebody comes back to the form. */
function useOpenMade(): (subdomain: string) => void {
  const [made, setMade] = useState<string>();
  useFocusEffect(
    // A new function would run at every drawing.
    useCallback(() => {
      if (made) router.replace(`/plateforme/espaces/${made}`);
    }, [made]),
  );
  return setMade;
}
