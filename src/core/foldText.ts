/** A text as searches compare it: "Équateur" and "EQUATEUR" are the same. */
export const foldText = (text: string): string =>
  text
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLocaleLowerCase();
