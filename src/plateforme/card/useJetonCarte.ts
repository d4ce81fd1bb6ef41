import { useEffect, useState } from "react";
import type { PlatformCatalog } from "@/contract/spaces";
import { api } from "@/core/api";
import { useAuth } from "@/core/auth";
import { config } from "@/core/config";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { freshFor, queryClient } from "@/offline/queryClient";
import { PLATFORM_KEYS, useCatalog } from "@/plateforme/reads";
import type { CardGesture } from "@/plateforme/returns/cardGesture";
import { enteteJetonLecture, JetonLecture } from "./JetonLecture";
import { compteDuJetonLecture, jetonPourEnvoi, suiteSansJetonLecture, verificationCarteDansApp } from "./readToken";

export type CardNotice = "annule" | "reseau" | "autre_compte" | "ressaisir";
type Sending = { carteSaisie: boolean; lectureNativeAvecLegal?: boolean; forcerConnexion?: boolean };
export type Prepared = { envoyer: false } | { envoyer: true; headers?: Record<string, string> };

/** The screen's own token, forgotten when the screen closes. */
export function useJetonLecture(): JetonLecture {
  const [holder] = useState(() => new JetonLecture());
  useEffect(() => holder.oublier, [holder]);
  return holder;
}

const isClientKnown = () => !!config.oidcMvClientId;

/** Before a browser opens for it: does the platform still check cards this way? Undefined: nobody ever could tell. */
async function isCheckedNow(isChecked: boolean | undefined): Promise<boolean | undefined> {
  const read = () => api<PlatformCatalog>("/catalog", { auth: false });
  const fresh = await queryClient
    .fetchQuery({ queryKey: PLATFORM_KEYS.catalog, queryFn: read, staleTime: freshFor(0), networkMode: "always" })
    .catch(() => null);
  return fresh ? verificationCarteDansApp(fresh.mirovia, true) : isChecked;
}

/** Gets what a request with a card must carry. `avis`: why nothing was sent. */
export function useJetonCarte(holder: JetonLecture, screen: CardGesture) {
  const { catalog, data } = useCatalog();
  const { principal } = useAuth();
  const { locale } = useLocaleSetting();
  const [avis, setAvis] = useState<CardNotice | null>(null);
  const actif = verificationCarteDansApp(catalog.mirovia, isClientKnown());
  const account = principal?.kind === "account" ? principal : null;

  const stop = (notice: CardNotice): Prepared => {
    setAvis(notice);
    return { envoyer: false };
  };
  const preparer = async (sending: Sending): Promise<Prepared> => {
    const { carteSaisie, lectureNativeAvecLegal = false, forcerConnexion = false } = sending;
    setAvis(null);
    const held = holder.enMemoire();
    const mayOpen = (actif || !data) && carteSaisie && isClientKnown() && (!held || forcerConnexion);
    const isCheckOn = mayOpen ? await isCheckedNow(data && actif) : actif;
    if (isCheckOn === undefined) return stop("reseau");
    const isChecked = isCheckOn && carteSaisie;
    const need = jetonPourEnvoi({
      jetonFrais: !!held,
      clientLectureConnu: isClientKnown(),
      verificationCarteApp: isChecked,
      carteSaisie,
      lectureNativeAvecLegal,
      forcerConnexion,
    });
    if (need === "rien") return { envoyer: true };
    let token = held;
    if (need === "demander") {
      const loginHint = account?.email ?? null;
      const gesteCarte = isChecked ? screen : undefined;
      const result = await holder.obtenir({ locale, loginHint, forcerConnexion, gesteCarte });
      if (!result.ok) {
        if (suiteSansJetonLecture(result.raison, isChecked) === "envoyer") return { envoyer: true };
        return stop(result.raison === "annule" ? "annule" : "reseau");
      }
      token = result.jeton;
    }
    if (!token) return { envoyer: true };
    if (isChecked && compteDuJetonLecture(token, account?.id ?? null) === "autre") {
      holder.oublier();
      return stop("autre_compte");
    }
    return { envoyer: true, headers: enteteJetonLecture(token) };
  };
  return { actif, avis, setAvis, preparer };
}
