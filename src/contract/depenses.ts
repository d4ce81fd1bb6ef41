// What employees spent, and the reports in which their managers decide on it.
import { z } from "zod";
import {
  amount,
  day,
  erpListQuery,
  fromTexts,
  id,
  ids,
  type ListPage,
  type Money,
  type Named,
  type RecordLink,
  text,
  withWriteDate,
} from "./fields";

export const EXPENSE_STATES = ["draft", "reported", "submitted", "approved", "done", "refused"] as const;
export type ExpenseState = (typeof EXPENSE_STATES)[number];
export const EXPENSE_REPORT_STATES = ["draft", "submit", "approve", "post", "done", "cancel"] as const;
export type ExpenseReportState = (typeof EXPENSE_REPORT_STATES)[number];
export const EXPENSE_REPORT_RESETTABLE: ExpenseReportState[] = ["submit", "cancel"];
export const EXPENSE_CURRENCIES = ["USD", "CDF"] as const;
export type ExpenseCurrency = (typeof EXPENSE_CURRENCIES)[number];
export const isExpenseCurrency = (code?: string): code is ExpenseCurrency =>
  EXPENSE_CURRENCIES.some((one) => one === code);
export const EXPENSE_FILTERS = ["to_submit", "submitted", "all"] as const;
export const expenseListQuerySchema = erpListQuery(EXPENSE_FILTERS, ["date_desc"]);
/** The part of a multipart body that carries a receipt. */
export const EXPENSE_RECEIPT_FIELD = "receipt";

const expense = z.object({
  name: text(120, 1, "expense_name_required"),
  categoryId: id,
  amount: amount(1e8),
  quantity: amount(1e6).gt(0).default(1),
  currency: z.enum(EXPENSE_CURRENCIES).default("USD"),
  date: day,
  paidBy: z.enum(["employee", "company"]).default("employee"),
  description: text(1000).optional(),
});
export const expenseInputSchema = fromTexts(expense);
export const expenseUpdateSchema = fromTexts(
  withWriteDate(expense.extend({ description: text(1000).meta({ max: 1000, blank: "" }) })),
);
export const EXPENSE_SUBMIT_MAX = 50;
export const expenseSubmitInputSchema = z.object({ ids: ids(EXPENSE_SUBMIT_MAX).min(1) });
export const expenseRefuseInputSchema = z.object({ reason: text(300, 1, "refuse_reason_required") });

// Answers

export type ExpenseSummary = {
  id: number;
  name: string;
  state: ExpenseState;
  date: string;
  category: Named | null;
  amount: Money;
  companyAmount?: Money; // in the company's currency
  receipts: number;
  employee: { name: string };
  paidBy: "employee" | "company";
  report: { name: string } | null;
};
export type ExpenseReceipt = { id: number; mimeType: string; name: string };
export type Expense = ExpenseSummary & {
  quantity: number;
  uom: string | null;
  unitAmount: number;
  description: string | null;
  editable: boolean;
  writeDate: string;
  receiptList: ExpenseReceipt[];
  links: RecordLink[]; // "report"
};
export type ExpenseCategory = Named & { unitCost: number | null; uom: string | null; description: string | null };

export type ExpenseReportSummary = {
  id: number;
  name: string;
  state: ExpenseReportState;
  employee: { name: string };
  expenseCount: number;
  total: Money;
};
export type ExpenseReportLine = Pick<ExpenseSummary, "id" | "name" | "date" | "receipts" | "amount"> & {
  category: { name: string } | null;
};
export type ExpenseReport = ExpenseReportSummary & {
  date: string | null; // of the latest expense
  approvedBy: string | null; // who decided
  canApprove: boolean;
  cannotApproveReason: string | null;
  canSubmit: boolean;
  canReset: boolean;
  expenses: ExpenseReportLine[];
  links: RecordLink[]; // "expenses"
};
export type ExpenseApprovals = Omit<ListPage<ExpenseReportSummary>, "offset">;
