import { routeDuRetourOidc } from "@/core/auth/returnAddress";
import { retenirDestination } from "./pendingDestination";
import { ROUTE_APP_ACCUEIL, suiteLienSysteme } from "./rules";

/** The router asks for each link that the phone hands to the app: what is to open in its place. */
export function redirectSystemPath({ path }: { path: string; initial: boolean }): string {
  try {
    const signInReturn = routeDuRetourOidc(path);
    if (signInReturn) return signInReturn;
    const verdict = suiteLienSysteme(path);
    if (verdict.k === "tel_quel") return path;
    if (verdict.k === "route") return verdict.route;
    retenirDestination(verdict.route);
  } catch (failure) {
    console.warn("[liens]", failure);
  }
  return ROUTE_APP_ACCUEIL;
}
