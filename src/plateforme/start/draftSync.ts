import {
  attenteAvantEssai,
  brouillonVide,
  copiePourDecision,
  DELAI_ECRITURE_MOBILE_MS,
  type DraftConflict,
  type DraftContent,
  type DraftDecision,
  type DraftStanding,
  type DraftView,
  type DraftWriteOutcome,
  decisionBrouillon,
  depuisBrouillonMobile,
  issueEcriture,
  jsonCanonique,
  lireVueBrouillon,
  memeContenu,
  plusRecent,
  type StartDraft,
} from "@/contract/draft";
import { ERROR_CODES } from "@/contract/errors";
import type { ApiOptions } from "@/core/api";
import { ApiError, isTransientError } from "@/core/apiError";
import { observable } from "@/core/observable";

// Keeps the draft of a space on the phone, and in step with the copy that the account has on the platform.

export type DraftSync = DraftStanding & {
  ecritureId: string | null; // the same for each sending of the same content
  envoyes: DraftContent[]; // without an answer: the platform may have one of them all the same
};
export const SYNC_VIERGE: DraftSync = {
  generation: null,
  revisionBase: null,
  aPousser: false,
  ecritureId: null,
  envoyes: [],
  modifieLe: null,
};
const ALL_SENT = { aPousser: false, ecritureId: null };
export type StoredDraft = { brouillon: StartDraft; sync: DraftSync };

type Entry = {
  garde: StoredDraft;
  compte: boolean; // an account, whose draft the platform keeps too
  essai: number; // failures in a row
  minuterie?: ReturnType<typeof setTimeout>;
  enCours: boolean;
  suspendu: boolean; // while the copies are compared
  arret: boolean; // until the next comparison
  conflit: DraftConflict | null;
};
type Ports = {
  api(path: string, options?: ApiOptions): Promise<unknown>;
  store: {
    getJSON<T>(key: string): Promise<T | null>;
    setJSON(key: string, value: unknown): Promise<void>;
    remove(key: string): Promise<void>;
  };
  newId(): string;
  isOnline(): boolean;
  onConnectivity(changed: () => void): unknown;
};

const PATH = "/me/brouillon-demarrer";
const SAVED_AFTER = 500; // milliseconds that the form waits itself before it notes a change

const isObject = (value: unknown): value is Record<string, unknown> => typeof value === "object" && value !== null;
const textOr = (value: unknown): string | null => (typeof value === "string" && value ? value : null);

/** What the phone kept; an older app kept the form alone. */
export function lireGarde(raw: unknown): StoredDraft | null {
  if (!isObject(raw)) return null;
  if (!("brouillon" in raw)) return { brouillon: raw as StartDraft, sync: { ...SYNC_VIERGE, aPousser: true } };
  if (!isObject(raw.brouillon)) return null;
  const sync = isObject(raw.sync) ? raw.sync : {};
  const revision = typeof sync.revisionBase === "number" && sync.revisionBase >= 1 ? sync.revisionBase : null;
  const generation = textOr(sync.generation);
  const isTied = generation !== null && revision !== null;
  return {
    brouillon: raw.brouillon as StartDraft,
    sync: {
      generation: isTied ? generation : null,
      revisionBase: isTied ? revision : null,
      aPousser: sync.aPousser !== false,
      ecritureId: textOr(sync.ecritureId),
      envoyes: Array.isArray(sync.envoyes) ? sync.envoyes : [],
      modifieLe: textOr(sync.modifieLe),
    },
  };
}

const contentOf = ({ brouillon }: StoredDraft): DraftContent => depuisBrouillonMobile(brouillon);
const isSame = (a: DraftContent, b: DraftContent) => jsonCanonique(a) === jsonCanonique(b);

export function createDraftSync({ api, store, newId, isOnline, onConnectivity }: Ports) {
  const entries = new Map<string, Entry>();
  const shown = observable<Record<string, { conflit: DraftConflict | null; modifieIci: string | null } | undefined>>(
    {},
  );
  let isWatching = false;

  const tell = (key: string) => {
    const entry = entries.get(key);
    shown.set({ [key]: entry && { conflit: entry.conflit, modifieIci: entry.garde.sync.modifieLe } });
  };
  const keep = (key: string, entry: Entry) => void store.setJSON(key, entry.garde);
  const change = (entry: Entry, sync: Partial<DraftSync>) => {
    entry.garde = { ...entry.garde, sync: { ...entry.garde.sync, ...sync } };
  };
  const entryOf = (key: string, brouillon: StartDraft, sync: DraftSync): Entry => {
    const entry = entries.get(key) ?? {
      garde: { brouillon, sync },
      compte: false,
      essai: 0,
      enCours: false,
      suspendu: false,
      arret: false,
      conflit: null,
    };
    entries.set(key, entry);
    return entry;
  };

  function schedule(key: string, entry: Entry, wait: number): void {
    clearTimeout(entry.minuterie);
    entry.minuterie = setTimeout(() => {
      entry.minuterie = undefined;
      void write(key, entry);
    }, wait);
  }
  const isBlocked = ({ arret, conflit, garde }: Entry) => arret || !!conflit || !garde.sync.aPousser;

  function awaitNetwork(): void {
    if (isWatching) return;
    isWatching = true;
    onConnectivity(() => {
      if (!isOnline()) return;
      for (const [key, entry] of entries)
        if (entry.compte && entry.garde.sync.aPousser && entry.minuterie === undefined && !entry.enCours)
          schedule(key, entry, attenteAvantEssai(entry.essai));
    });
  }

  async function send(entry: Entry, contenu: DraftContent): Promise<DraftWriteOutcome> {
    const { ecritureId, generation, revisionBase } = entry.garde.sync;
    const base = revisionBase === null ? null : generation;
    try {
      const answer = await api(PATH, { method: "PUT", body: { ecritureId, generation: base, revisionBase, contenu } });
      return issueEcriture(200, answer as object);
    } catch (failure) {
      return failure instanceof ApiError ? issueEcriture(failure.status, failure) : issueEcriture(0);
    }
  }

  async function write(key: string, entry: Entry): Promise<void> {
    if (entries.get(key) !== entry || !entry.compte || entry.enCours || entry.suspendu || isBlocked(entry)) return;
    if (!isOnline()) return awaitNetwork();
    const content = contentOf(entry.garde);
    if (entry.garde.sync.revisionBase === null && brouillonVide(content)) {
      change(entry, { aPousser: false });
      return keep(key, entry);
    }
    const { ecritureId, envoyes } = entry.garde.sync;
    const others = envoyes.filter((one) => !isSame(one, content));
    change(entry, { ecritureId: ecritureId ?? newId(), envoyes: [...others, content] });
    keep(key, entry);
    entry.enCours = true;
    const outcome = await send(entry, content);
    entry.enCours = false;
    if (entries.get(key) !== entry) return;
    settle(entry, outcome, content);
    keep(key, entry);
    tell(key);
    if (isBlocked(entry)) return;
    if (!isOnline()) return awaitNetwork();
    schedule(key, entry, outcome.type === "ecrit" ? DELAI_ECRITURE_MOBILE_MS : attenteAvantEssai(entry.essai - 1));
  }

  function settle(entry: Entry, outcome: DraftWriteOutcome, sent: DraftContent): void {
    const now = contentOf(entry.garde);
    switch (outcome.type) {
      case "ecrit": {
        const isAll = isSame(now, sent);
        const { generation, revision: revisionBase } = outcome;
        entry.essai = 0;
        change(entry, { generation, revisionBase, ...ALL_SENT, envoyes: [], aPousser: !isAll });
        return;
      }
      case "perime": {
        const { serveur } = outcome;
        if (!serveur) entry.arret = true;
        else if (isOwn(entry, serveur) || memeContenu(now, serveur.contenu) || brouillonVide(serveur.contenu))
          align(entry, serveur);
        else entry.conflit = { type: "choisir", serveur, preselection: plusRecent(entry.garde.sync, serveur) };
        return;
      }
      case "absent":
        entry.conflit = { type: "absent" };
        return;
      case "ecriture_differente":
      case "passager":
        entry.essai += 1;
        if (outcome.type === "ecriture_differente") change(entry, { ecritureId: null });
        return;
      default:
        entry.arret = true;
    }
  }

  /** Nobody else changed it: it is what this phone sent. */
  const isOwn = ({ garde }: Entry, { contenu }: DraftView) =>
    garde.sync.envoyes.some((sent) => memeContenu(sent, contenu));

  /** This copy builds on the platform's; what differs is still to be sent. */
  const align = (entry: Entry, { generation, revision: revisionBase, contenu }: DraftView) =>
    change(entry, {
      generation,
      revisionBase,
      ...(isSame(contentOf(entry.garde), contenu) ? ALL_SENT : { aPousser: true }),
    });

  function decide(entry: Entry, decision: DraftDecision, server: DraftView | null): void {
    const isLost = decision.type === "choisir" && isOwn(entry, decision.serveur);
    const isOutdated = decision.type === "aligne" && server && server.revision < decision.revision;
    if (isOutdated) return; // the base is that of a later write
    if (server && (decision.type === "aligne" || isLost)) align(entry, server);
    else if (decision.type === "libre")
      change(entry, { generation: null, revisionBase: null, aPousser: !brouillonVide(contentOf(entry.garde)) });
    else entry.conflit = decision as DraftConflict;
  }

  async function compare(key: string, entry: Entry, isFromLink: boolean): Promise<void> {
    const { revisionBase } = entry.garde.sync;
    try {
      const answer = (await api(PATH)) as { brouillon?: unknown };
      if (entries.get(key) !== entry) return;
      const read = lireVueBrouillon(answer.brouillon);
      if (!read.ok) {
        entry.arret = true;
        return;
      }
      if (!read.vue && entry.garde.sync.revisionBase !== revisionBase) return; // a write has made it meanwhile
      const contenu = copiePourDecision(contentOf(entry.garde), isFromLink);
      decide(entry, decisionBrouillon({ ...entry.garde.sync, contenu }, read.vue), read.vue);
      keep(key, entry);
    } catch (failure) {
      if (!isTransientError(failure)) entry.arret = true;
    }
  }

  return {
    shown,

    async chargerGarde(key: string): Promise<StoredDraft | null> {
      return entries.get(key)?.garde ?? lireGarde(await store.getJSON(key));
    },

    /** Stores the form as it is now, and sends it after a while. */
    noterBrouillon(
      key: string,
      brouillon: StartDraft,
      { compte, syncInitiale = SYNC_VIERGE }: { compte: boolean; syncInitiale?: DraftSync },
    ): void {
      const entry = entryOf(key, brouillon, syncInitiale);
      entry.compte = compte;
      const isChanged = !isSame(contentOf(entry.garde), depuisBrouillonMobile(brouillon));
      entry.garde = { ...entry.garde, brouillon };
      if (isChanged) change(entry, { aPousser: true, ecritureId: null, modifieLe: new Date().toISOString() });
      keep(key, entry);
      if (entry.garde.sync.aPousser && compte) schedule(key, entry, DELAI_ECRITURE_MOBILE_MS - SAVED_AFTER);
    },

    /** Each time the form opens: has the platform's copy changed elsewhere? */
    async verifierAuChargement(key: string, brouillon: StartDraft, sync: DraftSync, isFromLink = false): Promise<void> {
      const entry = entryOf(key, brouillon, sync);
      Object.assign(entry, { compte: true, suspendu: true, arret: false, conflit: null });
      entry.garde = { ...entry.garde, brouillon };
      tell(key);
      await compare(key, entry, isFromLink);
      entry.suspendu = false;
      if (entries.get(key) !== entry) return;
      tell(key);
      if (!isBlocked(entry)) schedule(key, entry, 0);
    },

    prendreServeur(key: string, server: DraftView, brouillon: StartDraft): void {
      const entry = entries.get(key);
      if (!entry) return;
      entry.garde = { ...entry.garde, brouillon };
      align(entry, server);
      resume(key, entry, { ecritureId: null, modifieLe: null });
    },

    /** Writes this phone's copy over the platform's, or as a new one. */
    garderCopie(key: string, server: DraftView | null): void {
      const entry = entries.get(key);
      const { generation = null, revision: revisionBase = null } = server ?? {};
      if (entry) resume(key, entry, { generation, revisionBase, aPousser: true });
    },

    async effacerServeur(key: string, { generation, revision }: DraftView): Promise<"efface" | "perime"> {
      const query = `generation=${encodeURIComponent(generation)}&revision=${revision}`;
      try {
        await api(`${PATH}?${query}`, { method: "DELETE" });
        return "efface";
      } catch (failure) {
        const newer = newerIn(failure);
        const entry = entries.get(key);
        if (!newer || !entry) throw failure;
        entry.conflit = { type: "reprendre", serveur: newer };
        tell(key);
        return "perime";
      }
    },

    repartirDe(key: string, brouillon: StartDraft): void {
      const entry = entries.get(key);
      if (!entry) return;
      clearTimeout(entry.minuterie);
      Object.assign(entry, { minuterie: undefined, conflit: null, essai: 0, garde: { brouillon, sync: SYNC_VIERGE } });
      keep(key, entry);
      tell(key);
    },

    oublier(key: string): Promise<void> {
      fermer(key);
      return store.remove(key);
    },
    fermer,
  };

  /** What the phone has stored stays. */
  function fermer(key: string): void {
    clearTimeout(entries.get(key)?.minuterie);
    entries.delete(key);
    tell(key);
  }

  function resume(key: string, entry: Entry, sync: Partial<DraftSync>): void {
    Object.assign(entry, { conflit: null, essai: 0 });
    change(entry, sync);
    keep(key, entry);
    tell(key);
    if (entry.compte && entry.garde.sync.aPousser) schedule(key, entry, 0);
  }
}

/** The platform's copy that has moved on since, out of a refusal. */
function newerIn(failure: unknown): DraftView | null {
  if (!(failure instanceof ApiError) || failure.code !== ERROR_CODES.draftStale) return null;
  const read = lireVueBrouillon((failure.details as { brouillon?: unknown } | undefined)?.brouillon);
  return read.ok ? read.vue : null;
}
