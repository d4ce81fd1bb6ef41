import Undo2 from "lucide-react-native/icons/undo-2";
import { useTranslations } from "use-intl";
import { type InvoiceDetail, type InvoiceRefundInput, invoiceRefundSchema } from "@/contract/facturation";
import { todayIso } from "@/core/dates";
import { FormDate, FormSheet, FormText, openRecord, type SheetState, type Verbs } from "@/erp/framework";

type RefundSheetProps = { sheet: SheetState; space: string; reference: string | null; verbs: Verbs<InvoiceDetail> };

/** Asks for a credit note of the whole invoice. */
export function RefundSheet({ sheet, space, reference, verbs }: RefundSheetProps) {
  const t = useTranslations("erp.facturation");
  const openNote = (note?: { id: number }) => note && openRecord(space, "invoice", note.id);
  return (
    <FormSheet<{ reason: string; date: string }, InvoiceRefundInput>
      sheet={sheet}
      texts="erp.facturation.refund"
      description={reference ? t("refund.description", { reference }) : undefined}
      icon={Undo2}
      schema={invoiceRefundSchema}
      initial={() => ({ reason: "", date: todayIso() })}
      body={({ reason, date }) => ({ date, ...(reason.trim() && { reason }) })}
      send={(body) =>
        verbs.run({ key: "refund", body, makes: true, record: false, done: t("invoice.refunded"), after: openNote })
      }
    >
      {(form) => (
        <>
          <FormText form={form} name="reason" />
          <FormDate form={form} name="date" required />
        </>
      )}
    </FormSheet>
  );
}
