/*
 * Checks what the product form sends as cost after an edit, and whether that edit needs the
 * network, by changing one value of a filled form and comparing it with the form as it was.
 */
import type { StockProduct } from "@/contract/stock";
import { needsNetwork, productBody, productValuesOf } from "./productValues";

const gloves = { name: "Gants", code: "GAN-1", salePrice: 12, cost: 10.04, stockable: true } as StockProduct;
const SCOPE = { cost: true, pos: false };

test.each([
  ["renamed", { name: "Gants L" }, undefined, false],
  ["with another cost", { cost: 11 }, 11, true],
  ["whose cost was emptied", { cost: null }, Number.NaN, true], // which is refused
  ["followed in stock no more", { stockable: false }, undefined, true],
])("a product %s: what it says of its cost, and whether that may wait", (_, change, cost, isOnlineOnly) => {
  const before = productValuesOf(gloves);
  const values = { ...before, ...change };
  // toBe compares with Object.is, so an expected NaN matches the NaN of an emptied cost.
  expect(productBody(values, SCOPE, before).cost).toBe(cost);
  expect(needsNetwork(values, before)).toBe(isOnlineOnly);
});

test("a new product's cost travels", () => {
  expect(productBody({ ...productValuesOf(), name: "Gants", cost: 10 }, SCOPE).cost).toBe(10);
});
