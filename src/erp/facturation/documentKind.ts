import type { InvoiceKind, InvoiceSide, InvoiceStatus } from "@/contract/facturation";

type Document = { side: InvoiceSide; kind: InvoiceKind; status?: InvoiceStatus };

const isVendor = ({ side }: Document) => side === "vendor";
const isRefund = ({ kind }: Document) => kind === "refund";

/** The keys below `erp.facturation.invoice` that name a document: on its screen, and as printed. */
export function documentKeys(document: Document) {
  const isDraft = document.status === "draft";
  if (isVendor(document))
    return isRefund(document)
      ? ({ label: "vendorRefundLabel", kind: "vendorKindRefund" } as const)
      : ({ label: "vendorLabel", kind: isDraft ? "vendorKindDraft" : "vendorKind" } as const);
  return isRefund(document)
    ? ({ label: "refundLabel", kind: "kindRefund" } as const)
    : ({ label: "label", kind: isDraft ? "kindDraft" : "kind" } as const);
}
