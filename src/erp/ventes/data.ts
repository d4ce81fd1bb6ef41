import { SALE_ORDER_FILTERS, type SaleOrder, type SaleOrderRow, type SaleOrderState } from "@/contract/ventes";
import { type ListSource, type StatusTable, useRecord, useStatus } from "@/erp/framework";

export const useOrder = (id?: number) => useRecord<SaleOrder>("order", id);

export const orderList = (space: string): ListSource<SaleOrderRow> => ({
  key: ["erp", space, "ventes", "list"],
  path: `/erp/${space}/ventes/orders`,
  filters: SALE_ORDER_FILTERS,
  sort: () => "date_desc",
});

const STATUS = {
  draft: "neutral",
  sent: "info",
  expired: "attention",
  sale: "success",
  to_invoice: "info",
  invoiced: "success",
  cancel: "neutral",
} satisfies StatusTable;

/** A quotation that ran out, and an order's invoicing, tell more than the state itself. */
export function saleStatusKey({ state, expired, invoiceStatus }: SaleOrderState): keyof typeof STATUS {
  if (state === "cancel") return "cancel";
  if (state === "draft" || state === "sent") return expired ? "expired" : state;
  return invoiceStatus === "to_invoice" || invoiceStatus === "invoiced" ? invoiceStatus : "sale";
}

export function useSaleStatus() {
  const status = useStatus("erp.ventes.state", STATUS);
  return (order: SaleOrderState) => status(saleStatusKey(order));
}
