// Sales and payments that were taken without a network: what became of them, and the review of those set aside.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import { fromTexts, text } from "./fields";

export const OFFLINE_REVIEW_KINDS = ["pos_order", "invoice_payment"] as const;
export type OfflineReviewKind = (typeof OFFLINE_REVIEW_KINDS)[number];

export const offlineReviewQuerySchema = fromTexts(
  z.object({ kind: z.enum(OFFLINE_REVIEW_KINDS).default("pos_order") }),
);
/** "rescue": a sale goes into its own session, a payment becomes the customer's advance. "open": the open session. */
export const offlineReviewRecordSchema = z.object({ target: z.enum(["rescue", "open"]).default("rescue") });
export const offlineReviewDismissSchema = z.object({ note: text(500, 3) });
export const offlineEntryKeySchema = z.guid(ERROR_CODES.validationFailed);

/** With `offline_review_failed`, `details.reason` says why: `errors.offline_review_failed_<reason>`. */
export const OFFLINE_REVIEW_ERROR_CODES = [
  "offline_review_not_found",
  "offline_review_already_resolved",
  "offline_review_forbidden",
  "offline_review_failed",
] as const;

export type OfflineReviewEntry = {
  id: number;
  kind: OfflineReviewKind;
  state: "to_review" | "recorded" | "resolved" | "dismissed";
  reference: string | null;
  amount: number;
  currency: string; // may be empty
  author: string;
  receivedAt: string;
  reason: string | null; // why it was not recorded
  detail: string | null; // with the reason "refused": the refusal's code
  flags: string[]; // what was corrected while recording it
  note: string | null; // why it was dismissed
  recordable: boolean;
};
export type OfflineReviewList = {
  canReview: boolean;
  toReview: OfflineReviewEntry[];
  toCheck: OfflineReviewEntry[]; // recorded, with a remark
  mine: OfflineReviewEntry[];
};
export type OfflineEntryStatus = { known: boolean };
