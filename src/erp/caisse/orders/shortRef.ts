/** The ticket's number inside an order's reference: "Commande 00012-003-0004" → "00012-003-0004". */
export const shortRef = (reference: string | null | undefined): string | null =>
  reference?.match(/[\d-]{14,}/)?.[0] ?? reference ?? null;
