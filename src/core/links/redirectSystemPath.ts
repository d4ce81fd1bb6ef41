import { clearInitialURL, getLinkingURL } from "expo-linking";
import { routeDuRetourOidc } from "@/core/auth/returnAddress";
import { parametresRetourConnexion } from "@/core/auth/signInReturn";
import { isFirstTime } from "./isFirstTime";
import { retenirDestination } from "./pendingDestination";
import { ROUTE_APP_ACCUEIL, suiteLienSysteme } from "./rules";

/**
 * The router asks for each link that the phone hands to the app: what is to open in its place. For the `initial` one it
 * knows only how the app was first opened. When Android has ended the app behind its browser, the link comes after that.
 */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string | Promise<string> {
  try {
    const link = (initial && getLinkingURL()) || path;
    clearInitialURL();
    const signInReturn = routeDuRetourOidc(link);
    if (signInReturn) return initial ? unlessFollowed(signInReturn) : signInReturn;
    const verdict = suiteLienSysteme(link);
    if (verdict.k === "tel_quel") return link;
    if (verdict.k === "route") return verdict.route;
    retenirDestination(verdict.route);
  } catch (failure) {
    console.warn("[liens]", failure);
  }
  return ROUTE_APP_ACCUEIL;
}

async function unlessFollowed(signInReturn: string): Promise<string> {
  const { state } = parametresRetourConnexion(signInReturn);
  return state === null || (await isFirstTime(state)) ? signInReturn : ROUTE_APP_ACCUEIL;
}
