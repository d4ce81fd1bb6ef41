// Where data that several domains use lies in the phone's cache. Apart from the contracts, whose rules take time to build:
// the app reads this at its start.

export const caisseKeys = {
  configs: (space: string) => ["erp", space, "caisse", "configs"] as const,
  catalog: (space: string, config: number) => ["erp", space, "caisse", "catalog", config] as const,
  pass: (space: string, session: number) => ["erp", space, "caisse", "pass", session] as const,
};

/** The payment journals on offer, and that of the last payment. */
export const journalKeys = {
  list: (space: string) => ["erp", space, "facturation", "payment-journals"] as const,
  last: (space: string) => ["erp", space, "facturation", "payment-journal-last"] as const,
};

/** The sales catalogue. */
export const catalogKey = (space: string) => ["erp", space, "ventes", "catalog"] as const;
