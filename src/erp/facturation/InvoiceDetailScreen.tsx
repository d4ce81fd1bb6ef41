import { useTranslations } from "use-intl";
import type { InvoiceDetail } from "@/contract/facturation";
import { useDates } from "@/core/dates";
import {
  DocumentSlip,
  RecordScreen,
  StateScreen,
  StatusBar,
  useErpContext,
  useRights,
  useSheet,
  useVerbs,
} from "@/erp/framework";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { DuplicateBills } from "./DuplicateBills";
import { isDue, useInvoice, useInvoiceStatus } from "./data";
import { documentKeys } from "./documentKind";
import { InvoiceMore } from "./InvoiceMore";
import { lessQueued } from "./offlinePayments";
import { PaymentSheet } from "./PaymentSheet";
import { RefundSheet } from "./RefundSheet";
import { permissionsOf, useInvoiceActions } from "./useInvoiceActions";

export function InvoiceDetailScreen() {
  const t = useTranslations("erp.facturation.invoice");
  const states = useTranslations("erp.facturation.status");
  const record = useInvoice();
  const { space } = record;
  const verbs = useVerbs(record);
  const paying = useSheet();
  const refunding = useSheet();
  const rights = useRights(space, "facturation").data;
  const cdfRate = useErpContext(space).data?.company.cdfRate;
  const outbox = useOutbox();
  const invoice = record.data && lessQueued(record.data, outbox, record.path, cdfRate);
  const may = permissionsOf(invoice, rights, record.pending);
  const actions = useInvoiceActions({ record, invoice, verbs, may, pay: paying.open, refund: refunding.open });
  if (!invoice) return <StateScreen record={record} label={t("label")} rows={5} />;

  const { status, reference } = invoice;
  // Paid in full by a payment whose answer was lost, the invoice is read again beneath the sheet, which stays to tell.
  const showsPayment = may.pay || (paying.visible && !!rights?.pay);
  return (
    <RecordScreen
      record={record}
      title={t(documentKeys(invoice).label)}
      actions={actions}
      head={
        <StatusBar
          steps={[
            { key: "draft", label: states("draft") },
            { key: "posted", label: t("stepPosted") },
          ]}
          current={status === "draft" ? "draft" : "posted"}
          off={status === "cancel" && { key: status, label: states("cancel") }}
        />
      }
    >
      <DuplicateBills space={space} invoice={invoice} />
      <InvoiceSlip invoice={invoice} />
      <InvoiceMore invoice={invoice} />
      {showsPayment && (
        <PaymentSheet
          sheet={paying}
          record={record}
          invoice={invoice}
          cdfRate={cdfRate}
          verbs={verbs}
          mayWait={may.payOffline}
        />
      )}
      {(may.refund || refunding.visible) && (
        <RefundSheet sheet={refunding} space={space} reference={reference} verbs={verbs} />
      )}
    </RecordScreen>
  );
}

function InvoiceSlip({ invoice }: { invoice: InvoiceDetail }) {
  const t = useTranslations("erp.facturation.invoice");
  const statusOf = useInvoiceStatus();
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { status, side, kind, partner, invoiceDate, dueDate, total, residual: left, paymentTerm } = invoice;
  const isLate = status === "overdue";
  // Paid in full on this phone, the status is still that of before: the row says that nothing is left to ask for.
  const isPaidHere = left.amount === 0 && isDue(invoice);
  const isPartPaid = status !== "draft" && (left.amount > 0 || isPaidHere) && left.amount < total.amount;
  return (
    <DocumentSlip
      {...invoice}
      kind={t(documentKeys(invoice).kind)}
      partyLabel={t(side)}
      party={partner.name}
      status={statusOf(invoice)}
      dates={[
        { label: t("issued"), value: dates.short(invoiceDate) || t("notIssued"), isWords: !invoiceDate },
        {
          label: t("due"),
          value: kind === "refund" ? "" : dates.short(dueDate),
          tone: isLate ? "attention" : undefined,
        },
      ]}
      untaxedLabel={t("untaxed")}
      totalLabel={t("total")}
      after={
        isPartPaid && (
          <LeaderRow
            strong
            label={t("residual")}
            value={format(left.amount, left.currency)}
            detail={cdf(left)}
            valueColor={isLate ? colors.crimson : undefined}
          />
        )
      }
      note={paymentTerm ? `${t("paymentTerm")} : ${paymentTerm}` : undefined}
    />
  );
}
