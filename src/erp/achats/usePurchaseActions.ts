import BadgeCheck from "lucide-react-native/icons/badge-check";
import CircleX from "lucide-react-native/icons/circle-x";
import FilePlus2 from "lucide-react-native/icons/file-plus-corner";
import Mail from "lucide-react-native/icons/mail";
import Pencil from "lucide-react-native/icons/pencil";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import Share2 from "lucide-react-native/icons/share-2";
import { useTranslations } from "use-intl";
import type { PurchaseOrder } from "@/contract/achats";
import {
  type ErpRecord,
  openRecord,
  type RecordAction,
  readNow,
  unchanged,
  useErpContext,
  useSharePdf,
  useVerbs,
} from "@/erp/framework";
import { toast } from "@/ui/toast";
import { isRfq } from "./data";

const paperOf = ({ vendorId, total, lines }: PurchaseOrder) => ({
  partner: { id: vendorId },
  total,
  lines: lines.map(({ product, quantity, uom, subtotal }) => ({ label: product, quantity, detail: uom, subtotal })),
});

/** The space says what may be done now. A change that waits to be sent holds back all but the PDF. */
export function usePurchaseActions(record: ErpRecord<PurchaseOrder>): RecordAction[] {
  const t = useTranslations("erp.achats.detail");
  const errors = useTranslations("errors");
  const { space, data: purchase, pending } = record;
  const verbs = useVerbs(record);
  const pdf = useSharePdf(space);
  const hasBilling = useErpContext(space).data?.apps.includes("facturation");
  if (!purchase) return [];

  const { id, reference, state, vendor, vendorEmail: email, invoiceStatus, report } = purchase;
  const isRequest = isRfq(state);
  const sendsFirst = purchase.canSend && state === "draft" && !!email;
  const send: RecordAction = {
    ...verbs.action<{ order: PurchaseOrder; email: string }>({
      key: "send",
      makes: "email",
      record: (sent) => sent.order,
      done: (sent) => t("sent", { reference, email: sent.email }),
      saved: t("sent", { reference, email: email ?? "" }),
    }),
    label: t(state === "sent" ? "resend" : "send"),
    icon: Mail,
    tone: sendsFirst ? "primary" : undefined,
    hidden: !purchase.canSend || pending,
    ...(email
      ? {
          confirm: {
            title: t("sendTitle", { reference }),
            message: t("sendMessage", { email }),
            confirmLabel: t("sendAction"),
          },
        }
      : { onPress: () => toast.show({ message: t("sendNoEmail") }) }),
  };
  const confirm: RecordAction = {
    ...verbs.action({
      key: "confirm",
      check: () => unchanged(record, paperOf),
      async wasApplied() {
        const { state, canConfirm } = await readNow(record);
        return !canConfirm && state !== "cancel";
      },
      done: t("confirmed", { reference }),
    }),
    label: t("confirm"),
    icon: BadgeCheck,
    tone: sendsFirst ? undefined : "primary",
    hidden: !purchase.canConfirm || pending,
    confirm: {
      title: t("confirmTitle", { reference }),
      message: t("confirmMessage", { vendor: vendor ?? "" }),
      confirmLabel: t("confirm"),
    },
  };
  const edit: RecordAction = {
    key: "edit",
    label: t("edit"),
    icon: Pencil,
    hidden: !purchase.canEdit || pending,
    onPress: () => openRecord(space, "purchase", id, "modifier"),
  };
  const cancelLabel = t(isRequest ? "cancelRfq" : "cancelOrder");
  return [
    ...(sendsFirst ? [send, confirm, edit] : [confirm, edit, send]),
    {
      ...verbs.action<{ invoiceId: number }>({
        key: "bill",
        makes: true,
        record: false,
        done: t(hasBilling ? "billed" : "billedNoApp", { reference }),
        saved: errors("idempotency_write_done"),
        after: (bill) => bill && hasBilling && openRecord(space, "invoice", bill.invoiceId),
      }),
      label: t("bill"),
      icon: FilePlus2,
      tone: invoiceStatus === "to_invoice" ? "primary" : undefined,
      hidden: !purchase.canBill || pending,
    },
    {
      ...verbs.action({ key: "draft", done: t("drafted", { reference }) }),
      label: t("draft"),
      icon: RotateCcw,
      tone: "primary",
      hidden: !purchase.canDraft || pending,
    },
    {
      key: "share",
      label: t("share"),
      icon: Share2,
      network: "required",
      loading: pdf.busy,
      onPress: () => pdf.share(report, id, reference),
    },
    {
      ...verbs.action({ key: "cancel", done: t("cancelled", { reference }) }),
      label: cancelLabel,
      icon: CircleX,
      tone: "danger",
      hidden: !purchase.canCancel || pending,
      confirm: {
        title: t("cancelTitle", { reference }),
        message: t(isRequest ? "cancelRfqMessage" : "cancelOrderMessage"),
        confirmLabel: cancelLabel,
      },
    },
  ];
}
