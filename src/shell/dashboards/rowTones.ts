/*
 * Maps the tone of a row or cell to its badge, text and bar colours, so that bars and tables show
 * the same tone alike.
 */
import type { RowTone } from "@/contract/accueil";
import { colors, type Tone } from "@/ui/theme";

type Look = { badge: Tone; text: string; bar: string };

const PLAIN: Look = { badge: "neutral", text: colors.foreground, bar: colors.primary };
const WORRYING: Look = { badge: "attention", text: colors.crimsonInk, bar: colors.crimson };
const LOOKS: Record<RowTone, Look> = {
  warning: WORRYING,
  bad: WORRYING,
  good: { badge: "success", text: colors.foreground, bar: colors.success },
  muted: { badge: "neutral", text: colors.foreground, bar: colors.mutedForeground },
};

/**
 * A missing tone, or one that LOOKS lacks, gets the plain look.
 */
export const lookOf = (tone?: RowTone): Look => (tone && LOOKS[tone]) || PLAIN;
