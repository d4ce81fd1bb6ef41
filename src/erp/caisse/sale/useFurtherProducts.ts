import { useState } from "react";
import type { CaisseProduct } from "@/contract/caisse";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import { useCaisseProducts } from "../data";
import { matching } from "./findProducts";
import type { Till } from "./useTill";

type Found = { sought: string; answer?: CaisseProduct[]; products: CaisseProduct[] };
const NOTHING: Found = { sought: "", products: [] };

/** What still fits with another letter. The space finds the words apart too. */
const stillFitting = ({ products }: Found, sought: string) =>
  sought.split(" ").reduce((left, word) => matching(left, word), products);

/** What is seen keeps its place: somebody may be about to tap it. */
function inPlace(seen: CaisseProduct[], answer: CaisseProduct[]): CaisseProduct[] {
  const findIn = (products: CaisseProduct[], { id }: CaisseProduct) => products.find((one) => one.id === id);
  return [...seen.map((one) => findIn(answer, one) ?? one), ...answer.filter((one) => !findIn(seen, one))];
}

/** A register with very many products holds only some of them on the phone: the space looks for what is sought among all. */
export function useFurtherProducts({ space, configId, catalog, online }: Till, typed: string) {
  const sought = typed.trim();
  const q = useDebounced(sought);
  const isPartial = !!catalog?.truncated && sought !== "";
  const isAsked = isPartial && online;
  const query = useCaisseProducts(space, configId, q, isAsked && q !== "");
  const answer = isPartial && q === sought ? query.data?.items : undefined; // also once the network is away
  const [last, setLast] = useState(NOTHING);
  const seen = sought === last.sought ? last.products : stillFitting(last, sought);
  if (answer && answer !== last.answer) setLast({ sought, answer, products: inPlace(seen, answer) });
  if (!isPartial && last !== NOTHING) setLast(NOTHING); // the next search shows the prices of then
  const isAwaited = isAsked && !answer && (q !== sought || query.isFetching);
  return {
    found: answer ? last.products : seen,
    isAwaited,
    retry: isAsked && !answer && !isAwaited ? () => void query.refetch() : undefined,
    /** Nothing that is sought lies in the space alone, which gives only so many at a time. */
    isAll: !isPartial || answer?.length === 0,
  };
}
