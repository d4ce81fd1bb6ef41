import type { CaisseCatalog, CaisseProduct, CaisseTax } from "./caisse";
import { caisseComputeAll, caisseDisplayToUnit, caisseFloatRound, caisseOfflineTotals } from "./caisseTaxes";

const tax = (amount: number, priceInclude = false, amountType: CaisseTax["amountType"] = "percent"): CaisseTax => ({
  id: 1,
  amount,
  amountType,
  priceInclude,
});

test.each([
  [2.675, 0.01, undefined, 2.68], // in binary just below the tie
  [-2.675, 0.01, undefined, -2.68],
  [1.005, 0.01, undefined, 1.01],
  [0.125, 0.05, undefined, 0.15],
  [1.001, 0.05, "UP", 1.05],
  [1, 0.05, "UP", 1],
  [1.049, 0.05, "DOWN", 1],
  [0, 0.05, "UP", 0],
] as const)("%d to a multiple of %d, %s: %d", (value, precision, method, expected) => {
  expect(caisseFloatRound(value, precision, method)).toBeCloseTo(expected, 10);
});

const fives = [tax(5), tax(5)];
test.each([
  ["excluded", [tax(16)], 10, 1, 10, 11.6],
  ["included", [tax(16, true)], 10, 1, 8.62, 10],
  ["included, three pieces", [tax(16, true)], 1.99, 3, 5.15, 5.97],
  ["two, rounded each", fives, 0.1, 1, 0.1, 0.12],
  ["two, rounded together", fives, 0.1, 1, 0.1, 0.11, "round_globally"],
  ["two, rounded each", fives, 0.3, 1, 0.3, 0.34],
  ["two, rounded together", fives, 0.3, 1, 0.3, 0.33, "round_globally"],
  ["a fixed one and a share, included", [tax(1, true, "fixed"), tax(10, true)], 12, 1, 10, 12],
  ["one included, one not", [tax(16, true), tax(5)], 11.6, 1, 10, 12.1],
  ["none of nothing", [tax(0, true)], 10, 1, 10, 10],
  ["fixed, taken back", [tax(0.5, false, "fixed")], 10, -2, -20, -21],
  ["fixed and included, taken back", [tax(0.5, true, "fixed")], 10, -2, -21, -20],
] as const)(
  "taxes %s",
  (_, taxes, unitPrice, qty, excluded, included, rounding: CaisseCatalog["taxRounding"] = "round_per_line") => {
    const { totalExcluded, totalIncluded } = caisseComputeAll([...taxes], unitPrice, qty, 0.01, rounding);
    expect([totalExcluded.toFixed(2), totalIncluded.toFixed(2)]).toEqual([excluded.toFixed(2), included.toFixed(2)]);
  },
);

const terms = { currencyRounding: 0.01, taxRounding: "round_per_line", taxIncluded: true } as const;
test.each([
  [11.6, tax(16), 10],
  [12, tax(16), 10.344828],
  [2.5, tax(16, true), 2.5],
  [5, tax(1, false, "fixed"), 4],
])("%d is shown for a unit price of", (shown, one, unitPrice) => {
  expect(caisseDisplayToUnit(shown, [one], terms)).toBe(unitPrice);
});

const [A, B] = [1, 2];
const product = (id: number, shown: number, unitPrice: number) =>
  ({ id, price: { amount: shown, currency: "USD" }, unitPrice, taxIds: [id], offlineSellable: true }) as CaisseProduct;
const catalog = {
  ...terms,
  currency: "USD",
  cashRounding: { rounding: 0.05, method: "HALF-UP" },
  products: [product(A, 1.99, 1.99), product(B, 11.6, 10), { ...product(3, 1, 1), taxIds: [9] }],
  taxes: [
    { ...tax(16, true), id: A },
    { ...tax(16), id: B },
  ],
} as CaisseCatalog;

test.each([
  [[{ productId: A, qty: 3 }], [5.97], 5.15, 0.82, 5.97, 5.95],
  [[{ productId: A, qty: 1, price: 2.5 }], [2.5], 2.16, 0.34, 2.5, 2.5],
  [[{ productId: B, qty: 1, price: 12 }], [11.99], 10.34, 1.65, 11.99, 12],
  [[{ productId: B, qty: 1, price: 11.604 }], [11.6], 10, 1.6, 11.6, 11.6], // the list price, with the noise of typing
  [[{ productId: B, qty: 1, price: 11.606 }], [11.61], 10.01, 1.6, 11.61, 11.6],
  [
    [
      { productId: A, qty: 3 },
      { productId: B, qty: 2, discount: 10 },
    ],
    [5.97, 20.88],
    23.15,
    3.7,
    26.85,
    26.85,
  ],
])("a sale of %j", (lines, lineTotals, untaxed, vat, total, due) => {
  const totals = caisseOfflineTotals(catalog, lines);
  expect(totals).toMatchObject({ ok: true, untaxed, tax: vat, total, due });
  expect(totals.ok && totals.lines.map((line) => line.total)).toEqual(lineTotals);
});

test("the first line that can't be sold without the space decides", () => {
  const sold = (...ids: number[]) =>
    caisseOfflineTotals(
      catalog,
      ids.map((productId) => ({ productId, qty: 1 })),
    );
  expect(sold(A, 3, 99)).toEqual({ ok: false, reason: "not_sellable", productId: 3 }); // its tax isn't known
  expect(sold(99, 3)).toEqual({ ok: false, reason: "unknown_product", productId: 99 });
});

test.each([
  ["no cash rounding", { cashRounding: { rounding: 0, method: "HALF-UP" } }, 12.5, 12.5],
  ["cash always rounded up", { cashRounding: { rounding: 0.05, method: "UP" } }, 2.51, 2.55],
  ["cash always rounded down", { cashRounding: { rounding: 0.05, method: "DOWN" } }, 2.54, 2.5],
  ["a currency of five cents", { currencyRounding: 0.05, cashRounding: null }, 11.65, 11.65],
] as const)("%s", (_, about, price, due) => {
  expect(caisseOfflineTotals({ ...catalog, ...about }, [{ productId: A, qty: 1, price }])).toMatchObject({ due });
});

test("francs have no cents", () => {
  const francs = { ...catalog, currency: "CDF", currencyRounding: 1, products: [product(A, 245, 245)] };
  const cashRounding = { rounding: 50, method: "HALF-UP" } as const;
  const totals = caisseOfflineTotals({ ...francs, cashRounding }, [{ productId: A, qty: 3 }]);
  expect(totals).toMatchObject({ untaxed: 634, tax: 101, total: 735, due: 750 });
});
