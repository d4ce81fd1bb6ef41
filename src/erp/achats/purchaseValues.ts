import type { PurchaseOrder } from "@/contract/achats";
import type { LookupOption } from "@/contract/fields";
import { dayOf } from "@/core/dates";
import { type EditorLine, storedLine, toLineInputs } from "@/erp/framework";

export type PurchaseFormValues = {
  vendorId: LookupOption | null;
  lines: EditorLine[];
  datePlanned: string | null;
  vendorReference: string;
};

export const purchaseValuesOf = (purchase?: PurchaseOrder): PurchaseFormValues => ({
  vendorId: purchase?.vendorId ? { id: purchase.vendorId, label: purchase.vendor ?? "" } : null,
  lines: (purchase?.lines ?? []).map(({ displayType, product, priceUnit, taxPercent, ...line }) => ({
    ...storedLine({
      ...line,
      kind: displayType?.replace("line_", "") ?? "product",
      label: product,
      unitPrice: priceUnit.amount,
    }),
    taxPercent,
  })),
  datePlanned: purchase?.datePlanned ? dayOf(purchase.datePlanned) : null,
  vendorReference: purchase?.vendorReference ?? "",
});

export const purchaseBody = (values: PurchaseFormValues, baseline?: PurchaseFormValues) => ({
  vendorId: values.vendorId?.id,
  datePlanned: values.datePlanned ?? undefined,
  vendorReference: values.vendorReference.trim() || (baseline ? "" : undefined),
  lines: pricedLines(values, baseline),
});

/** The space prices anew what comes without a price. So one that was typed travels, and one that still holds. */
function pricedLines({ vendorId, lines }: PurchaseFormValues, baseline?: PurchaseFormValues) {
  const isSameVendor = vendorId?.id === baseline?.vendorId?.id;
  const holds = ({ id, quantity }: EditorLine) =>
    isSameVendor && id !== undefined && baseline?.lines.find((line) => line.id === id)?.quantity === quantity;
  return toLineInputs(lines).map((input, index) => {
    const line = lines[index]!;
    const isOwn = line.kind === "product" && (line.priceTyped || holds(line));
    return isOwn ? { ...input, priceUnit: line.priceUnit } : input;
  });
}
