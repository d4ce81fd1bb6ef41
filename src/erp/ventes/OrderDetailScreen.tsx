import { useTranslations } from "use-intl";
import { isSaleQuotation, type SaleOrder } from "@/contract/ventes";
import { useDates } from "@/core/dates";
import { DocumentSlip, Facts, RecordLinks, RecordScreen, StateScreen, StatusBar } from "@/erp/framework";
import { useOrder, useSaleStatus } from "./data";
import { useOrderActions } from "./useOrderActions";

export function OrderDetailScreen() {
  const t = useTranslations("erp.ventes.order");
  const links = useTranslations("erp.ventes.links");
  const record = useOrder();
  const actions = useOrderActions(record);
  const order = record.data;
  if (!order) return <StateScreen record={record} label={t("label")} rows={5} />;

  const { state, customerRef, salesperson, note } = order;
  return (
    <RecordScreen
      record={record}
      title={t(isSaleQuotation(state) ? "quotation" : "order")}
      actions={actions}
      head={
        <StatusBar
          steps={(["draft", "sent", "sale"] as const).map((key) => ({ key, label: t(`steps.${key}`) }))}
          current={state}
          off={state === "cancel" && { key: state, label: t("steps.cancel") }}
        />
      }
    >
      <OrderSlip order={order} />
      <RecordLinks
        links={order.links}
        targets={{
          invoices: { to: "invoice", label: (count) => links("invoices", { count }) },
          deliveries: { to: "operation", label: (count) => links("deliveries", { count }) },
        }}
      />
      <Facts
        rows={[
          { label: t("customerRef"), value: customerRef, mono: true },
          { label: t("salesperson"), value: salesperson },
          { label: t("note"), value: note },
        ]}
      />
    </RecordScreen>
  );
}

function OrderSlip({ order }: { order: SaleOrder }) {
  const t = useTranslations("erp.ventes.order");
  const dates = useDates();
  const status = useSaleStatus()(order);
  const { state, partner, date, validUntil, expired, paymentTerm } = order;
  const isQuotation = isSaleQuotation(state);
  return (
    <DocumentSlip
      {...order}
      kind={t(isQuotation ? "quotation" : "order")}
      partyLabel={t("customer")}
      party={partner.name}
      status={status}
      dates={[
        { label: t("date"), value: dates.short(date) },
        {
          label: t("validUntil"),
          value: isQuotation ? dates.short(validUntil) : "",
          tone: expired ? "attention" : undefined,
        },
      ]}
      untaxedLabel={t("untaxed")}
      totalLabel={t("total")}
      note={paymentTerm ? `${t("paymentTerm")} : ${paymentTerm}` : undefined}
    />
  );
}
