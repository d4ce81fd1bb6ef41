import Archive from "lucide-react-native/icons/archive";
import { useTranslations } from "use-intl";
import { type OfflineReviewEntry, offlineReviewDismissSchema } from "@/contract/offlineReview";
import { FormSheet, FormText, type SheetState } from "@/erp/framework";
import { useReviewVerbs } from "./useReviewVerbs";

/** Files an entry that won't be recorded, with the reason why. */
export function DismissSheet({ space, sheet }: { space: string; sheet: SheetState<OfflineReviewEntry> }) {
  const t = useTranslations("erp.caisse.review");
  const { decide } = useReviewVerbs(space, sheet.subject);
  return (
    <FormSheet
      sheet={sheet}
      texts="erp.caisse.review"
      title={t(sheet.subject?.kind === "invoice_payment" ? "dismissPayment" : "dismiss")}
      icon={Archive}
      schema={offlineReviewDismissSchema}
      initial={() => ({ note: "" })}
      errorText={() => t("noteRequired")}
      submitLabel={() => t("confirmDismiss")}
      send={(body) => decide({ key: "dismiss", body, done: t("dismissed"), throws: true })}
    >
      {(form) => <FormText form={form} name="note" kind="long" required />}
    </FormSheet>
  );
}
