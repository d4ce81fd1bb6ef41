import CloudOff from "lucide-react-native/icons/cloud-off";
import Wallet from "lucide-react-native/icons/wallet";
import { useTranslations } from "use-intl";
import { type InvoiceDetail, type InvoicePaymentInput, invoicePaymentSchema } from "@/contract/facturation";
import { todayIso } from "@/core/dates";
import { useErrorText } from "@/core/errorText";
import {
  type ErpRecord,
  FormChoice,
  FormDate,
  FormMoney,
  FormSheet,
  FormText,
  PendingWriteNote,
  type SheetState,
  useAsOpened,
  type Verbs,
} from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { AlertNote } from "@/ui/AlertNote";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { enqueueOfflinePayment } from "./offlinePayments";
import { usePaymentJournals } from "./usePaymentJournals";

type PaymentSheetProps = {
  sheet: SheetState;
  record: ErpRecord<InvoiceDetail>;
  invoice: InvoiceDetail; // as the phone shows it
  cdfRate?: number | null;
  verbs: Verbs<InvoiceDetail>;
  mayWait: boolean; // taken without the network, it is kept on the phone
};
type PaymentValues = { amount: number | null; journalId: number; date: string; memo: string };

export function PaymentSheet({ sheet, record, cdfRate, verbs, mayWait, ...props }: PaymentSheetProps) {
  const t = useTranslations("erp.facturation.payment");
  const errorText = useErrorText();
  const { format } = useMoneyFormat();
  const { online } = useConnectivity();
  const invoice = useAsOpened(sheet.visible, props.invoice);
  const { amount: left, currency } = invoice.residual;
  const { status, journals, fallback, remember } = usePaymentJournals(record.space, sheet.visible);
  const isVendor = invoice.side === "vendor";
  const written = (amount: number | null) => ({ amount: format(amount || 0, currency) });
  // A payment without an answer may have been booked: only the same one may go again, and only online.
  const held = verbs.unanswered("payments");
  const isKept = !online && mayWait && !held && verbs.running !== "payments";

  const keep = async (payment: InvoicePaymentInput, opening: string): Promise<boolean> => {
    const label = t("offlineLabel", { ...written(payment.amount), ref: invoice.reference ?? "" });
    try {
      await enqueueOfflinePayment(record, invoice, payment, label, opening);
    } catch (failure) {
      toast.show({ message: errorText(failure), tone: "danger" });
      return false;
    }
    toast.show({ message: t("offlineQueued", written(payment.amount)), tone: "success" });
    return true;
  };
  const send = async (payment: InvoicePaymentInput, opening: string): Promise<boolean> => {
    const done = t("done", written(payment.amount));
    const isTaken = isKept
      ? await keep(payment, opening)
      : !!(await verbs.run({ key: "payments", body: payment, makes: "payment", done }));
    remember(payment.journalId);
    return isTaken;
  };
  const initial = (): PaymentValues => ({
    amount: left,
    journalId: 0,
    date: todayIso(),
    memo: "",
    ...(held?.body as Partial<PaymentValues> | undefined),
  });
  return (
    <FormSheet<PaymentValues, InvoicePaymentInput>
      sheet={sheet}
      texts="erp.facturation.payment"
      description={t("description", written(left))}
      icon={Wallet}
      network={isKept ? "queue" : "required"}
      schema={invoicePaymentSchema}
      initial={initial}
      body={({ memo, ...values }) => ({
        ...values,
        amount: values.amount ?? 0,
        journalId: values.journalId || fallback?.id,
        ...(memo?.trim() && { memo }),
      })}
      errorText={(path) => (path === "amount" ? t("needAmount") : path === "journalId" ? t("needJournal") : undefined)}
      submitLabel={({ amount }) => t("submit", written(amount))}
      blocked={({ amount }) => !amount || status === "unknown" || (isKept && amount > left)}
      send={send}
    >
      {(form, { amount }) => (
        <>
          <FormMoney
            form={form}
            name="amount"
            text={isVendor ? "amountOut" : "amount"}
            currency={currency}
            cdfRate={cdfRate}
            required
            disabled={!!held}
          />
          {held ? (
            <PendingWriteNote label={t("unanswered")} />
          ) : (
            <Difference amount={amount} left={left} isVendor={isVendor} isKept={isKept} written={written} />
          )}
          {status === "unknown" ? (
            <AlertNote icon={CloudOff} title={t("journalsUnknown")} />
          ) : (
            <FormChoice
              form={form}
              name="journalId"
              text={isVendor ? "journalOut" : "journal"}
              required
              disabled={!!held || !journals.length}
              hint={status === "kept" ? t("journalKept") : ""}
              fallback={fallback?.id}
              options={journals.map(({ id, name, type }) => ({
                value: id,
                label: name,
                description: t(`journals.${type}`),
              }))}
            />
          )}
          {!isKept && <FormDate form={form} name="date" max="today" required disabled={!!held} />}
          <FormText form={form} name="memo" disabled={!!held} />
        </>
      )}
    </FormSheet>
  );
}

type DifferenceProps = {
  amount: number | null;
  left: number;
  isVendor: boolean;
  isKept: boolean;
  written: (amount: number) => { amount: string };
};

/** What becomes of the difference to what is due. */
function Difference({ amount, left, isVendor, isKept, written }: DifferenceProps) {
  const t = useTranslations("erp.facturation.payment");
  if (!amount || amount === left) return null;
  const isTooMuch = amount > left;
  const text = isTooMuch
    ? t(isKept ? "offlineMore" : isVendor ? "amountMoreVendor" : "amountMore")
    : t(isVendor ? "amountPartialVendor" : "amountPartial", written(left - amount));
  return (
    <T variant="caption" color={isTooMuch && isKept ? colors.crimson : colors.mutedForeground} aria-live="polite">
      {text}
    </T>
  );
}
