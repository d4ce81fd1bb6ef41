import type { LookupOption } from "@/contract/fields";
import type { SaleOrder } from "@/contract/ventes";
import { type EditorLine, type LineProduct, option, storedLine, textsOf, toLineInputs } from "@/erp/framework";

export type QuotationFormValues = {
  partnerId: LookupOption | null;
  lines: EditorLine[];
  validityDate: string | null;
  customerRef: string;
  note: string;
};

/** `products`: of the catalogue, in the order's currency. They tell the taxes of the lines, for the estimate. */
export function quotationValuesOf(
  order: SaleOrder | undefined,
  customer: LookupOption | null,
  products: LineProduct[] = [],
): QuotationFormValues {
  const taxes = new Map(products.map(({ id, taxPercent }) => [id, taxPercent]));
  return {
    ...textsOf(order, "customerRef", "note"),
    partnerId: order ? option(order.partner) : customer,
    lines: (order?.lines ?? []).map((line) => ({
      ...storedLine(line),
      taxPercent: taxes.get(line.productId ?? 0) ?? 0,
    })),
    validityDate: order?.validUntil ?? null,
  };
}

const asText = (lines: EditorLine[]) => JSON.stringify(lines);

/** Lines that nobody touched don't travel: the space keeps its own. */
export function quotationBody(values: QuotationFormValues, baseline?: QuotationFormValues, opportunityId?: number) {
  const { partnerId, lines, validityDate, customerRef, note } = values;
  const text = (value: string) => value.trim() || (baseline ? "" : undefined);
  const isUntouched = baseline && asText(baseline.lines) === asText(lines);
  return {
    partnerId: partnerId?.id,
    validityDate: validityDate ?? (baseline ? null : undefined),
    customerRef: text(customerRef),
    note: text(note),
    opportunityId,
    lines: isUntouched ? undefined : toLineInputs(lines),
  };
}
