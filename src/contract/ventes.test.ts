import { saleOrderLineSchema, saleQuotationSchema, saleQuotationUpdateSchema } from "./ventes";

const PRODUCT = { productId: 5, quantity: 2 };
const NOTE = { displayType: "line_note", label: "Merci", quantity: 0 };

test.each([
  [PRODUCT, []],
  [{ ...PRODUCT, quantity: 0 }, ["quantity"]],
  [{ ...PRODUCT, label: "Savon" }, ["label"]],
  [{ quantity: 1 }, ["productId"]],
  [{ ...NOTE, discount: 0 }, []],
  [{ ...NOTE, label: " ", discount: 5 }, ["label", "discount"]],
  [{ ...NOTE, productId: 5, quantity: 1, priceUnit: 0 }, ["productId", "quantity", "priceUnit"]],
])("an order line %j fails at %j", (line, failures) => {
  const issues = saleOrderLineSchema.safeParse(line).error?.issues ?? [];
  expect(issues.map(({ path }) => path.join("."))).toEqual(failures);
});

test("a quotation offers something, until a day that is written whole", () => {
  const passes = (changes: object) =>
    saleQuotationSchema.safeParse({ partnerId: 3, lines: [PRODUCT], ...changes }).success;
  expect(passes({ validityDate: null })).toBe(true);
  expect(passes({ validityDate: "2026-1-31" })).toBe(false);
  expect(passes({ lines: [NOTE] })).toBe(false);
  expect(passes({ lines: Array(101).fill(PRODUCT) })).toBe(false);
});

test("an edit needs nothing but its write date, and names no lead", () => {
  const writeDate = "2026-01-31 08:15:00";
  expect(saleQuotationUpdateSchema.parse({ writeDate, opportunityId: 7 })).toEqual({ writeDate });
  expect(saleQuotationUpdateSchema.safeParse({}).success).toBe(false);
});
