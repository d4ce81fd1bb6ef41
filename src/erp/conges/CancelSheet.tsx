import { useTranslations } from "use-intl";
import { type LeaveRecord, leaveCancelInputSchema } from "@/contract/conges";
import {
  type ErpRecord,
  FormSheet,
  FormText,
  filled,
  leaveScreen,
  type SheetState,
  useAsOpened,
  type Verbs,
} from "@/erp/framework";

type CancelSheetProps = {
  sheet: SheetState;
  record: ErpRecord<LeaveRecord>;
  verbs: Verbs<LeaveRecord>;
  isApproved: boolean; // then the space wants a reason
};

/** Takes back a request, or a leave that was approved already. */
export function CancelSheet({ sheet, record, verbs, ...latest }: CancelSheetProps) {
  const t = useTranslations("erp.conges.detail");
  const isApproved = useAsOpened(sheet.visible, latest.isApproved);
  return (
    <FormSheet<{ reason: string }, { reason?: string }>
      sheet={sheet}
      texts="erp.conges.detail"
      title={t(isApproved ? "cancelTitle" : "withdrawTitle")}
      description={t(isApproved ? "cancelMessage" : "withdrawMessage")}
      tone="danger"
      keep
      submitLabel={() => t(isApproved ? "cancel" : "withdraw")}
      schema={leaveCancelInputSchema}
      initial={() => ({ reason: "" })}
      body={filled}
      blocked={({ reason }) => isApproved && !reason.trim()}
      send={(body) =>
        verbs.run<{ outcome: string }>({
          key: "cancel",
          body,
          record: null,
          done: ({ outcome }) => t(outcome === "withdrawn" ? "withdrawn" : "cancelled"),
          saved: t(isApproved ? "cancelled" : "withdrawn"),
          throws: true,
          after: () => leaveScreen(record.list),
        })
      }
    >
      {(form) => isApproved && <FormText form={form} name="reason" text="cancelReason" kind="long" required />}
    </FormSheet>
  );
}
