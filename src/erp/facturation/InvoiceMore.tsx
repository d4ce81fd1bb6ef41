import Undo2 from "lucide-react-native/icons/undo-2";
import { useTranslations } from "use-intl";
import type { InvoiceDetail, InvoiceStatus } from "@/contract/facturation";
import { useDates } from "@/core/dates";
import { Facts, RecordLinks, RowGroup } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useInvoiceStatus } from "./data";

/** What lies beneath the document: related records, payments, references. */
export function InvoiceMore({ invoice }: { invoice: InvoiceDetail }) {
  const t = useTranslations("erp.facturation.invoice");
  const statusOf = useInvoiceStatus();
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { side, links, payments, origin, customerRef, note } = invoice;
  const isVendor = side === "vendor";
  const paymentsTitle = t(isVendor ? "paymentsOut" : "payments");
  const stateAs = (kind: InvoiceDetail["kind"]) => (status: string) =>
    statusOf({ status: status as InvoiceStatus, side, kind }).label || undefined;
  return (
    <>
      <RecordLinks
        links={links}
        targets={{
          origin: { to: isVendor ? "purchase" : "order", label: (count) => t("linkOrigin", { count }) },
          refunds: {
            to: "invoice",
            icon: Undo2,
            label: (count) => t("linkRefunds", { count }),
            state: stateAs("refund"),
          },
          reversed: { to: "invoice", label: () => t("linkReversed"), state: stateAs("invoice") },
        }}
      />
      <RowGroup title={paymentsTitle} inset={16}>
        {payments.map(({ id, journal, date, reference, amount }, index) => (
          <ListRow
            key={id ?? `n${index}`}
            title={journal ?? paymentsTitle}
            meta={dots(dates.short(date), reference)}
            value={format(amount.amount, amount.currency)}
            valueCaption={cdf(amount)}
            valueCaptionMono
          />
        ))}
      </RowGroup>
      <Facts
        rows={[
          { label: t("origin"), value: !links?.some(({ key, count }) => key === "origin" && count > 0) && origin },
          { label: t(isVendor ? "vendorRef" : "customerRef"), value: customerRef },
          { label: t("note"), value: note },
        ]}
      />
    </>
  );
}
