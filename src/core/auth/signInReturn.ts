// What comes back from the browser after an account sign-in, and what it is worth.

export const DUREE_DEMANDE_CONNEXION_MS = 30 * 60_000;
/** How long a closed browser may still be followed by the link that carries its answer. */
export const ATTENTE_RETOUR_CONNEXION_MS = 5000;
const CLOCK_TOLERANCE_MS = 60_000;
const LONGEST_TEXT = 512;

/** The request that an answer must match. It is stored, so that an answer still counts after a restart. */
export type DemandeConnexion = { v: 1; state: string; codeVerifier: string; redirectUri: string; creeA: number };
export type ParametresRetour = { code: string | null; state: string | null; error: string | null };
/** A link, its query, or a screen's parameters. */
export type RetourConnexion = string | Record<string, string | string[] | null | undefined>;

export type VerdictRetour =
  | { k: "echanger"; code: string; demande: DemandeConnexion }
  | { k: "refuse"; erreur: string; effacer: true }
  | { k: "invalide"; raison: "aucune_demande" | "state" | "expiree" | "sans_code"; effacer: boolean };
export type IssueConnexion = { k: "connecte" | "annule" | "refuse" | "expiree" | "echec" };

const decoded = (text: string) => {
  try {
    return decodeURIComponent(text.replaceAll("+", " "));
  } catch {
    return null;
  }
};

/** Neither strict nor lenient like `URLSearchParams`: what can't be decoded is skipped, and the first of a name wins. */
function pairsOf(text: string): Map<string, string> {
  const pairs = new Map<string, string>();
  for (const piece of text.split("&").filter(Boolean)) {
    const [name = "", ...value] = piece.split("=");
    const key = decoded(name);
    const content = decoded(value.join("="));
    if (key !== null && content !== null && !pairs.has(key)) pairs.set(key, content);
  }
  return pairs;
}

function partsOf(link: string): { query: string; fragment: string } {
  const [start = "", ...rest] = link.split("#");
  const hasScheme = /^[a-z][a-z\d+.-]*:/i.test(link);
  const query = hasScheme ? start.split("?").slice(1).join("?") : start.replace(/^\?/, "");
  return { query, fragment: rest.join("#") };
}

export function parametresRetourConnexion(retour: RetourConnexion): ParametresRetour {
  const read = typeof retour === "string" ? inLink(retour) : (name: string) => [retour[name]].flat()[0];
  return { code: read("code") || null, state: read("state") || null, error: read("error") || null };
}

function inLink(link: string) {
  const { query, fragment } = partsOf(link);
  const [first, second] = [pairsOf(query), pairsOf(fragment)];
  return (name: string) => first.get(name) || second.get(name);
}

export const estRetourConnexion = ({ code, error }: ParametresRetour): boolean => code !== null || error !== null;

/** Is this the answer to the request with this state? */
export const lienDeLaDemande = (link: string, state: string | null | undefined): boolean =>
  Boolean(state) && parametresRetourConnexion(link).state === state;

const isShortText = (value: unknown): value is string =>
  typeof value === "string" && value.length >= 1 && value.length <= LONGEST_TEXT;

export function lireDemandeConnexion(stored: string | null | undefined): DemandeConnexion | null {
  let read: Partial<DemandeConnexion> | null;
  try {
    read = JSON.parse(stored || "null");
  } catch {
    return null;
  }
  const { v, state, codeVerifier, redirectUri, creeA } = read ?? {};
  if (v !== 1 || !isShortText(state) || !isShortText(codeVerifier) || !isShortText(redirectUri)) return null;
  return typeof creeA === "number" && Number.isFinite(creeA) ? { v, state, codeVerifier, redirectUri, creeA } : null;
}

export const demandeConnexionExpiree = ({ creeA }: DemandeConnexion, now = Date.now()): boolean =>
  now - creeA >= DUREE_DEMANDE_CONNEXION_MS || creeA - now > CLOCK_TOLERANCE_MS;

export function verifierRetourConnexion(
  demande: DemandeConnexion | null,
  { code, state, error }: ParametresRetour,
  now = Date.now(),
): VerdictRetour {
  const isAnswer = demande !== null && state === demande.state;
  if (error !== null && isAnswer)
    return { k: "refuse", erreur: /^[a-z_]{1,64}$/.test(error) ? error : "erreur", effacer: true };
  if (error === null && !demande) return { k: "invalide", raison: "aucune_demande", effacer: false };
  if (!isAnswer) return { k: "invalide", raison: "state", effacer: false };
  if (demandeConnexionExpiree(demande, now)) return { k: "invalide", raison: "expiree", effacer: true };
  return code === null ? { k: "invalide", raison: "sans_code", effacer: true } : { k: "echanger", code, demande };
}

export function issueDuVerdict(verdict: Exclude<VerdictRetour, { k: "echanger" }>): IssueConnexion {
  if (verdict.k === "refuse") return { k: "refuse" };
  return { k: verdict.raison === "sans_code" ? "echec" : "expiree" };
}
