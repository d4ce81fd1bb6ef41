// Where data that several domains use lies in the phone's cache. Apart from the contracts, whose rules take time to build:
// the app reads this at its start.

/** The till's data. A key is also the prefix of those that go on from it. */
export const caisseKeys = {
  all: (space: string) => ["erp", space, "caisse"] as const,
  configs: (space: string) => ["erp", space, "caisse", "configs"] as const,
  config: (space: string, config: number) => ["erp", space, "caisse", "configs", config] as const,
  catalog: (space: string, config: number) => ["erp", space, "caisse", "catalog", config] as const,
  products: (space: string, config: number) => ["erp", space, "caisse", "products", config] as const,
  floors: (space: string, config: number) => ["erp", space, "caisse", "floors", config] as const,
  session: (space: string, session: number) => ["erp", space, "caisse", "session", session] as const,
  orders: (space: string, session: number) => ["erp", space, "caisse", "orders", session] as const,
  allOrders: (space: string) => ["erp", space, "caisse", "all-orders"] as const,
  sessions: (space: string) => ["erp", space, "caisse", "sessions"] as const,
  order: (space: string, order: number) => ["erp", space, "caisse", "order", order] as const,
  customers: (space: string, q: string) => ["erp", space, "caisse", "customers", q] as const,
  articleForm: (space: string, config: number) => ["erp", space, "caisse", "article-form", config] as const,
  day: (space: string, config: number, date: string) => ["erp", space, "caisse", "day", config, date] as const,
  pass: (space: string, session: number) => ["erp", space, "caisse", "pass", session] as const,
  // Outside the prefix: refreshing the till leaves them as they are.
  review: (space: string, kind: string) => ["erp", space, "offline-review", kind] as const,
  offlineEntry: (space: string, key: string) => ["erp", space, "offline-entry", key] as const,
};

/** It is large, and no sale changes it. */
export const isTillCatalog = ([, , domain, kind]: readonly unknown[]) => domain === "caisse" && kind === "catalog";

/** A space's figures of the day, and what there is to do. Sales and payments change it. */
export const homeKey = (space: string) => ["erp", space, "accueil", "home"] as const;

/** The payment journals on offer, and that of the last payment. */
export const journalKeys = {
  list: (space: string) => ["erp", space, "facturation", "payment-journals"] as const,
  last: (space: string) => ["erp", space, "facturation", "payment-journal-last"] as const,
};

/** The sales catalogue. */
export const catalogKey = (space: string) => ["erp", space, "ventes", "catalog"] as const;
