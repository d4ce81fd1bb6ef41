import { lineFromProduct, newLine } from "./lineValues";
import { linesIn, priceIn } from "./purchaseProducts";

const usd = (amount: number) => ({ amount, currency: "USD" });

test.each([
  [usd(5), "USD", null, 5],
  [usd(5), "CDF", null, 0],
  [usd(1.2345), "CDF", 2000, 2469],
  [{ amount: 10, currency: "CDF" }, "USD", 2000, 0.01],
  [{ amount: 5, currency: "CDF" }, "USD", 2000, 0],
  [{ amount: 5, currency: "EUR" }, "USD", 2000, 0],
])("a purchase price of %j in %s at %s", (price, currency, rate, expected) => {
  expect(priceIn(currency, price, rate)).toBe(expected);
});

test("another currency prices anew what the vendor had priced, and comes back to the cent", () => {
  const soap = lineFromProduct({ id: 1, label: "Savon", price: 1.23, offer: usd(1.23), uom: null, taxPercent: 0 });
  const lines = [soap, { ...soap, priceUnit: 5, priceSet: true }, { ...newLine("label"), priceUnit: 7 }];
  const prices = (currency: string) => linesIn(currency, lines, 2800).map(({ priceUnit }) => priceUnit);
  expect(prices("CDF")).toEqual([3444, 5, 7]);
  expect(linesIn("USD", linesIn("EUR", linesIn("CDF", lines, 2800), 2800), 2800)).toEqual(lines);
});
