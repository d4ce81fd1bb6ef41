import { matching, productByCode } from "./findProducts";

const products = [
  { name: "Pâte d'arachide", code: "ÉPI-07", barcode: null, categoryIds: [1] },
  { name: "Sel", code: "6001", barcode: "5449000000996", categoryIds: [2] },
  { name: "Fanta 50 cl", code: null, barcode: "6001", categoryIds: [1, 2] },
];
const names = (found: typeof products) => found.map(({ name }) => name);

test.each([
  ["pate", undefined, ["Pâte d'arachide"]],
  [" epi ", undefined, ["Pâte d'arachide"]],
  ["5449000000996", undefined, ["Sel"]],
  ["544900", undefined, []], // a part of a barcode is none
  ["a", 2, ["Fanta 50 cl"]],
  ["", 1, ["Pâte d'arachide", "Fanta 50 cl"]],
])("typing %j under category %s", (search, category, expected) => {
  expect(names(matching(products, search, category))).toEqual(expected);
});

test.each([
  ["6001", "Fanta 50 cl"],
  ["epi-07", "Pâte d'arachide"],
  ["epi", undefined],
])("scanning %s", (code, expected) => {
  expect(productByCode(products, code)?.name).toBe(expected);
});
