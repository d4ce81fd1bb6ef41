import { DUREE_DEMANDE_CONNEXION_MS } from "@/core/auth/signInReturn";

/** Where a link from outside leads once its reader is signed in. One, and for the run of the app only. */
let pending: { route: string; jusqua: number } | null = null;

export function retenirDestination(route: string, now = Date.now()): void {
  pending = { route, jusqua: now + DUREE_DEMANDE_CONNEXION_MS };
}

export function destinationEnAttente(now = Date.now()): string | null {
  if (pending && pending.jusqua <= now) pending = null;
  return pending?.route ?? null;
}

export function oublierDestination(): void {
  pending = null;
}
