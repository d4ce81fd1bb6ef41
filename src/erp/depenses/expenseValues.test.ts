import { type Expense, expenseInputSchema, expenseUpdateSchema } from "@/contract/depenses";
import { categoryOf, expenseBody, expenseValuesOf } from "./expenseValues";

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
  [taxi, { currency: "CDF" }, { amount: 13, currency: "CDF" }], // typed in dollars, shown in francs
  [road, {}, { amount: 0, quantity: 25, currency: "USD" }],
  [taxi, { amount: null }, undefined], // left out of a change, the stored amount would stay
  [taxi, { amount: 0 }, undefined],
  [road, { quantity: 0 }, undefined],
  [road, { quantity: null }, undefined],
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

test("a stored expense is edited as what it is, also where the phone has no list of categories", () => {
  const drive = { category: { id: 2, name: "Kilomètres" }, uom: "km", unitAmount: 0.4 } as Expense;
  const ride = { category: { id: 1, name: "Taxi" }, uom: null, unitAmount: 12.5 } as Expense;
  expect(categoryOf(undefined, { id: 2 }, drive)).toEqual(road);
  expect(categoryOf(undefined, { id: 1 }, ride)).toEqual(taxi);
  expect(categoryOf(undefined, { id: 1 }, drive)).toBeUndefined(); // another was chosen
});
