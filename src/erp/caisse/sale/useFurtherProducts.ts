import { useState } from "react";
import type { CaisseProduct } from "@/contract/caisse";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import { useCaisseProducts } from "../data";
import { matching } from "./findProducts";
import type { Till } from "./useTill";

type Found = { answer?: CaisseProduct[]; products: CaisseProduct[] };
const NOTHING: Found = { products: [] };

/** What was seen already keeps its place before the rest: somebody may be about to tap it. */
function inPlace(answer: CaisseProduct[], seen: CaisseProduct[]): CaisseProduct[] {
  const wasSeen = ({ id }: CaisseProduct) => seen.some((one) => one.id === id);
  return [...answer.filter(wasSeen), ...answer.filter((one) => !wasSeen(one))];
}

/** A register with very many products holds only some of them on the phone: the space looks for what is sought among all. */
export function useFurtherProducts({ space, configId, catalog, online }: Till, typed: string) {
  const sought = typed.trim();
  const q = useDebounced(sought);
  const isPartial = !!catalog?.truncated && sought !== "";
  const query = useCaisseProducts(space, configId, q, isPartial && online && q !== "");
  const answer = isPartial && q === sought ? query.data?.items : undefined; // also once the network is away
  const [last, setLast] = useState(NOTHING);
  const seen = matching(last.products, sought); // with one letter more, until the space has answered
  if (answer && answer !== last.answer) setLast({ answer, products: inPlace(answer, seen) });
  if (!isPartial && last !== NOTHING) setLast(NOTHING); // the next search shows the prices of then
  return {
    found: answer ? last.products : seen,
    awaited: isPartial && online && !answer ? { ...query, data: undefined } : undefined,
    /** Nothing that is sought lies in the space alone, which gives only so many at a time. */
    isAll: !isPartial || answer?.length === 0,
  };
}
