import { caisseKeys, catalogKey, journalKeys } from "@/contract/cacheKeys";

/** Where the data of a space lies: under the keys that its screens read. */
export const preloadKeys = (space: string) => ({
  state: ["erp", space, "preload", "state"],
  context: ["erp", space, "context"],
  registers: caisseKeys.configs(space),
  customers: ["erp", space, "preload", "customers"],
  products: catalogKey(space),
  invoices: ["erp", space, "facturation", "list", { q: "", filter: "to_collect", sort: "due_asc" }],
  journals: journalKeys.list(space),
});
