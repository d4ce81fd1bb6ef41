import type { z } from "zod";
import {
  invoiceCreateSchema,
  invoiceLineSchema,
  invoiceListQuerySchema,
  invoiceOfflinePaymentSchema,
  invoiceUpdateSchema,
} from "./facturation";

/** The fields that a body fails at; none: it passes. */
const failuresOf = (schema: z.ZodType, body: object) =>
  (schema.safeParse(body).error?.issues ?? []).map(({ path, message }) => {
    expect(message).toBe("validation_failed");
    return path.join(".");
  });

const PRODUCT = { productId: 5, quantity: 2 };
const FREE = { label: "Conseil", quantity: 1, priceUnit: 10 };

test.each([
  ["a product", PRODUCT, []],
  ["a free line", FREE, []],
  ["a free line without text and price", { quantity: 1 }, ["label", "priceUnit"]],
  ["a product without quantity", { ...PRODUCT, quantity: 0 }, ["quantity"]],
  ["a note with a quantity", { displayType: "line_note", label: "Merci", quantity: 5 }, []],
  ["a note of blanks", { displayType: "line_note", label: "  ", quantity: 0 }, ["label"]],
  ["a section with a product", { ...PRODUCT, displayType: "line_section", label: "Soins" }, ["productId"]],
  ["11 taxes", { ...FREE, taxIds: Array(11).fill(1) }, ["taxIds"]],
])("a line: %s", (_, line, failures) => expect(failuresOf(invoiceLineSchema, line)).toEqual(failures));

const DRAFT = { partnerId: 3, lines: [PRODUCT] };
test.each([
  ["one line", {}, []],
  ["no line", { lines: [] }, ["lines"]],
  ["101 lines", { lines: Array(101).fill(PRODUCT) }, ["lines"]],
  ["terms and a due day", { paymentTermId: 1, dueDate: "2026-01-31" }, ["dueDate"]],
  ["due the day before", { invoiceDate: "2026-02-01", dueDate: "2026-01-31" }, ["dueDate"]],
  ["due the same day", { invoiceDate: "2026-01-31", dueDate: "2026-01-31" }, []],
  ["a vendor's number on a customer's invoice", { vendorRef: "F-12" }, ["vendorRef"]],
  ["a customer's number on a vendor's bill", { side: "vendor", customerRef: "BC-3" }, ["customerRef"]],
])("a new invoice: %s", (_, values, failures) =>
  expect(failuresOf(invoiceCreateSchema, { ...DRAFT, ...values })).toEqual(failures),
);

test("a form with a photo reads as the same invoice", () => {
  const form = { partnerId: " 3 ", lines: JSON.stringify([PRODUCT]), invoiceDate: "", currencyId: "" };
  expect(invoiceCreateSchema.parse(form)).toEqual({ ...DRAFT, kind: "invoice", side: "customer" });
  expect(invoiceCreateSchema.safeParse({ ...form, lines: "two" }).success).toBe(false);
});

test("an edit clears the date with null, leaves it with nothing, and needs its write date", () => {
  const writeDate = "2026-01-31 08:15:00.123";
  expect(invoiceUpdateSchema.parse({ writeDate, invoiceDate: null })).toEqual({ writeDate, invoiceDate: null });
  expect(invoiceUpdateSchema.parse({ writeDate, invoiceDate: "" })).toEqual({ writeDate });
  expect(invoiceUpdateSchema.parse({ writeDate, vendorRef: "F-12" })).toEqual({ writeDate, vendorRef: "F-12" });
  expect(invoiceUpdateSchema.safeParse({ invoiceDate: null }).success).toBe(false);
});

const TAKEN = {
  journalId: 2,
  amount: 100,
  date: "2026-01-31",
  clientKey: "5FACE000-0000-4000-8000-0000000000AB",
  capturedAt: "2026-01-31T08:15:00.000Z",
  currency: "USD",
  residualSeen: 100,
};
test.each([
  ["all that was due", {}, []],
  ["a rounding more", { amount: 100.0000000005 }, []],
  ["a cent more", { residualSeen: 99.99 }, ["amount"]],
  ["nothing", { amount: 0 }, ["amount"]],
  ["a key in braces", { clientKey: `{${TAKEN.clientKey}}` }, ["clientKey"]],
  ["a currency's sign", { currency: "$" }, ["currency"]],
])("an offline payment: %s", (_, changes, failures) =>
  expect(failuresOf(invoiceOfflinePaymentSchema, { ...TAKEN, ...changes })).toEqual(failures),
);

test("a list without filter and side shows the customers' invoices", () => {
  const query = { filter: "", side: "", limit: "" };
  expect(invoiceListQuerySchema.parse(query)).toMatchObject({ filter: "all", side: "customer", limit: 30 });
  expect(failuresOf(invoiceListQuerySchema, { filter: "late" })).toEqual(["filter"]);
});
