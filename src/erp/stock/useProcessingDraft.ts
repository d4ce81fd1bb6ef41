import { skipToken, useQuery } from "@tanstack/react-query";
import { createContext, useEffect, useState } from "react";
import type { StockOperation } from "@/contract/stock";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { stockKey } from "./data";
import type { ProcessingDraft } from "./processing";

export const draftKey = (space: string, id: number) => stockKey(space, "draft", id);
export const readDraft = (space: string, id: number) => queryClient.getQueryData<ProcessingDraft>(draftKey(space, id));

const NOTHING: ProcessingDraft = {};

/** For the rows: a long list hands them its data a moment after it changed, and a key pressed meanwhile would be lost. */
export const DraftContext = createContext(NOTHING);

/**
 * What was typed lies in the cache, and so on the phone: it outlives the screen, the network and the app.
 * The screen shows a copy of its own: the cache too tells of a change a moment later.
 */
export function useProcessingDraft(space: string, id: number) {
  const key = draftKey(space, id);
  // No catalogue that is read meanwhile, and no other space, takes its room.
  const { data: kept = NOTHING } = useQuery<ProcessingDraft>({
    queryKey: key,
    queryFn: skipToken,
    meta: { pinned: true, typed: true },
  });
  const [own, setOwn] = useState<ProcessingDraft>();
  const replace = (whole: ProcessingDraft | undefined) => {
    setOwn(whole ?? NOTHING);
    putAnswer(key, whole);
  };
  return {
    draft: own ?? kept,
    change: (quantities: ProcessingDraft) => replace({ ...readDraft(space, id), ...quantities }),
    replace,
  };
}

/** Nothing else takes it from the phone, and a colleague may have closed the operation. */
export function useDraftEnd(space: string, id: number, state?: StockOperation["state"]): void {
  const isOver = state === "done" || state === "cancel";
  useEffect(() => {
    if (isOver) putAnswer(draftKey(space, id), undefined);
  }, [space, id, isOver]);
}
