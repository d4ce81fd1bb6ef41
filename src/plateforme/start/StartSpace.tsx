import { useLocalSearchParams } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { AccessibilityInfo } from "react-native";
import { useTranslations } from "use-intl";
import { modeCarteMv } from "@/contract/card";
import type { StartDraft } from "@/contract/draft";
import { useConnectivity } from "@/offline/connectivity";
import { useJetonCarte, useJetonLecture } from "@/plateforme/card/useJetonCarte";
import { useMvCardInput } from "@/plateforme/card/useMvCardInput";
import { useCatalog } from "@/plateforme/reads";
import { goBack, Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { SkeletonList } from "@/ui/SkeletonList";
import { say } from "@/ui/say";
import { useHardwareBack } from "@/ui/useHardwareBack";
import { useReveal } from "@/ui/useReveal";
import { ActivityStep } from "./ActivityStep";
import { AddressStep } from "./AddressStep";
import { CardEntry } from "./CardEntry";
import { CompanyStep } from "./CompanyStep";
import { Footer } from "./Footer";
import { START_STEPS, type StepErrors } from "./form";
import { ReprendreBrouillon } from "./ReprendreBrouillon";
import { SummaryStep } from "./SummaryStep";
import { useCreateSpace } from "./useCreateSpace";
import { useRouteReturns } from "./useRouteReturns";
import { useStartDraft } from "./useStartDraft";
import { useSubdomainAvailability } from "./useSubdomainAvailability";
import { useTakeoverRoad } from "./useTakeoverRoad";
import { WizardSteps } from "./WizardSteps";

/** Composes a space in four steps, and asks the platform for it. Another activity chosen elsewhere opens it anew. */
export function StartSpace() {
  const { activite = null } = useLocalSearchParams<{ activite?: string }>();
  return <Opening key={activite} activite={activite} />;
}

function Opening({ activite }: { activite: string | null }) {
  const title = useTranslations("start")("title");
  const wizard = useStartDraft({ initialSolution: activite });
  if (wizard.restored) return <Wizard wizard={wizard} />;
  return (
    <Screen back label={title}>
      <SkeletonList rows={4} />
    </Screen>
  );
}

function Wizard({ wizard }: { wizard: ReturnType<typeof useStartDraft> }) {
  const t = useTranslations("start");
  const own = useTranslations("erp.plateforme.start");
  const { catalog } = useCatalog();
  const { online } = useConnectivity();
  const { draft, setDraft, partage, composition, subdomain, validSubdomain } = wizard;
  const { step } = draft;
  const name = START_STEPS[step] ?? "apps";
  const [errors, setErrors] = useState<StepErrors>({});
  const [message, setMessage] = useState<string>();
  const clearProblems = () => {
    setErrors({});
    setMessage(undefined);
  };
  const set = <Name extends keyof StartDraft>(field: Name, value: StartDraft[Name]) => {
    wizard.set(field, value);
    clearProblems();
  };
  const goTo = (next: number) => wizard.set("step", next);
  const { scrollRef, spot, reveal } = useReveal();
  useHardwareBack(() => {
    if (step > 0) goTo(step - 1);
    return step > 0;
  });

  const found = useSubdomainAvailability(validSubdomain);
  const availability = found === "taken" && draft.lost?.includes(subdomain) ? "idle" : found; // perhaps by this very form
  const holder = useJetonLecture();
  const check = useJetonCarte(holder, { ecran: "demarrer" });
  const input = useMvCardInput();
  const [numeroDemande, setNumeroDemande] = useState(false);
  const mode = modeCarteMv({ carteSansNumero: catalog.mirovia?.carteSansNumero, numeroDemande });
  const returns = useRouteReturns({ goTo, askCardAgain: () => check.setAvis("ressaisir") });
  const { road, remove } = useTakeoverRoad({ holder, returns, setDraft, clearProblems });
  const { create, isCreating } = useCreateSpace({
    wizard,
    card: { mode, input, askNumber: () => setNumeroDemande(true), show: () => reveal(["card"]) },
    check,
    holder,
    isReadInApp: road?.mode === "natif",
    setErrors,
    setMessage,
  });

  const names = START_STEPS.map((one) => own(`steps.${one}`));
  const place = say(own("stepOf", { current: String(step + 1), total: String(names.length) }), names[step]);
  useEffect(() => AccessibilityInfo.announceForAccessibility(place), [place]);
  const { avis } = check;
  const showProblem = useEffectEvent(() => {
    const wrong = Object.keys(errors);
    if (wrong.length || avis) reveal(wrong.length ? wrong : ["card"]);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a refusal leads to another step, a card's notice stands far down
  useEffect(() => showProblem(), [step, avis]);
  const goOn = () => {
    const found = wizard.validate(step);
    const isTaken = name === "address" && !found.subdomain && availability === "taken";
    const all = isTaken ? { ...found, subdomain: "subdomain_taken" } : found;
    setErrors(all);
    const wrong = Object.keys(all);
    if (wrong.length) reveal(wrong);
    else goTo(step + 1);
  };
  const shared = { draft, set, errors, spot };
  const cannotSend = !online || isCreating;
  return (
    <Screen
      key={step} // each step begins at its top
      back={step > 0 ? () => goTo(step - 1) : goBack}
      label={t("title")}
      scrollRef={scrollRef}
      footer={
        <Footer
          draft={draft}
          message={message}
          isLast={name === "summary"}
          isCreating={isCreating}
          onContinue={goOn}
          onCreate={() => void create()}
        />
      }
    >
      {/* Not above the button that creates: another draft's address would pass for the one that is asked for. */}
      {partage.conflit && name !== "summary" && (
        <ReprendreBrouillon conflit={partage.conflit} draft={draft} partage={partage} onSettled={() => setErrors({})} />
      )}
      <WizardSteps names={names} current={step} onGoTo={goTo} />
      {name === "summary" ? (
        <ScreenTitle size="md" title={t("account.summary")} lead={own("summaryLead")} />
      ) : (
        <ScreenTitle size="md" title={t(`${name}.title`)} lead={t(`${name}.lead`)} />
      )}
      {name === "apps" && <ActivityStep {...shared} catalog={catalog} />}
      {name === "company" && <CompanyStep {...shared} road={road} onRemove={remove} />}
      {name === "address" && <AddressStep {...shared} subdomain={subdomain} availability={availability} />}
      {name === "summary" && (
        <SummaryStep {...shared} {...{ composition, catalog, subdomain, validSubdomain }} onEdit={goTo}>
          <CardEntry
            mode={mode}
            input={input}
            check={check}
            disabled={cannotSend}
            onChange={() => setMessage(undefined)}
            onNumber={() => setNumeroDemande(true)}
            onSend={(options) => void create(options)}
          />
        </SummaryStep>
      )}
    </Screen>
  );
}
