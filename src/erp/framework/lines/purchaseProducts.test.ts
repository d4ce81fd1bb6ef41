import { priceIn } from "./purchaseProducts";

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
