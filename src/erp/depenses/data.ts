import {
  EXPENSE_FILTERS,
  type Expense,
  type ExpenseApprovals,
  type ExpenseCategory,
  type ExpenseReport,
  type ExpenseReportState,
  type ExpenseState,
  type ExpenseSummary,
} from "@/contract/depenses";
import type { Money } from "@/contract/fields";
import { type ListSource, useRecord, useStatus } from "@/erp/framework";
import { erpRead } from "@/offline/reads";
import type { Tone } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

const CATEGORIES_FRESH = 1_800_000; // milliseconds

export const useExpense = () => useRecord<Expense>("expense");
export const useExpenseReport = () => useRecord<ExpenseReport>("report");

export const expensesPath = (space: string) => `/erp/${space}/depenses/expenses`;
export const expenseList = (space: string): ListSource<ExpenseSummary> => ({
  key: ["erp", space, "depenses", "list"],
  path: expensesPath(space),
  filters: EXPENSE_FILTERS,
});
export const expenseCategories = (space: string) =>
  erpRead<ExpenseCategory[]>(space, ["depenses", "categories"], "depenses/categories", { fresh: CATEGORIES_FRESH });
/** The menu reads what this keeps: it shows its entry while reports wait. */
export const expenseApprovals = (space: string) =>
  erpRead<ExpenseApprovals>(space, ["depenses", "approvals"], "depenses/approvals", { params: { limit: 100 } });

const EXPENSE_TONES = {
  draft: "neutral",
  reported: "neutral",
  submitted: "info",
  approved: "success",
  done: "success",
  refused: "attention",
} satisfies Record<ExpenseState, Tone>;
const REPORT_TONES = {
  draft: "neutral",
  submit: "info",
  approve: "success",
  post: "success",
  done: "success",
  cancel: "attention",
} satisfies Record<ExpenseReportState, Tone>;
export const useExpenseStatus = () => useStatus("erp.depenses.states", EXPENSE_TONES);
export const useReportStatus = () => useStatus("erp.depenses.reportStates", REPORT_TONES);

/** The amount, and what it is in francs, else in the company's currency. */
export function useExpenseMoney() {
  const { format, cdf, about } = useMoneyFormat();
  return (amount: Money, company?: Money) => ({
    value: format(amount.amount, amount.currency),
    caption: cdf(amount) ?? (company && company.currency !== amount.currency ? about(company) : undefined),
  });
}
