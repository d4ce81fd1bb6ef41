import { commonUom, findByCode, searchProducts } from "./products";

const product = (id: number, given: object) => ({
  id,
  label: `Article ${id}`,
  price: 1,
  uom: null,
  taxPercent: 0,
  ...given,
});
const products = [
  product(1, { code: "600100", uomLabel: "Boîte" }),
  product(2, { barcode: "600100", uomLabel: "Unité" }),
  product(3, { label: "Sérum", code: "SÉR-5", uomLabel: "Unité" }),
];

test.each([
  { code: " 600100 ", id: 2 }, // a barcode comes before a reference
  { code: "ser-5", id: 3 },
  { code: "600", id: undefined },
  { code: "", id: undefined },
])("the code $code stands for product $id", async ({ code, id }) => {
  expect((await findByCode({ items: products }, code))?.id).toBe(id);
});

test("a code that the phone doesn't know is asked of the space", async () => {
  const search = jest.fn(async () => [product(9, { barcode: "777" })]);
  expect((await findByCode({ items: products, search }, " 777 "))?.id).toBe(9);
  expect(search).toHaveBeenCalledWith("777");
});

test("products are found by name, reference and barcode", () => {
  const found = (text: string) => searchProducts(products, text).map(({ id }) => id);
  expect([found("serum"), found("ser-"), found("0010"), found(" ")]).toEqual([[3], [3], [1, 2], [1, 2, 3]]);
  expect(commonUom(products)).toBe("Unité");
  expect(commonUom([])).toBeUndefined();
});
