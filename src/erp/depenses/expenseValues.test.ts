import { expenseInputSchema, expenseUpdateSchema } from "@/contract/depenses";
import { expenseBody, expenseValuesOf } from "./expenseValues";

const taxi = { id: 1, name: "Taxi", unitCost: null, uom: null, description: null };
const road = { ...taxi, id: 2, name: "Kilomètres", unitCost: 0.4, uom: "km" };
const typed = {
  ...expenseValuesOf(undefined, "USD"),
  categoryId: { id: 1, label: "Taxi" },
  amount: 12.5,
  quantity: 25,
};
const writeDate = "2026-12-26 10:00:00";

test.each([
  [taxi, {}, { name: "Taxi", amount: 12.5, quantity: 1, currency: "USD" }],
  [taxi, { amount: 30_000, currency: "CDF" }, { amount: 30_000, currency: "CDF" }],
  [road, {}, { amount: 0, quantity: 25, currency: "USD" }],
  [taxi, { amount: null }, undefined], // left out of a change, the stored amount would stay
  [taxi, { amount: 0 }, undefined],
  [road, { quantity: 0 }, undefined],
])("in %j, what was typed with %j travels as %j", (category, change, body) => {
  const values = expenseBody({ ...typed, ...change }, category, "USD");
  for (const result of [
    expenseInputSchema.safeParse(values),
    expenseUpdateSchema.safeParse({ ...values, writeDate }),
  ]) {
    expect(result.success).toBe(!!body);
    if (body) expect(result.data).toMatchObject(body);
  }
});
