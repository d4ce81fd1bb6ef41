import { type Expense, type ExpenseCategory, isExpenseCurrency } from "@/contract/depenses";
import type { LookupOption } from "@/contract/fields";
import { todayIso } from "@/core/dates";
import type { PickedPhoto } from "@/core/device/pickPhoto";
import { round } from "@/core/round";
import { option, textsOf } from "@/erp/framework";
import { digitsOf } from "@/ui/parseDecimal";

export type ExpenseFormValues = {
  receipt: PickedPhoto | null; // a new one
  categoryId: LookupOption | null;
  name: string;
  currency: string;
  amount: number | null;
  quantity: number | null; // where the category has a price of its own
  date: string | null;
  paidBy: "employee" | "company";
  description: string;
};

export const expenseValuesOf = (expense: Expense | undefined, currency: string): ExpenseFormValues => ({
  ...textsOf(expense, "name", "description"),
  receipt: null,
  categoryId: option(expense?.category),
  currency: expense?.amount.currency ?? (currency === "CDF" ? "CDF" : "USD"),
  amount: expense?.amount.amount ?? null,
  quantity: expense?.quantity || 1,
  date: expense ? expense.date || null : todayIso(),
  paidBy: expense?.paidBy ?? "employee",
});

/** The chosen category. That of a stored expense is known from the expense itself, where the phone lacks the list. */
export function categoryOf(
  categories: ExpenseCategory[] | undefined,
  chosen: { id?: number } | null,
  expense?: Expense,
): ExpenseCategory | undefined {
  const listed = categories?.find(({ id }) => id === chosen?.id);
  if (listed || !expense?.category || expense.category.id !== chosen?.id) return listed;
  const { category, uom, unitAmount } = expense;
  return { ...category, unitCost: uom ? unitAmount : null, uom, description: null }; // only what is counted has a unit
}

type Spent = { amount?: number | null; quantity?: number | null; currency?: string };
/** What was spent, as far as the phone knows it: a counted category has its own price, in the company's currency. */
export const spentOf = ({ amount, quantity = 1, currency = "USD" }: Spent, of?: ExpenseCategory, ofCompany = "USD") =>
  of?.unitCost ? { amount: of.unitCost * (quantity ?? 0), currency: ofCompany } : { amount: amount ?? 0, currency };

/**
 * A category with a price of its own is counted, in the company's currency; any other is paid as an amount.
 * NaN is refused: left out of an update, the stored figure would stay.
 */
export function expenseBody(values: ExpenseFormValues, category: ExpenseCategory | undefined, ofCompany: string) {
  const { receipt, categoryId, name, amount, quantity, date, paidBy, description } = values;
  const isCounted = !!category?.unitCost;
  const currency = isCounted ? ofCompany : values.currency;
  return {
    name: name.trim() || categoryId?.label || undefined,
    categoryId: categoryId?.id,
    amount: isCounted ? 0 : round(amount ?? 0, digitsOf(currency)) || Number.NaN, // typed in dollars, perhaps
    quantity: isCounted ? (quantity ?? Number.NaN) : category ? 1 : undefined,
    currency: isExpenseCurrency(currency) ? currency : undefined,
    date: date ?? undefined,
    paidBy,
    description: description.trim(),
    ...(receipt && { receipt }),
  };
}
