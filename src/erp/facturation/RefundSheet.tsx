import Undo2 from "lucide-react-native/icons/undo-2";
import { useTranslations } from "use-intl";
import { type InvoiceDetail, type InvoiceRefundInput, invoiceRefundSchema } from "@/contract/facturation";
import { todayIso } from "@/core/dates";
import {
  FormDate,
  FormSheet,
  FormText,
  openRecord,
  PendingWriteNote,
  type SheetState,
  type Verbs,
} from "@/erp/framework";

type RefundValues = { reason: string; date: string };
type RefundSheetProps = { sheet: SheetState; space: string; reference: string | null; verbs: Verbs<InvoiceDetail> };

/** Asks for a credit note of the whole invoice. */
export function RefundSheet({ sheet, space, reference, verbs }: RefundSheetProps) {
  const t = useTranslations("erp.facturation");
  const openNote = (note?: { id: number }) => note && openRecord(space, "invoice", note.id);
  // One without an answer may have been made: only the same one may be asked for again.
  const held = verbs.unanswered("refund");
  return (
    <FormSheet<RefundValues, InvoiceRefundInput>
      sheet={sheet}
      texts="erp.facturation.refund"
      description={reference ? t("refund.description", { reference }) : undefined}
      icon={Undo2}
      schema={invoiceRefundSchema}
      initial={() => ({ reason: "", date: todayIso(), ...(held?.body as Partial<RefundValues> | undefined) })}
      body={({ reason, date }) => ({ date, ...(reason.trim() && { reason }) })}
      send={(body) =>
        verbs.run({ key: "refund", body, makes: true, record: false, done: t("invoice.refunded"), after: openNote })
      }
    >
      {(form) => (
        <>
          {held && <PendingWriteNote label={t("refund.unanswered")} />}
          <FormText form={form} name="reason" disabled={!!held} />
          <FormDate form={form} name="date" required disabled={!!held} />
        </>
      )}
    </FormSheet>
  );
}
