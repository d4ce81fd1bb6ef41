import CircleCheck from "lucide-react-native/icons/circle-check";
import FileDown from "lucide-react-native/icons/file-down";
import Mail from "lucide-react-native/icons/mail";
import Pencil from "lucide-react-native/icons/pencil";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import Undo2 from "lucide-react-native/icons/undo-2";
import User from "lucide-react-native/icons/user";
import Wallet from "lucide-react-native/icons/wallet";
import X from "lucide-react-native/icons/x";
import { useTranslations } from "use-intl";
import type { InvoiceDetail } from "@/contract/facturation";
import type { AppRights } from "@/contract/fields";
import {
  type ErpRecord,
  openRecord,
  type RecordAction,
  readNow,
  unchanged,
  useSharePdf,
  type Verbs,
} from "@/erp/framework";
import { toast } from "@/ui/toast";
import { isDue } from "./data";

const REPORT = "account.report_invoice_with_payments";

const isPosted = ({ status }: InvoiceDetail) => status !== "draft" && status !== "cancel";

/** What the person may do with the invoice as the phone shows it. A change that waits to be sent holds back the rest. */
export function permissionsOf(invoice: InvoiceDetail | undefined, rights: AppRights | undefined, isPending: boolean) {
  if (!invoice || isPending) return { isFree: false, write: false, pay: false, payOffline: false, refund: false };
  const { kind, side, residual } = invoice;
  const isRefund = kind === "refund";
  const write = !!rights?.post;
  return {
    isFree: true,
    write,
    pay: !!rights?.pay && !isRefund && isDue(invoice) && residual.amount > 0,
    payOffline: !!rights?.offlinePay && side === "customer" && !isRefund,
    refund: write && !isRefund && isPosted(invoice),
  };
}

type InvoiceActionsOptions = {
  record: ErpRecord<InvoiceDetail>;
  invoice?: InvoiceDetail; // as the phone shows it
  verbs: Verbs<InvoiceDetail>;
  may: ReturnType<typeof permissionsOf>;
  pay(): void;
  refund(): void;
};

export function useInvoiceActions(options: InvoiceActionsOptions): RecordAction[] {
  const { record, invoice, verbs, may, pay, refund } = options;
  const { space } = record;
  const t = useTranslations("erp.facturation.invoice");
  const pdf = useSharePdf(space);
  if (!invoice) return [];
  const { id, status, side, kind, partner, partnerEmail: email, editable, canResetToDraft } = invoice;
  const reference = invoice.reference ?? "";
  const isDraft = status === "draft";
  // Whoever does something with a credit note mustn't read that it happens to the invoice: that one stays due.
  const suffix = kind === "refund" ? "Refund" : "";
  const ask = (key: "post" | "postRefund" | "resetDraft" | "cancel") => ({
    title: t(`${key}Title`),
    message: t(`${key}Body`),
    confirmLabel: t(key),
  });
  const send = verbs.action<{ invoice: InvoiceDetail; email: string }>({
    key: "send",
    makes: "email",
    record: (sent) => sent.invoice,
    done: (sent) => t(`sent${suffix}`, { email: sent.email }),
    saved: t(`sent${suffix}`, { email: email ?? "" }),
  });
  return [
    {
      key: "pay",
      label: t("pay"),
      icon: Wallet,
      tone: "primary",
      network: may.payOffline ? "queue" : "required",
      hidden: !may.pay,
      onPress: pay,
    },
    {
      ...verbs.action({
        key: "post",
        check: () => unchanged(record, (read) => read),
        wasApplied: async () => isPosted(await readNow(record)),
        done: (sent) => t(`posted${suffix}`, { reference: sent.reference ?? "" }),
      }),
      label: t(`post${suffix}`),
      icon: CircleCheck,
      tone: "primary",
      confirm: ask(`post${suffix}`),
      hidden: !isDraft || !may.write,
    },
    {
      key: "edit",
      label: t("edit"),
      icon: Pencil,
      hidden: !editable || !may.write,
      onPress: () => openRecord(space, "invoice", id, "modifier"),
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
      ...send,
      label: t("send"),
      icon: Mail,
      hidden: isDraft || status === "cancel" || side === "vendor" || !may.isFree,
      ...(email
        ? {
            confirm: {
              title: t(`send${suffix}Title`),
              message: t(`send${suffix}Body`, { reference, email }),
              confirmLabel: t(`send${suffix}Action`),
            },
          }
        : { onPress: () => toast.show({ message: t("sendNoEmail") }) }),
    },
    { key: "refund", label: t("refund"), icon: Undo2, network: "required", hidden: !may.refund, onPress: refund },
    {
      ...verbs.action({ key: "draft", done: t(`resetDone${suffix}`) }),
      label: t("resetDraft"),
      icon: RotateCcw,
      confirm: { ...ask("resetDraft"), message: t(`resetDraftBody${suffix}`) },
      hidden: !canResetToDraft || !may.write,
    },
    {
      key: "partner",
      label: t(side === "vendor" ? "openVendor" : "openCustomer"),
      icon: User,
      onPress: () => openRecord(space, "contact", partner.id),
    },
    {
      ...verbs.action({ key: "cancel", done: t(`cancelled${suffix}`) }),
      label: t(`cancel${suffix}`),
      icon: X,
      tone: "danger",
      confirm: { ...ask("cancel"), confirmLabel: t(`cancel${suffix}`) },
      hidden: !isDraft || !may.write,
    },
  ];
}
