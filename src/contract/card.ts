import { z } from "zod";
import type { SpaceCard } from "./spaces";

// The Mirovia member card, which gives its holder's space free access. It is known by its number, or by the account that
// it belongs to.

/** Also the field's placeholder. */
export const CARTE_MV_EXEMPLE = "MV-XXXXX-XXXXX";
const HIDDEN = "•••••";
/** In place of a number, when Mirovia confirmed the account's card: never shown as one. */
export const CARTE_MV_DU_COMPTE_MASQUEE = `MV-${HIDDEN}-${HIDDEN}`;
export const CHEMIN_CARTE_MV = "/app/cartes"; // where a member creates a card, on Mirovia's site

/** "mv 12345-abcde" → "MV-12345-ABCDE"; null for what is no card number. */
export function normaliserCarteMv(text: string): string | null {
  const [, first, last] =
    text
      .replace(/[\s-]/g, "")
      .toUpperCase()
      .match(/^MV([A-Z\d]{5})([A-Z\d]{5})$/) ?? [];
  return first && last ? `MV-${first}-${last}` : null;
}

/** As typed, in groups. Another prefix stays: the rule refuses it. */
export function formaterSaisieCarteMv(text: string): string {
  const typed = text
    .toUpperCase()
    .replace(/[^A-Z\d]/g, "")
    .slice(0, 12);
  return [typed.slice(0, 2), typed.slice(2, 7), typed.slice(7)].filter(Boolean).join("-");
}

export const masquerCarteMv = (text: string): string => `MV-${HIDDEN}-${(normaliserCarteMv(text) ?? text).slice(-5)}`;

export const carteMvSchema = z.string("mv_card_invalid").transform((text, context) => {
  const number = normaliserCarteMv(text);
  if (number) return number;
  context.addIssue({ code: "custom", message: "mv_card_invalid" });
  return z.NEVER;
});
/** Without a number, Mirovia confirms the card of the signed-in account. */
export const carteMvRequestSchema = z.object({ mvCard: carteMvSchema.optional() });

type OnFile = Partial<Pick<SpaceCard, "mvCardPresent" | "mvCardMasked">>;
export const carteMvPresente = ({ mvCardPresent, mvCardMasked }: OnFile): boolean =>
  mvCardPresent === true || !!mvCardMasked;
export const numeroCarteMvAffichable = ({ mvCardMasked }: OnFile): string | null =>
  mvCardMasked && mvCardMasked !== CARTE_MV_DU_COMPTE_MASQUEE ? mvCardMasked : null;

type Entry = { carteSansNumero?: boolean; numeroDemande: boolean };
export const modeCarteMv = ({ carteSansNumero, numeroDemande }: Entry): "numero" | "compte" =>
  carteSansNumero === true && !numeroDemande ? "compte" : "numero";

/** The page where a member creates a card, from any address of Mirovia's site. */
export const lienCarteMv = (address: string | null | undefined): string | null =>
  address && URL.canParse(address) ? new URL(address).origin + CHEMIN_CARTE_MV : null;

/** Minutes to wait before the next check, out of a refusal's details; 0 when it doesn't say. */
export function minutesAvantReessai(details: unknown): number {
  const seconds: unknown = Array.isArray(details)
    ? (details[0] as { reessayerDans?: unknown } | undefined)?.reessayerDans
    : 0;
  return typeof seconds === "number" && Number.isFinite(seconds) && seconds > 0
    ? Math.min(60, Math.ceil(seconds / 60))
    : 0;
}

const EVENT_DETAILS = {
  compte: "compte",
  numero: "numero",
  "numero→compte": "numeroVersCompte",
  "compte→numero": "compteVersNumero",
  "numero→numero": "numeroVersNumero",
} as const;
/** What a space's journal says of a card that was added or replaced. */
export const precisionEvenementCarteMv = (message: string) =>
  Object.hasOwn(EVENT_DETAILS, message) ? EVENT_DETAILS[message as keyof typeof EVENT_DETAILS] : null;

export type CardCheck = {
  carte: { niveau?: string; active?: boolean; numero_correspond?: boolean };
  abonnement: { plateforme_ouverte?: boolean };
};
/** What the platform makes of Mirovia's answer. */
export function deciderCarteMv({ carte, abonnement }: CardCheck, isNumberTyped: boolean) {
  const holds = carte.active === true && (!isNumberTyped || carte.numero_correspond === true);
  const isSubscribed = abonnement.plateforme_ouverte === true;
  const level = carte.niveau === "en_verification" || carte.niveau === "verifiee" ? carte.niveau : null;
  return {
    acceptee: holds || isSubscribed,
    niveau: holds ? level : null,
    par: holds ? ("carte" as const) : isSubscribed ? ("abonnement" as const) : null,
  };
}
