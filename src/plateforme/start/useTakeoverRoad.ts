import type { StartDraft } from "@/contract/draft";
import type { TakeoverConfirmation } from "@/contract/takeover";
import { appliquerReprise, type CompanyTakeover } from "@/contract/takeoverRules";
import { config } from "@/core/config";
import type { JetonLecture } from "@/plateforme/card/JetonLecture";
import { parcoursRepriseApp } from "@/plateforme/card/readToken";
import { useCatalog } from "@/plateforme/reads";
import type { TakeoverRoad } from "./CompanyStep";
import type { useRouteReturns } from "./useRouteReturns";

type RoadOptions = {
  holder: JetonLecture;
  returns: ReturnType<typeof useRouteReturns>;
  setDraft: (change: (now: StartDraft) => StartDraft) => void;
  clearProblems: () => void;
};

/** Where company data are taken over, and what becomes of them in the form. */
export function useTakeoverRoad({ holder, returns, setDraft, clearProblems }: RoadOptions) {
  const { catalog } = useCatalog();
  const way = parcoursRepriseApp(catalog.mirovia, !!config.oidcMvClientId);
  const apply = (taken: CompanyTakeover, from: Pick<StartDraft, "repriseMv" | "legalLe">) => {
    clearProblems();
    setDraft((now) => ({ ...appliquerReprise(now, taken), ...from }));
  };
  const road = (): TakeoverRoad | null => {
    if (way === "natif") {
      return {
        mode: "natif",
        jeton: holder,
        retour: returns.consent,
        onRetourVu: returns.forgetConsent,
        onApply: (taken) => apply(taken, { repriseMv: null, legalLe: new Date().toISOString() }),
      };
    }
    if (way === "onglet") {
      return {
        mode: "app",
        retour: returns.website,
        onRetourVu: returns.forgetWebsite,
        onConfirmee({ legal: { espace = "", ...champs }, ...repriseMv }: TakeoverConfirmation) {
          apply({ espace, champs }, { repriseMv, legalLe: null });
        },
      };
    }
    return way && { mode: "site" };
  };
  const remove = () => setDraft((now) => ({ ...now, legal: null, repriseMv: null, legalLe: null }));
  return { road: road(), remove };
}
