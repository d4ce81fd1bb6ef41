import { type InvoiceDetail, invoiceCreateSchema, invoiceUpdateSchema } from "@/contract/facturation";
import { lineFromProduct } from "@/erp/framework/lines/lineValues";
import { linesIn } from "@/erp/framework/lines/purchaseProducts";
import {
  type InvoiceFormValues,
  invoiceBody,
  invoiceValuesOf,
  newInvoiceValues,
  taxesOf,
  taxPercent,
} from "./invoiceValues";

const customer = { side: "customer", kind: "invoice" } as const;
const vendor = { side: "vendor", kind: "invoice" } as const;
const partner = { id: 4, label: "Dépôt Nyota" };
const tax = (percent: number | null, priceInclude = false) => ({ id: 1, label: "TVA", percent, priceInclude });
const usd = (amount: number) => ({ amount, currency: "USD" });
const line = { id: 5, kind: "product", label: "", name: "", quantity: 1, uomId: null, uom: null, subtotal: usd(1) };
const stored = {
  side: "customer",
  kind: "invoice",
  partner: { id: 4, name: "Dépôt Nyota" },
  total: usd(10),
  currencyId: 2,
  invoiceDate: "2026-03-01",
  paymentTermId: null,
  dueDate: "2026-03-31",
  customerRef: "BC-7",
  note: null,
  lines: [
    { ...line, productId: 9, label: "Sérum", unitPrice: 4, taxes: [tax(16)] },
    { ...line, id: 6, productId: null, name: "Transport", unitPrice: 6, taxes: null },
  ],
} as unknown as InvoiceDetail;
const read = (invoice = stored) => invoiceValuesOf(invoice, (percent) => `${percent} %`);

test("an invoice that is saved untouched keeps its prices, texts and taxes", () => {
  const body = { ...invoiceBody(read(), customer, false), writeDate: "2026-03-01 10:00:00" };
  expect(invoiceUpdateSchema.parse(body)).toEqual({
    writeDate: "2026-03-01 10:00:00",
    partnerId: 4,
    invoiceDate: "2026-03-01",
    dueDate: "2026-03-31",
    customerRef: "BC-7",
    note: "",
    lines: [
      { id: 5, productId: 9, quantity: 1, discount: 0 },
      { id: 6, label: "Transport", quantity: 1, priceUnit: 6, discount: 0 },
    ],
  });
});

test("a stored bill that is put into its right currency keeps its numbers, and what was just added its worth", () => {
  const bill = read({ ...stored, side: "vendor" });
  const soap = lineFromProduct({ id: 7, label: "Savon", price: 2, offer: usd(2), uom: null, taxPercent: 0 });
  const lines = linesIn("CDF", [...bill.lines, soap], 2800);
  expect(lines.map(({ priceUnit }) => priceUnit)).toEqual([4, 6, 5600]);
  const inFrancs = { ...bill, currencyId: { id: 3, label: "CDF" }, lines };
  expect(invoiceBody(inFrancs, vendor, false).lines.map(({ priceUnit }) => priceUnit)).toEqual([
    undefined,
    6,
    undefined,
  ]);
});

test("chosen taxes travel, and so does having none", () => {
  const values = read();
  const free = { ...values.lines[1]!, extra: { taxes: [], known: true } };
  expect(invoiceBody({ ...values, lines: [free] }, customer, false).lines[0]).toMatchObject({ taxIds: [] });
});

const filled: InvoiceFormValues = { ...newInvoiceValues(partner, "vendor", "2026-03-05"), lines: read().lines };
test.each([
  { name: "empty texts stay out of a new document", given: { vendorRef: "  " }, document: vendor, sent: {} },
  {
    name: "a vendor's own number, and the currency",
    given: { vendorRef: " F-12 ", currencyId: { id: 3, label: "CDF" } },
    document: vendor,
    sent: { vendorRef: "F-12", currencyId: 3 },
  },
  { name: "terms", given: { due: "term:8" }, document: vendor, sent: { paymentTermId: 8 } },
  { name: "no due day chosen", given: { due: "date" }, document: vendor, sent: {} },
  {
    name: "a credit note falls due never",
    given: { due: "date", dueDate: "2026-04-01" },
    document: { ...vendor, kind: "refund" } as const,
    sent: { kind: "refund" },
  },
])("$name", ({ given, document, sent }) => {
  const { lines, ...body } = invoiceCreateSchema.parse(invoiceBody({ ...filled, ...given }, document, true)) as {
    lines: unknown[];
  };
  expect(lines).toHaveLength(2);
  expect(body).toEqual({ kind: "invoice", side: "vendor", partnerId: 4, invoiceDate: "2026-03-05", ...sent });
});

test("only taxes in per cent that come on top of the price count", () => {
  const taxes = [tax(8), tax(8), tax(16, true), tax(null)];
  const [taxed] = read({ ...stored, lines: [{ ...stored.lines[0]!, taxes }] }).lines;
  expect(taxPercent(taxesOf(taxed!).taxes)).toBe(16);
});
