import type { PurchaseOrder } from "@/contract/achats";
import { type EditorLine, settleLine } from "@/erp/framework/lines/lineValues";
import { purchaseBody, purchaseValuesOf } from "./purchaseValues";

const lineOf = (id: number, amount: number) => ({
  id,
  displayType: null,
  productId: 3,
  product: "Gants",
  quantity: 4,
  priceUnit: { amount, currency: "USD" },
  discount: 0,
});
const request = {
  vendorId: 7,
  vendor: "Kivu Médical",
  lines: [lineOf(1, 1.11), { ...lineOf(2, 0), displayType: "line_note", productId: null, quantity: 0 }],
} as unknown as PurchaseOrder;

const inSheet = (price: number | null) => (line: EditorLine) => settleLine(line, line, price, true);

test.each<[string, number | undefined, { vendor?: number; line?(line: EditorLine): EditorLine }]>([
  ["with nothing but its date changed", 1.11, {}],
  ["of which more is ordered", undefined, { line: (line) => ({ ...line, quantity: 5 }) }],
  ["asked of another vendor", undefined, { vendor: 8 }],
  ["with another price", 1.2, { vendor: 8, line: inSheet(1.2) }],
  ["whose price was typed again", 1.11, { vendor: 8, line: inSheet(1.11) }],
  ["whose price was emptied", undefined, { vendor: 8, line: inSheet(null) }],
])("a negotiated line %s travels with the price %s", (_, priceUnit, { vendor = 7, line = (same) => same }) => {
  const baseline = purchaseValuesOf(request);
  const [goods, note] = baseline.lines as [EditorLine, EditorLine];
  const values = { ...baseline, vendorId: { id: vendor, label: "" }, lines: [line(goods), note] };
  const { lines } = purchaseBody(values, baseline);
  expect(lines.map((sent) => sent.priceUnit)).toEqual([priceUnit, undefined]);
});
