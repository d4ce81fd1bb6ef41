import type { OfflineReviewEntry, OfflineReviewKind } from "@/contract/offlineReview";
import { offlineReviewKey, useVerbs } from "@/erp/framework";

/** What a manager decides about entries. Their place is the whole list: it is read again before the next decision. */
export const useReviewVerbs = (space: string, kind: OfflineReviewKind) =>
  useVerbs<OfflineReviewEntry>({
    path: `/erp/${space}/offline/review`,
    key: offlineReviewKey(space, kind),
    refresh: [
      ["erp", space, "caisse"],
      ["erp", space, "facturation"],
    ],
  });
