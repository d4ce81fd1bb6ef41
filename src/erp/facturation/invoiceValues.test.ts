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

const soap = lineFromProduct({ id: 7, label: "Savon", price: 2, offer: usd(2), uom: null, taxPercent: 0 });
test.each([
  {
    name: "put into its right currency keeps its numbers, and what was just added its worth",
    currency: "CDF",
    shown: [4, 6, 5600],
    sent: [undefined, 6, 5600],
  },
  { name: "made from an order keeps its articles' worth", origin: "P0081", currency: "CDF", shown: [11_200, 6, 5600] },
  {
    name: "made from an order keeps its numbers without a rate, and what was just added is priced by the space",
    origin: "P0081",
    currency: "EUR",
    shown: [4, 6, 0],
    sent: [undefined, 6, undefined],
  },
  {
    name: "put back into its currency is as it was, and what was just added costs what stood there",
    origin: "P0081",
    currency: "USD",
    shown: [4, 6, 2],
    sent: [undefined, 6, 2],
  },
])("a stored bill $name", ({ origin = null, currency, shown, sent = shown }) => {
  const bill = read({ ...stored, side: "vendor", origin });
  const lines = linesIn(currency, linesIn("CDF", [...bill.lines, soap], 2800), 2800);
  expect(lines.map(({ priceUnit }) => priceUnit)).toEqual(shown);
  expect(invoiceBody({ ...bill, lines }, vendor, false).lines.map(({ priceUnit }) => priceUnit)).toEqual(sent);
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
