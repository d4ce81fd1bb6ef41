import type { QueryClient } from "@tanstack/react-query";
import type { PreloadedCustomer } from "@/contract/preload";
import { foldText } from "@/core/foldText";
import { byName } from "./byName";
import { preloadKeys } from "./preloadKeys";

/** The customer search of the till, when the space can't be asked: the words may stand in the name or the city. */
export function searchPreloadedCustomers(client: QueryClient, space: string, text: string, limit = 40) {
  const customers = client.getQueryData<PreloadedCustomer[]>(preloadKeys(space).customers) ?? [];
  const words = foldText(text).split(/\s+/).filter(Boolean);
  const found = words.length
    ? customers.filter(({ name, city }) => {
        const folded = foldText(`${name} ${city ?? ""}`);
        return words.every((word) => folded.includes(word));
      })
    : [...customers].sort(byName);
  const items = found.slice(0, limit).map(({ id, name, city }) => ({ id, name, phone: null, city }));
  return { items, total: found.length, offset: 0, limit };
}
