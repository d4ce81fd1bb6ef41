import { steadyNow } from "@/core/steadyNow";
import {
  ATTENTE_RETOUR_CONNEXION_MS,
  type IssueConnexion,
  parametresRetourConnexion,
  type RetourConnexion,
} from "./signInReturn";

/** One answer of the provider, by whichever road it came. `suivi`: an attempt shows its outcome. */
type Retour = { run: Promise<IssueConnexion>; suivi: boolean };
type Etapes = {
  /** Gives the state of the request. */
  preparer(): Promise<string>;
  ouvrir(): Promise<{ type: string; url?: string | null }>;
  estConnecte(): boolean;
};
type Options = { traiter(retour: RetourConnexion): Promise<IssueConnexion>; attenteMs?: number };

type Onglet = { type: string; url: string | null; retourEnCours: boolean; delaiEcoule: boolean };

/** The browser is closed: what now? */
export function suiteOngletConnexion({ type, url, retourEnCours, delaiEcoule }: Onglet) {
  if ((type === "success" || type === "error") && url) return "finir_url";
  if (retourEnCours) return "attendre_echange";
  return type === "locked" || delaiEcoule ? "annule" : "attendre_lien";
}

/**
 * One sign-in attempt at a time, and one exchange for each answer. An answer comes as the browser's result,
 * as a link that opens the app, or both, in either order; each road gets the same outcome.
 */
export class OrchestrationConnexion {
  private tentative: Promise<IssueConnexion> | null = null;
  private stateEnCours: string | null = null;
  private dernier: Retour | null = null;
  private readonly retours = new Map<string, Retour>();
  private readonly reveils = new Set<() => void>();

  constructor(private readonly o: Options) {}

  get enCours(): boolean {
    return this.tentative !== null;
  }

  static cle(retour: RetourConnexion): string | null {
    const { code, state, error } = parametresRetourConnexion(retour);
    return code ?? (error === null ? null : `erreur:${state ?? ""}`);
  }

  recevoir(retour: RetourConnexion): Retour {
    const cle = OrchestrationConnexion.cle(retour);
    const known = cle === null ? undefined : this.retours.get(cle);
    if (known) return known;
    const run = Promise.resolve()
      .then(() => this.o.traiter(retour))
      .catch((): IssueConnexion => ({ k: "echec" }));
    const record: Retour = { run, suivi: false };
    if (cle !== null) this.retours.set(cle, record);
    if (this.isOfAttempt(retour)) {
      this.dernier = record;
      for (const wake of [...this.reveils]) wake();
    }
    return record;
  }

  achever(retour: RetourConnexion): Promise<IssueConnexion> {
    return this.recevoir(retour).run;
  }

  issueMontreeParTentative(retour: RetourConnexion): boolean {
    const cle = OrchestrationConnexion.cle(retour);
    return (cle !== null && this.retours.get(cle)?.suivi === true) || this.isOfAttempt(retour);
  }

  /** A call made during an attempt joins it. */
  tenter(etapes: Etapes): Promise<IssueConnexion> {
    this.tentative ??= this.derouler(etapes).finally(() => {
      this.tentative = null;
      this.stateEnCours = null;
      this.dernier = null;
    });
    return this.tentative;
  }

  private isOfAttempt(retour: RetourConnexion): boolean {
    return this.stateEnCours !== null && parametresRetourConnexion(retour).state === this.stateEnCours;
  }

  private async derouler({ preparer, ouvrir, estConnecte }: Etapes): Promise<IssueConnexion> {
    const waitMs = this.o.attenteMs ?? ATTENTE_RETOUR_CONNEXION_MS;
    const state = await preparer();
    this.dernier = null;
    this.stateEnCours = state;
    const closed = await ouvrir().catch(() => ({ type: "dismiss", url: null }));
    const { type } = closed;
    const url = (type === "success" || type === "error") && closed.url ? closed.url : null;
    const closedAt = steadyNow();
    while (true) {
      const elapsed = steadyNow() - closedAt;
      const next = suiteOngletConnexion({
        type,
        url,
        retourEnCours: this.dernier !== null,
        delaiEcoule: elapsed >= waitMs,
      });
      if (next === "annule") return { k: estConnecte() ? "connecte" : "annule" };
      const taken = next === "finir_url" && url ? this.recevoir(url) : this.dernier;
      if (taken) {
        taken.suivi = true;
        return taken.run;
      }
      await this.attendre(waitMs - elapsed);
    }
  }

  /** Until the time has passed, or an answer of the attempt arrives. */
  private attendre(ms: number): Promise<void> {
    return new Promise((resolve) => {
      const wake = () => {
        clearTimeout(timer);
        this.reveils.delete(wake);
        resolve();
      };
      const timer = setTimeout(wake, ms);
      this.reveils.add(wake);
    });
  }
}
