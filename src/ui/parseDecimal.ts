/** A typed number, in French or English writing; NaN when it is none. An empty text reads as 0: ask for it first. */
export const parseDecimal = (text: string): number => Number(text.replace(/\s/g, "").replace(",", "."));

/** Francs are counted whole. */
export const digitsOf = (currency: string): number => (currency === "CDF" ? 0 : 2);

/** "1,500" where only whole numbers go: fifteen hundred, as the app itself writes it in English. */
export const ungrouped = (text: string): string =>
  /^\s*[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*\s*$/.test(text) ? text.replace(/[.,]/g, "") : text;

/** What a number field's text says: null for nothing, and for what can't be read. */
export function readNumber(text: string): number | null {
  const number = parseDecimal(text);
  // a slip of the finger would make "2e5" two hundred thousand
  return text.trim() && Number.isFinite(number) && !/[a-z]/i.test(text) ? number : null;
}
