/*
 * Checks that a scrap names its unit only when it differs from the product's own: unit 2 is sent,
 * unit 1 is left out.
 */
import { operationBody, startValues } from "./transferValues";

const gloves = { id: 7, label: "Gants", extra: { uomId: 1, uom: "Unité" } };

test.each([
  ["boxes", { id: 2, label: "Boîte de 10" }, 2],
  ["pieces, the product's own unit", { id: 1, label: "Unité" }, undefined],
])("goods are scrapped in %s", (_, uomId, sent) => {
  const values = { ...startValues({ places: [] }, "scrap"), productId: gloves, quantity: 3, uomId };
  expect(operationBody(values, "scrap")).toMatchObject({ productId: 7, quantity: 3, uomId: sent });
});
