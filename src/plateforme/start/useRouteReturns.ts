import { router, useLocalSearchParams } from "expo-router";
import { useEffect, useRef, useState } from "react";
import type { ConsentResult, WebTakeoverReturn } from "@/contract/takeover";
import { retourDeParams } from "@/plateforme/takeover/website";
import { START_STEPS } from "./form";

/** "invalide": the consent page's answer can't be read. */
export type ConsentReturn = Exclude<ConsentResult, "retour_invalide"> | "invalide";
const CONSENT: Record<string, ConsentReturn> = { accorde: "accorde", refuse: "refuse", retour_invalide: "invalide" };

type Params = { mv?: string; code?: string; resultat?: string; carte?: string };

/** What a page in the browser answered while the app was closed, as the address of this screen tells it. */
export function useRouteReturns({ goTo, askCardAgain }: { goTo: (step: number) => void; askCardAgain: () => void }) {
  const { mv = "", code, resultat, carte } = useLocalSearchParams<Params>();
  const [consent, setConsent] = useState<ConsentReturn | null>(CONSENT[mv] ?? null);
  const [website, setWebsite] = useState<WebTakeoverReturn | null>(() => retourDeParams(code, resultat));
  const act = useRef(() => {
    if (consent || website) {
      goTo(START_STEPS.indexOf("company"));
      router.setParams({ code: undefined, resultat: undefined, mv: undefined });
    }
    if (carte !== "ressaisir") return;
    goTo(START_STEPS.indexOf("summary"));
    askCardAgain();
    router.setParams({ carte: undefined });
  });
  useEffect(() => act.current(), []); // once for each opening
  return { consent, website, forgetConsent: () => setConsent(null), forgetWebsite: () => setWebsite(null) };
}
