import { notifyManager, type QueryClient, type QueryKey } from "@tanstack/react-query";
import type { InvoiceSummary } from "@/contract/facturation";
import type { PreloadKind } from "@/contract/preload";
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

/** Puts what a run finds where the screens read it, as old as its beginning. Its answer is false: what the phone holds stays. */
export const createPut =
  (client: QueryClient, isChanged: (key: QueryKey) => boolean, at: number) =>
  (queryKey: QueryKey, data: unknown, { isPinned = true, isPartial = false, updatedAt = at } = {}): boolean => {
    if (data === undefined || isChanged(queryKey)) return false;
    const wasStale = client.getQueryState(queryKey)?.isInvalidated; // perhaps by a write that this answer doesn't know
    if (isPinned) pin(client, queryKey, data, updatedAt);
    else client.setQueryData(queryKey, data, { updatedAt });
    if (wasStale || isPartial) void client.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
    return true;
  };
export type Put = ReturnType<typeof createPut>;

/** Stores the rest of what was found, at once. `former`: what the last completed run noted. */
export function storeSpace(
  client: QueryClient,
  space: string,
  found: FoundSpace,
  former: PreloadState,
  isChanged: (key: QueryKey) => boolean,
  at: number,
): void {
  const keys = preloadKeys(space);
  const { context, products, customers, invoices, journals } = found;
  const fit = fitting(found);
  const state: PreloadState = { at: found.failure ? former.at : at, pages: {}, etags: {} };
  // Where another space takes the room, the oldest goes first: the state, which says "complete" of nothing that has gone, and
  // last what the till needs to open.
  const lesser = { updatedAt: at - 1 };
  const put = createPut(client, isChanged, at);

  /** The versions of pages go with their items: otherwise the next run would take older items for unchanged ones. */
  function putPaged(kind: PreloadKind, data: unknown, isPartial = false): void {
    const isStored = put(keys[kind], data, { isPartial, ...lesser });
    const records = isStored ? found[kind]! : found.failure && !isChanged(keys[kind]) ? former : undefined;
    const ofKind = <Value>(all: Record<string, Value> = {}) =>
      Object.fromEntries(Object.entries(all).filter(([name]) => name.startsWith(`${kind}:`)));
    Object.assign(state.pages, ofKind(records?.pages));
    Object.assign(state.etags, ofKind(records?.etags));
  }

  notifyManager.batch(() => {
    put(keys.context, context, { isPinned: false });
    const { currency } = context.company;
    const truncated = !products?.isWhole || fit.products.length < products.items.length;
    const catalog: SalesCatalog = { items: [...fit.products].sort(byName), currency, truncated };
    putPaged("products", products && catalog);
    putPaged("customers", customers && fit.customers);
    putPaged("invoices", invoices && invoiceList(invoices.items), !invoices?.isWhole);
    put(keys.journals, journals, lesser);
    put(keys.state, state, { updatedAt: at - 2 });
  });
}
