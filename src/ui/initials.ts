const SKIPPED = ["de", "du", "des", "la", "le", "les", "et", "d", "l"];
const WORDS = /[\p{L}\p{M}\p{N}]+/gu;

/** One or two capitals for a name: "Pharmacie du Lac" gives PL, a name without a letter "?". */
export function initials(name: string): string {
  const words = (name.match(WORDS) ?? []).filter((word) => !SKIPPED.includes(word.toLowerCase()));
  const letters = words.slice(0, 2).map((word) => String.fromCodePoint(word.codePointAt(0)!).toLocaleUpperCase());
  return letters.join("") || "?";
}
