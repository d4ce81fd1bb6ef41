/** Letters and signs that one keyboard types as others: "œuf" is sought as "oeuf", "l’eau" as "l'eau". */
const TYPED: Record<string, string> = { œ: "oe", æ: "ae", "‘": "'", "’": "'", ʼ: "'" };

/** A text as searches compare it: "Équateur" and "EQUATEUR" are the same. */
export const foldText = (text: string): string =>
  text
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLocaleLowerCase()
    .replace(/[œæ‘’ʼ]/g, (sign) => TYPED[sign]!);
