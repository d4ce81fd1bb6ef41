import { useTranslations } from "use-intl";
import type { OfflineReviewEntry } from "@/contract/offlineReview";
import { useGroupTexts } from "@/erp/framework";

const REASONS = { pos_order: "caisse_offline", invoice_payment: "invoice_offline" } as const;

/** Why an entry was not recorded, or what was corrected while it was. */
export function useExplanation() {
  const t = useTranslations("erp.caisse.review");
  const errors = useGroupTexts("errors");
  return ({ kind, reason, detail, flags }: Pick<OfflineReviewEntry, "kind" | "reason" | "detail" | "flags">) => {
    if (!reason) return flags.map((flag) => errors(`caisse_offline_flag_${flag}`) ?? flag).join(" ");
    const why = errors(`${REASONS[kind]}_${reason}`) ?? t("unknownReason");
    if (reason !== "refused" || !detail) return why;
    return `${why} ${t("refusedDetail", { detail: errors(detail) ?? t("refusedOther") })}`;
  };
}
