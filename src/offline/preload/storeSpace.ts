import { notifyManager, type QueryClient, type QueryKey } from "@tanstack/react-query";
import { caisseKeys } from "@/contract/cacheKeys";
import type { InvoiceSummary } from "@/contract/facturation";
import type { SalesCatalog } from "@/contract/ventes";
import { pin } from "@/offline/queryStore/pinned";
import { fitting } from "./budget";
import { byName } from "./byName";
import type { PageRecords } from "./pages";
import { preloadKeys } from "./preloadKeys";
import type { FoundSpace } from "./readSpace";

/** Of the last run that was completed. */
export type PreloadState = PageRecords & { at: number };

const dueDay = ({ dueDate }: InvoiceSummary) => dueDate || "9999"; // those without come last
const byDueDay = (one: InvoiceSummary, other: InvoiceSummary) =>
  dueDay(one) === dueDay(other) ? one.id - other.id : dueDay(one) < dueDay(other) ? -1 : 1;

/** As the list's screen reads it, in one page. */
function invoiceList(found: InvoiceSummary[]) {
  const items = [...found].sort(byDueDay);
  return { pages: [{ items, total: items.length, offset: 0, limit: Math.max(1, items.length) }], pageParams: [0] };
}

/** Notes how the cache is now. Its answer tells what was read or changed since: newer than what a run found meanwhile. */
export function changesIn(client: QueryClient, space: string): (key: QueryKey) => boolean {
  const cache = client.getQueryCache();
  const before = cache.findAll({ queryKey: ["erp", space] });
  const updates = new Map(before.map(({ queryHash, state }) => [queryHash, state.dataUpdateCount]));
  return (queryKey) => {
    const query = cache.find({ queryKey, exact: true });
    return !!query && query.state.dataUpdateCount !== (updates.get(query.queryHash) ?? 0);
  };
}

/** Puts all that was found where the screens read it, at once. */
export function storeSpace(
  client: QueryClient,
  space: string,
  found: FoundSpace,
  isChanged: (key: QueryKey) => boolean,
  at: number,
): void {
  const keys = preloadKeys(space);
  const { context, till, products, customers, invoices, journals } = found;
  const fit = fitting(found);
  const state: PreloadState = { at, pages: {}, etags: {} };

  /** False: what the phone holds stays. */
  function put(queryKey: QueryKey, data: unknown, { isPinned = true, isPartial = false } = {}): boolean {
    if (data === undefined || isChanged(queryKey)) return false;
    const wasStale = client.getQueryState(queryKey)?.isInvalidated; // perhaps by a write that this answer doesn't know
    if (isPinned) pin(client, queryKey, data, at);
    else client.setQueryData(queryKey, data, { updatedAt: at });
    if (wasStale || isPartial) void client.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
    return true;
  }
  /** The versions of pages go with their items: otherwise the next run would take older items for unchanged ones. */
  function note(isStored: boolean, { pages, etags }: PageRecords): void {
    if (!isStored) return;
    Object.assign(state.pages, pages);
    Object.assign(state.etags, etags);
  }

  notifyManager.batch(() => {
    put(keys.context, context, { isPinned: false });
    put(keys.registers, till?.registers);
    for (const catalog of till?.catalogs ?? []) put(caisseKeys.catalog(space, catalog.configId), catalog);
    for (const pass of till?.passes ?? []) put(caisseKeys.pass(space, pass.sessionId), pass);
    if (products) {
      const truncated = !products.isWhole || fit.products.length < products.items.length;
      const { currency } = context.company;
      const catalog: SalesCatalog = { items: [...fit.products].sort(byName), currency, truncated };
      note(put(keys.products, catalog), products);
    }
    if (customers) note(put(keys.customers, fit.customers), customers);
    if (invoices) note(put(keys.invoices, invoiceList(invoices.items), { isPartial: !invoices.isWhole }), invoices);
    put(keys.journals, journals);
    put(keys.state, state);
  });
}
