import { type SaleOrder, saleQuotationSchema, saleQuotationUpdateSchema } from "@/contract/ventes";
import { settleLine } from "@/erp/framework/lines/lineValues";
import { quotationBody, quotationValuesOf } from "./quotationValues";

const line = { id: 5, kind: "product", productId: 9, label: "Sérum", quantity: 2, unitPrice: 4, discount: 10 };
const stored = quotationValuesOf(
  {
    partner: { id: 4, name: "Dépôt Nyota" },
    validUntil: "2026-03-31",
    customerRef: "BC-7",
    note: null,
    lines: [line, { ...line, id: 6, productId: 3, unitPrice: 6, discount: 0 }],
  } as SaleOrder,
  null,
);
const writeDate = "2026-03-01 10:00:00";
const [serum, gloves] = stored.lines as [(typeof stored.lines)[0], (typeof stored.lines)[0]];
const same = { id: 6, productId: 3, quantity: 2, discount: 0 };

test.each([
  ["only the note", { note: " Livrer lundi " }, { note: "Livrer lundi" }],
  ["no validity any more", { validityDate: null }, { validityDate: null }],
  [
    "a price set by hand, and the discount taken off",
    { lines: [settleLine({ ...serum, discount: 0 }, serum, 5), gloves] },
    { lines: [{ id: 5, productId: 9, quantity: 2, priceUnit: 5, discount: 0 }, same] },
  ],
  [
    "another quantity at the price that was agreed",
    { lines: [settleLine({ ...serum, quantity: 3 }, serum, 4), gloves] },
    { lines: [{ id: 5, productId: 9, quantity: 3, discount: 10 }, same] },
  ],
])("a change sends %s, and leaves alone the lines that nobody touched", (_, changes, sent) => {
  const body = { writeDate, ...quotationBody({ ...stored, ...changes }, stored) };
  const rest = { writeDate, partnerId: 4, validityDate: "2026-03-31", customerRef: "BC-7", note: "" };
  expect(saleQuotationUpdateSchema.parse(body)).toEqual({ ...rest, ...sent });
});

test("a new quotation leaves its prices to the space, and names its opportunity", () => {
  const added = { ...gloves, id: undefined };
  const values = { ...quotationValuesOf(undefined, stored.partnerId), customerRef: "  ", lines: [added] };
  expect(saleQuotationSchema.parse(quotationBody(values, undefined, 12))).toEqual({
    partnerId: 4,
    opportunityId: 12,
    lines: [{ productId: 3, quantity: 2 }],
  });
});
