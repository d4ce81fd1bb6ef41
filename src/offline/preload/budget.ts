import { CACHE_PINNED_BUDGET } from "@/offline/queryClient";
import { utf8Length } from "@/offline/queryStore/entryId";
import type { FoundSpace } from "./readSpace";

/** Bytes that one preload may store; the rest is for what screens pin. */
export const PRELOAD_BUDGET = CACHE_PINNED_BUDGET - 512 * 1024;

const sizeOf = (value: unknown) => (value === undefined ? 0 : utf8Length(JSON.stringify(value)));

/** The first items, as many as remain once `excess` bytes are gone. Their size is an estimate, in proportion. */
export function trimTo<Item>(items: Item[], size: number, excess: number): { items: Item[]; size: number } {
  if (excess <= 0 || items.length === 0) return { items, size };
  if (size <= excess) return { items: [], size: 0 };
  const count = Math.floor(items.length * (1 - excess / size));
  return { items: items.slice(0, count), size: Math.ceil((size * count) / items.length) };
}

/** The customers and products that fit. Customers give way first, then products; nothing else is ever cut. */
export function fitting({ till, products, customers, invoices, journals }: FoundSpace) {
  const records = [products, customers, invoices].map((paged) => paged && [paged.pages, paged.etags]);
  const fixed = sizeOf([till, invoices?.items, journals, records]);
  const productBytes = sizeOf(products?.items);
  const customerBytes = sizeOf(customers?.items);
  const excess = fixed + productBytes + customerBytes - PRELOAD_BUDGET;
  const keptCustomers = trimTo(customers?.items ?? [], customerBytes, excess);
  const excessLeft = fixed + productBytes + keptCustomers.size - PRELOAD_BUDGET;
  return {
    customers: keptCustomers.items,
    products: trimTo(products?.items ?? [], productBytes, excessLeft).items,
  };
}
