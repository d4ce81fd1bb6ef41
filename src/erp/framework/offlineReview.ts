import type { OfflineReviewKind, OfflineReviewList } from "@/contract/offlineReview";
import { erpRead } from "@/offline/reads";

export const offlineReviewKey = (space: string, kind: OfflineReviewKind) => ["erp", space, "offline-review", kind];

/** What was taken offline and could not be booked: all of it for who may review it, else one's own. */
export const offlineReviewRead = (space: string, kind: OfflineReviewKind, when = true) =>
  erpRead<OfflineReviewList>(space, ["offline-review", kind], "offline/review", {
    params: { kind },
    when,
    fresh: 60_000,
  });
