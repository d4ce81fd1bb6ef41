import { type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { isSolutionSlug, resolveComposition } from "@/contract/catalogue";
import type { DraftView, StartDraft } from "@/contract/draft";
import { useAuth } from "@/core/auth";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { useAsker } from "@/offline/useAsker";
import { draftKeyOf } from "./draftKey";
import { type DraftSync, SYNC_VIERGE } from "./draftSync";
import {
  avecActivite,
  brouillonDepuisServeur,
  brouillonVide,
  companyOf,
  problemsOf,
  restored,
  subdomainOf,
  validSubdomainOf,
} from "./form";
import { drafts } from "./phoneDraft";

const SAVED_AFTER = 500; // milliseconds without a change

/** The form of a new space, kept on the phone and with the account. */
export function useStartDraft({ initialSolution }: { initialSolution: string | null }) {
  const { principalKey, sessionKind } = useAuth();
  const { locale } = useLocaleSetting();
  const [activite] = useState(initialSolution);
  const [draft, setDraft] = useState(() => brouillonVide(locale));
  const key = principalKey === null ? null : draftKeyOf(principalKey);
  const compte = sessionKind === "account";
  const isOver = useRef(false);
  const isRestored = useKept({ key, compte, activite, draft, setDraft, isOver });
  const shown = drafts.shown.useValue((all) => (key ? all[key] : undefined));
  return {
    draft,
    restored: isRestored,
    set: <Name extends keyof StartDraft>(name: Name, value: StartDraft[Name]) =>
      setDraft((now) => ({ ...now, [name]: value })),
    setDraft,
    clear() {
      isOver.current = true; // a change still to be noted would bring it back
      if (key) void drafts.oublier(key);
    },
    composition: resolveComposition({ solution: draft.solution, apps: draft.picked }),
    company: companyOf(draft),
    subdomain: subdomainOf(draft),
    validSubdomain: validSubdomainOf(draft),
    validate: (step: number) => problemsOf(draft, step),
    partage: {
      conflit: shown?.conflit ?? null,
      modifieIci: shown?.modifieIci ?? null,
      ...useChoices(key, activite, setDraft),
    },
  };
}

type Kept = {
  key: string | null;
  compte: boolean;
  activite: string | null;
  draft: StartDraft;
  setDraft: (draft: StartDraft) => void;
  isOver: RefObject<boolean>; // the space exists
};

/** Reads the form when it opens, and keeps it after each change. */
function useKept({ key, compte, activite, draft, setDraft, isOver }: Kept): boolean {
  const { locale } = useLocaleSetting();
  const [isRestored, setRestored] = useState(false);
  const [sync, setSync] = useState<DraftSync>(SYNC_VIERGE);
  const asker = useAsker();
  const [opener] = useState(() => asker());
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each person, in the language of that moment
  useEffect(() => {
    let isCurrent = true;
    void (key ? drafts.chargerGarde(key) : Promise.resolve(null)).then((garde) => {
      if (!isCurrent) return;
      const syncInitiale = garde?.sync ?? SYNC_VIERGE;
      const kept = restored(locale, garde?.brouillon);
      const opened = avecActivite(kept, activite);
      setSync(syncInitiale);
      setDraft(opened);
      setRestored(true);
      if (!key || !compte) return;
      drafts.noterBrouillon(key, kept, { compte, syncInitiale });
      drafts.noterBrouillon(key, opened, { compte }); // what the link chose is a change
      void drafts.verifierAuChargement(key, opened, syncInitiale, isSolutionSlug(activite));
    });
    return () => {
      isCurrent = false;
    };
  }, [key]);
  const note = useEffectEvent(() => {
    if (!isRestored || !key || isOver.current || opener.isOver()) return;
    drafts.noterBrouillon(key, draft, { compte, syncInitiale: sync });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: after each change
  useEffect(() => {
    const timer = setTimeout(() => note(), SAVED_AFTER);
    return () => clearTimeout(timer);
  }, [isRestored, key, draft, compte, sync]);
  useEffect(() => () => note(), []); // what was changed just before the form closes
  return isRestored;
}

/** What the person can do when the account holds another draft. */
function useChoices(key: string | null, activite: string | null, setDraft: (draft: StartDraft) => void) {
  const { locale } = useLocaleSetting();
  const [occupe, setOccupe] = useState(false);
  const startAgain = () => {
    if (!key) return;
    const fresh = avecActivite(brouillonVide(locale), activite);
    drafts.repartirDe(key, fresh);
    setDraft(fresh);
  };
  return {
    occupe,
    prendre(server: DraftView) {
      if (!key) return;
      const taken = brouillonDepuisServeur(server, { locale, activite });
      drafts.prendreServeur(key, server, taken);
      setDraft(taken);
    },
    garderIci: (server: DraftView) => void (key && drafts.garderCopie(key, server)),
    relancer: () => void (key && drafts.garderCopie(key, null)),
    abandonner: startAgain,
    /** Fails when the platform's copy can't be erased. */
    async recommencer(server: DraftView) {
      if (!key) return;
      setOccupe(true);
      const result = await drafts.effacerServeur(key, server).catch((failure: Error) => failure);
      setOccupe(false);
      if (result instanceof Error) throw result;
      if (result === "efface") startAgain();
    },
  };
}
