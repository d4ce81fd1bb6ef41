import { useTranslations } from "use-intl";
import type { PurchaseOrder, PurchaseOrderLine } from "@/contract/achats";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useDates } from "@/core/dates";
import {
  DocumentSlip,
  RecordLinks,
  RecordScreen,
  StateScreen,
  StatusBar,
  useGroupTexts,
  useQuantity,
  useSpace,
} from "@/erp/framework";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { isRfq, usePurchase, usePurchaseStatus } from "./data";
import { usePurchaseActions } from "./usePurchaseActions";

export function PurchaseDetailScreen() {
  const t = useTranslations("erp.achats.detail");
  const states = useTranslations("erp.achats.state");
  const stock = useTranslations("erp.stock.operation.label");
  const bills = useTranslations("erp.facturation");
  const billState = useGroupTexts("erp.facturation.status");
  const record = usePurchase();
  const actions = usePurchaseActions(record);
  const purchase = record.data;
  if (!purchase) return <StateScreen record={record} label={t("label.rfq")} rows={5} avatar={false} />;

  const { state, links } = purchase;
  return (
    <RecordScreen
      record={record}
      label={t(isRfq(state) ? "label.rfq" : "label.order")}
      actions={actions}
      head={
        <StatusBar
          steps={[
            { key: "draft", label: states("draft") },
            { key: "sent", label: states("sent") },
            ...(state === "to approve" ? [{ key: state, label: states("toApprove") }] : []),
            { key: "purchase", label: t("kind.order") },
            ...(state === "done" ? [{ key: state, label: states("locked") }] : []),
          ]}
          current={state}
          off={state === "cancel" && { key: state, label: states("cancel") }}
        />
      }
    >
      <PurchaseSlip purchase={purchase} />
      <RecordLinks
        links={links}
        targets={{
          receipts: { to: "operation", label: (count) => (count > 1 ? t("receipts") : stock("incoming")) },
          bills: {
            to: "invoice",
            label: (count) => bills(count > 1 ? "menu.invoices" : "invoice.kind"),
            state: (name) => billState(name === "open" ? "vendorOpen" : name),
          },
        }}
      />
    </RecordScreen>
  );
}

function PurchaseSlip({ purchase }: { purchase: PurchaseOrder }) {
  const t = useTranslations("erp.achats.detail");
  const dates = useDates();
  const { format } = useMoneyFormat();
  const space = useSpace();
  const status = usePurchaseStatus()(purchase);
  const lineOf = useSlipLine(purchase);
  const { state, reference, company, vendor, vendorReference, dateOrder, datePlanned, late, buyer, tax } = purchase;
  const isRequest = isRfq(state);
  const kind = t(isRequest ? "kind.rfq" : "kind.order");
  const { amount, currency } = purchase.total;
  return (
    <DocumentSlip
      spoken={t("slipLabel", { kind, reference, total: format(amount, currency) })}
      kind={kind}
      reference={reference}
      issuer={{ name: company, detail: `${space}.${SPACE_DOMAIN}` }}
      partyLabel={t("vendor")}
      party={vendor || "—"}
      status={status}
      dates={[
        { label: t(isRequest ? "requestedOn" : "orderedOn"), value: dates.short(dateOrder) },
        { label: t("planned"), value: dates.short(datePlanned), tone: late ? "attention" : undefined },
        { label: t("vendorReference"), value: vendorReference ?? "", isWords: true },
      ]}
      lines={purchase.lines.map(lineOf)}
      linesTitle={t("items")}
      untaxed={purchase.untaxed}
      untaxedLabel={t("untaxed")}
      taxes={[{ label: t("tax"), amount: tax }]}
      total={purchase.total}
      totalLabel={t("total")}
      note={buyer ? t("buyer", { name: buyer }) : undefined}
    />
  );
}

/** What was received of a line shows once the purchase is ordered. */
function useSlipLine({ state }: PurchaseOrder) {
  const t = useTranslations("erp.achats.detail");
  const { format } = useMoneyFormat();
  const number = useQuantity();
  const isOrdered = state === "purchase" || state === "done";
  return ({ id, displayType, product, quantity, received, uom, priceUnit, discount, subtotal }: PurchaseOrderLine) => ({
    id,
    kind: displayType?.replace("line_", "") ?? "product",
    label: product,
    quantity,
    discount,
    subtotal,
    detail: dots(
      format(priceUnit.amount, priceUnit.currency),
      uom,
      isOrdered && t("received", { received: number(received), quantity: number(quantity) }),
    ),
  });
}
