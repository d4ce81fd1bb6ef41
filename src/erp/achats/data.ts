import {
  PURCHASE_FILTERS,
  type PurchaseOrder,
  type PurchaseStanding,
  type PurchaseSummary,
  type Supplier,
} from "@/contract/achats";
import { type ListSource, type StatusTable, useRecord, useStatus } from "@/erp/framework";

export const usePurchase = () => useRecord<PurchaseOrder>("purchase");

export const purchaseList = (space: string): ListSource<PurchaseSummary> => ({
  key: ["erp", space, "achats", "orders"],
  path: `/erp/${space}/achats/orders`,
  filters: PURCHASE_FILTERS,
  sort: () => "date_desc",
});
export const supplierList = (space: string): ListSource<Supplier> => ({
  key: ["erp", space, "achats", "suppliers"],
  path: `/erp/${space}/achats/suppliers`,
});

/** Not confirmed yet: a request for quotation. */
export const isRfq = (state: string): boolean => ["draft", "sent", "to approve"].includes(state);

const STATUS = {
  late: "attention",
  draft: "neutral",
  sent: "info",
  toApprove: "attention",
  cancel: "neutral",
  received: "success",
  partial: "info",
  toReceive: "info",
  locked: "success",
  order: "success",
} satisfies StatusTable;
type StatusKey = keyof typeof STATUS;

const BEFORE: Partial<Record<string, StatusKey>> = {
  draft: "draft",
  sent: "sent",
  "to approve": "toApprove",
  cancel: "cancel",
};
const RECEIPT: Partial<Record<string, StatusKey>> = { full: "received", partial: "partial", pending: "toReceive" };

export function purchaseStatusKey({ state, receiptStatus, late }: PurchaseStanding): StatusKey {
  if (late) return "late";
  return BEFORE[state] ?? RECEIPT[receiptStatus ?? ""] ?? (state === "done" ? "locked" : "order");
}

export function usePurchaseStatus() {
  const status = useStatus("erp.achats.state", STATUS);
  return (purchase: PurchaseStanding) => status(purchaseStatusKey(purchase));
}
