import { useDebounced } from "@/erp/framework/list/useDebounced";
import { useCaisseProducts } from "../data";
import type { Till } from "./useTill";

/** A register with very many products holds only some of them on the phone: the space looks for what is sought among all. */
export function useFurtherProducts({ space, configId, catalog, online }: Till, typed: string) {
  const sought = typed.trim();
  const q = useDebounced(sought);
  const isPartial = !!catalog?.truncated && sought !== "";
  const isAsked = isPartial && online;
  const { data, isFetching } = useCaisseProducts(space, configId, q, isAsked && q !== "");
  const found = isPartial && q === sought ? data?.items : undefined; // also once the network is away
  return {
    found: found ?? [],
    isAwaited: isAsked && (q !== sought || isFetching),
    isKnown: !isPartial || !!found, // whether there is one
  };
}
