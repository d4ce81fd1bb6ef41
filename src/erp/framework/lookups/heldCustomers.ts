import type { LookupPage, LookupScope } from "@/contract/lookup";
import type { PreloadedCustomer } from "@/contract/preload";
import { byName } from "@/offline/preload/byName";
import { preloadKeys } from "@/offline/preload/preloadKeys";
import { queryClient } from "@/offline/queryClient";

const pages = new WeakMap<PreloadedCustomer[], LookupPage>();

/** The customers that the phone holds for the till, until their table is read: a quotation begins without a network too. */
export function heldCustomers(space: string, { kind, filter }: LookupScope): LookupPage | undefined {
  const held =
    kind === "partner" && filter === "customer"
      ? queryClient.getQueryData<PreloadedCustomer[]>(preloadKeys(space).customers)
      : undefined;
  if (!held?.length) return undefined;
  const known = pages.get(held);
  if (known) return known;
  const items = [...held].sort(byName).map(({ id, name, city }) => ({ id, label: name, detail: city }));
  const page = { items, more: true }; // perhaps not all: the space is asked as well
  pages.set(held, page);
  return page;
}
