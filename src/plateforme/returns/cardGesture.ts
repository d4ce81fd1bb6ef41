import { getInitialURL, getLinkingURL } from "expo-linking";
import { onSignOut } from "@/core/auth/auth";
import { canalRetourOidcApp } from "@/core/auth/returnAddress";
import { config } from "@/core/config";
import { localStore } from "@/core/localStore";
import { estLienJetonLecture } from "./readTokenLink";

// Which screen was checking a card when the browser opened: should the phone close the app meanwhile, the answer's link
// leads back to it.

export type CardGesture = { ecran: "demarrer" } | { ecran: "espace"; subdomain: string };

const KEY = "tembra.plateforme.geste-carte";
const GOOD_FOR = 900_000; // milliseconds

export const noterGesteCarte = (gesture: CardGesture): Promise<void> =>
  localStore.setJSON(KEY, { ...gesture, le: Date.now() });
export const oublierGesteCarte = (): Promise<void> => localStore.remove(KEY);

/** Once: reading it forgets it. */
export async function reprendreGesteCarte(now = Date.now()): Promise<CardGesture | null> {
  const kept = await localStore.getJSON<{ ecran?: string; subdomain?: unknown; le?: unknown }>(KEY);
  await oublierGesteCarte();
  if (typeof kept?.le !== "number" || now - kept.le > GOOD_FOR) return null;
  const { ecran, subdomain } = kept;
  if (ecran === "demarrer") return { ecran };
  return ecran === "espace" && typeof subdomain === "string" && subdomain ? { ecran, subdomain } : null;
}

/** Kept only for the answer that starts the app. */
export async function nettoyerGesteCarteAuDemarrage(): Promise<void> {
  // The first link of the app, or when the phone has ended it behind its browser, the one that came after.
  const link = getLinkingURL() ?? (await getInitialURL().catch(() => null));
  const isAnswer =
    estLienJetonLecture(link) || (!!link && canalRetourOidcApp(link, config.oidcRetourOrigine) === "jeton");
  if (!isAnswer) await oublierGesteCarte();
}

onSignOut("after", oublierGesteCarte);
