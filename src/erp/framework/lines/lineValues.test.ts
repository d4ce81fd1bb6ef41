import {
  type EditorLine,
  estimateLines,
  lineAmount,
  newLine,
  settleLine,
  toLineInputs,
  withProduct,
} from "./lineValues";

const paracetamol = { id: 7, label: "Paracétamol", price: 12.5, uom: { id: 1, label: "Boîte" }, taxPercent: 16 };
const line = (given: Partial<EditorLine>): EditorLine => ({ ...withProduct([], paracetamol, 100)![0]!, ...given });

test.each([
  { quantity: 1, priceUnit: 1.005, discount: 0, amount: 1 }, // 100.49999999999999 cents
  { quantity: 3, priceUnit: 19.99, discount: 15, amount: 50.97 },
  { quantity: 3, priceUnit: 1.005, discount: 0, amount: 3.01 },
])("$quantity × $priceUnit less $discount % is $amount", ({ amount, ...given }) => {
  expect(lineAmount(line(given))).toBe(amount);
});

test("taxes are added up before they are rounded, and texts cost nothing", () => {
  const free = { kind: "label", quantity: 1, priceUnit: 0.78 } as const;
  expect(estimateLines([line(free), line(free), line({ kind: "section" })])).toEqual({
    untaxed: 1.56,
    taxes: 0.25,
    total: 1.81,
  });
});

test("a product added again joins its line, unless that has terms of its own or the document is full", () => {
  const once = [line({})];
  expect(withProduct(once, paracetamol, 1)).toEqual([{ ...once[0], quantity: 2 }]);
  for (const own of [{ discount: 5 }, { priceSet: true }, { uom: { id: 2, label: "Carton" } }]) {
    expect(withProduct([line(own)], paracetamol, 100)).toHaveLength(2);
    expect(withProduct([line(own)], paracetamol, 1)).toBeUndefined();
  }
});

test.each([
  { price: 12.5, sent: {} },
  { price: null, sent: {} },
  { price: 12.49, sent: { priceUnit: 12.49 } },
])("a product whose price field holds $price travels with $sent", ({ price, sent }) => {
  const before = line({ priceUnit: 10, priceSet: true });
  expect(toLineInputs([settleLine(before, before, price)])).toEqual([{ productId: 7, quantity: 1, uomId: 1, ...sent }]);
});

test("a description that nobody edited doesn't travel, whatever blanks the space has around it", () => {
  const before = line({ label: "Paracétamol " });
  expect(toLineInputs([settleLine({ ...before, quantity: 2 }, before, 12.5)])[0]).not.toHaveProperty("label");
  expect(toLineInputs([settleLine({ ...before, label: "Sirop" }, before, 12.5)])[0]).toHaveProperty("label", "Sirop");
});

test("what travels of each kind of line", () => {
  const section = { ...newLine("section"), label: "Livraison", priceUnit: 4, discount: 2 };
  const free = settleLine({ ...newLine("label"), label: " Transport " }, newLine("label"), null);
  expect(toLineInputs([line({ id: 3, discount: 0 }), section, free])).toEqual([
    { id: 3, productId: 7, quantity: 1, uomId: 1, discount: 0 }, // 0 takes a former discount away
    { displayType: "line_section", label: "Livraison", quantity: 0 },
    { label: "Transport", quantity: 1, priceUnit: 0 },
  ]);
});
