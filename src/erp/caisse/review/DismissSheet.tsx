import Archive from "lucide-react-native/icons/archive";
import { useTranslations } from "use-intl";
import { type OfflineReviewEntry, offlineReviewDismissSchema } from "@/contract/offlineReview";
import { FormSheet, FormText, offlineReviewKey, type SheetState } from "@/erp/framework";
import { refreshed } from "@/offline/reads";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useReviewVerbs } from "./useReviewVerbs";

/** Files an entry that won't be recorded, with the reason why. */
export function DismissSheet({ space, sheet }: { space: string; sheet: SheetState<OfflineReviewEntry> }) {
  const t = useTranslations("erp.caisse.review");
  const { format } = useMoneyFormat();
  const { id, kind = "pos_order", amount = 0, currency } = sheet.subject ?? {};
  const verbs = useReviewVerbs(space, kind);
  const dismiss = (body: object) =>
    verbs.run({ key: "dismiss", path: `${id}/dismiss`, body, record: false, done: t("dismissed"), throws: true });
  return (
    <FormSheet
      sheet={sheet}
      texts="erp.caisse.review"
      title={t(kind === "invoice_payment" ? "dismissPayment" : "dismiss")}
      description={t("dismissLoses", { amount: format(amount, currency || "USD") })}
      icon={Archive}
      schema={offlineReviewDismissSchema}
      initial={() => ({ note: "" })}
      errorText={() => t("noteRequired")}
      submitLabel={() => t("confirmDismiss")}
      send={(body) =>
        dismiss(body).catch((failure) => {
          void refreshed(offlineReviewKey(space, kind)); // somebody else may have settled it
          throw failure;
        })
      }
    >
      {(form) => <FormText form={form} name="note" kind="long" required />}
    </FormSheet>
  );
}
