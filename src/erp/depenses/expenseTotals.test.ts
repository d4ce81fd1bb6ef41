import { expenseTotals } from "./expenseTotals";

test("francs and dollars each have a sum of their own", () => {
  const usd = "USD";
  const cdf = "CDF";
  const amounts = [
    { amount: 10, currency: usd },
    { amount: 28_000, currency: cdf },
    { amount: 2.5, currency: usd },
  ];
  expect(expenseTotals(amounts)).toEqual([
    { amount: 12.5, currency: usd },
    { amount: 28_000, currency: cdf },
  ]);
});
