import { erpRead } from "@/offline/reads";

/** What was taken offline and could not be booked: all of it for who may review it, else one's own. */
export type OfflineReview = { canReview: boolean; toReview: unknown[]; toCheck: unknown[]; mine: unknown[] };
type ReviewKind = "pos_order" | "invoice_payment";

export const offlineReviewRead = (space: string, kind: ReviewKind, when = true) =>
  erpRead<OfflineReview>(space, ["offline-review", kind], "offline/review", {
    params: { kind },
    when,
    fresh: 60_000,
  });
