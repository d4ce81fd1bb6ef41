import { renderHook } from "@testing-library/react-native";
import type { OfflineReviewEntry } from "@/contract/offlineReview";
import { MESSAGES } from "@/messages";
import { withTexts } from "@/ui/testing/withTexts";
import { useExplanation } from "./useExplanation";

const { errors, erp } = MESSAGES.fr;
const { unknownReason, refusedOther } = erp.caisse.review;
const because = (detail: string) => `${errors.invoice_offline_refused} Motif : ${detail}`;

test.each<[string, Partial<OfflineReviewEntry>, string]>([
  ["a payment's reason", { reason: "invoice_paid" }, errors.invoice_offline_invoice_paid],
  ["a sale's reason", { kind: "pos_order", reason: "amount_gap" }, errors.caisse_offline_amount_gap],
  ["a reason without a text", { reason: "new_reason" }, unknownReason],
  ["refused, and why", { reason: "refused", detail: "validation_failed" }, because(errors.validation_failed)],
  ["refused for a reason without a text", { reason: "refused", detail: "new_code" }, because(refusedOther)],
  ["remarks", { flags: ["late", "new_flag"] }, `${errors.caisse_offline_flag_late} new_flag`],
])("%s", (_, entry, text) => {
  const { result } = renderHook(() => useExplanation(), { wrapper: withTexts() });
  expect(result.current({ kind: "invoice_payment", reason: null, detail: null, flags: [], ...entry })).toBe(text);
});
