import { useTranslations } from "use-intl";
import type { InvoiceSummary } from "@/contract/facturation";
import { useDates } from "@/core/dates";
import { openRecord } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { isDue, useInvoiceStatus } from "./data";

export function InvoiceRow({ space, invoice }: { space: string; invoice: InvoiceSummary }) {
  const t = useTranslations("erp.facturation.list");
  const documents = useTranslations("erp.facturation.invoice");
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { label, tone } = useInvoiceStatus()(invoice);
  const { id, kind, partner, reference, invoiceDate, dueDate, total, residual: left } = invoice;
  const unnumbered = kind === "refund" ? documents("refundLabel") : undefined; // else it would pass for an invoice
  const isOpen = isDue(invoice);
  const isPartPaid = isOpen && left.amount > 0 && left.amount < total.amount;
  return (
    <ListRow
      title={partner.name}
      meta={reference ? dots(reference, !isOpen && dates.list(invoiceDate)) : unnumbered}
      subtitle={isOpen && dueDate ? t("due", { date: dates.dayMonth(dueDate) }) : undefined}
      value={format(total.amount, total.currency)}
      // Beneath each other: an amount that breaks in two reads as another one.
      valueCaption={
        isPartPaid ? lines(t("left", { amount: format(left.amount, left.currency) }), cdf(left)) : cdf(total)
      }
      valueCaptionMono
      pill={label}
      pillTone={tone}
      onPress={() => openRecord(space, "invoice", id)}
    />
  );
}

const lines = (...texts: (string | undefined)[]) => texts.filter(Boolean).join("\n");
