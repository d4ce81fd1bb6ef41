import { skipToken, useQuery } from "@tanstack/react-query";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";
import { stockKey } from "./data";
import type { ProcessingDraft } from "./processing";

export const draftKey = (space: string, id: number) => stockKey(space, "draft", id);
export const readDraft = (space: string, id: number) => queryClient.getQueryData<ProcessingDraft>(draftKey(space, id));

const NOTHING: ProcessingDraft = {};

/** What was typed lies in the cache, and so on the phone: it outlives the screen, the network and the app. */
export function useProcessingDraft(space: string, id: number) {
  const key = draftKey(space, id);
  // Pinned: no catalogue that is read meanwhile takes its room.
  const { data: draft = NOTHING } = useQuery<ProcessingDraft>({
    queryKey: key,
    queryFn: skipToken,
    meta: { pinned: true },
  });
  return {
    draft,
    change: (quantities: ProcessingDraft) => putAnswer(key, { ...readDraft(space, id), ...quantities }),
    replace: (whole: ProcessingDraft | undefined) => putAnswer(key, whole),
  };
}
