import CircleCheck from "lucide-react-native/icons/circle-check";
import FileDown from "lucide-react-native/icons/file-down";
import Mail from "lucide-react-native/icons/mail";
import Pencil from "lucide-react-native/icons/pencil";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import User from "lucide-react-native/icons/user";
import X from "lucide-react-native/icons/x";
import { useTranslations } from "use-intl";
import { isSaleQuotation, type SaleOrder } from "@/contract/ventes";
import {
  type ErpRecord,
  openRecord,
  type RecordAction,
  readNow,
  unchanged,
  useRights,
  useSharePdf,
  useVerbs,
} from "@/erp/framework";
import { toast } from "@/ui/toast";

const REPORT = "sale.report_saleorder";

/** What can be done with an order. A change that waits to be sent holds back the rest. */
export function useOrderActions(record: ErpRecord<SaleOrder>): RecordAction[] {
  const t = useTranslations("erp.ventes.order");
  const { space, data: order, pending } = record;
  const rights = useRights(space, "ventes").data;
  const verbs = useVerbs(record);
  const pdf = useSharePdf(space);
  if (!order) return [];

  const { id, reference, state, invoiceStatus, locked, partner, partnerEmail: email } = order;
  const mayWrite = !!rights?.write && !pending;
  const isQuotation = isSaleQuotation(state);
  const document = isQuotation ? "Quotation" : "Order";
  return [
    {
      ...verbs.action({
        key: "confirm",
        check: () => unchanged(record, (read) => read),
        wasApplied: async () => (await readNow(record)).state === "sale",
        done: (sent) => t("confirmed", { reference: sent.reference }),
        saved: t("confirmed", { reference }),
      }),
      label: t("confirm"),
      icon: CircleCheck,
      tone: "primary",
      confirm: { title: t("confirmTitle"), message: t("confirmBody", { reference }), confirmLabel: t("confirm") },
      hidden: !isQuotation || !mayWrite,
    },
    {
      ...verbs.action({ key: "invoice", makes: true, done: t("invoiced") }),
      label: t("invoice"),
      icon: ReceiptText,
      tone: "primary",
      confirm: { title: t("invoiceTitle"), message: t("invoiceBody", { reference }), confirmLabel: t("invoice") },
      hidden: state !== "sale" || invoiceStatus !== "to_invoice" || !mayWrite,
    },
    {
      ...verbs.action({ key: "draft", done: t("drafted", { reference }) }),
      label: t("draft"),
      icon: RotateCcw,
      tone: "primary",
      hidden: state !== "cancel" || !mayWrite,
    },
    {
      key: "edit",
      label: t("edit"),
      icon: Pencil,
      hidden: !isQuotation || !mayWrite,
      onPress: () => openRecord(space, "order", id, "modifier"),
    },
    {
      ...verbs.action<{ order: SaleOrder; email: string }>({
        key: "send",
        makes: "email",
        record: (sent) => sent.order,
        done: (sent) => t("sent", { email: sent.email }),
        saved: t("sent", { email: email ?? "" }),
      }),
      label: t("send"),
      icon: Mail,
      hidden: !isQuotation || !mayWrite,
      ...(email
        ? {
            confirm: {
              title: t("sendTitle"),
              message: t("sendBody", { reference, email }),
              confirmLabel: t("sendAction"),
            },
          }
        : { onPress: () => toast.show({ message: t("sendNoEmail") }) }),
    },
    {
      key: "share",
      label: t("share"),
      icon: FileDown,
      network: "required",
      loading: pdf.busy,
      onPress: () => pdf.share(REPORT, id, reference, t("shareFailed")),
    },
    {
      key: "customer",
      label: t("openCustomer"),
      icon: User,
      onPress: () => openRecord(space, "contact", partner.id),
    },
    {
      ...verbs.action({ key: "cancel", done: t(`cancelled${document}`, { reference }) }),
      label: t(`cancel${document}`),
      icon: X,
      tone: "danger",
      confirm: {
        title: t(`cancel${document}Title`),
        message: t(`cancel${document}Body`, { reference }),
        confirmLabel: t(`cancel${document}`),
      },
      hidden: state === "cancel" || locked || !mayWrite,
    },
  ];
}
