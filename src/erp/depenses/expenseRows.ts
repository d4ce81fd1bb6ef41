import { useTranslations } from "use-intl";
import { type ExpenseReportSummary, type ExpenseSummary, isExpenseCurrency } from "@/contract/depenses";
import { useDates } from "@/core/dates";
import { openRecord, type Status, usePendingWrites, useWaiting } from "@/erp/framework";
import { dots } from "@/ui/say";
import { expensesPath, useExpenseMoney, useExpenseStatus, useReportStatus } from "./data";

/** Three kinds of rows share one look: an expense, one that waits on the phone, a report of somebody. */
export type ExpenseRowData = {
  id: string;
  title: string;
  meta?: string;
  value: string;
  caption?: string;
  status: Pick<Status, "label" | "tone">;
  hasReceipt?: boolean;
  isWaiting?: boolean;
  person?: string;
  open?(): void;
};

const useWaitingStatus = () => ({
  label: useTranslations("erp.employes.shared")("pending"),
  tone: "neutral" as const,
});

/** New expenses that have not reached the space. */
export function useWaitingRows(space: string): ExpenseRowData[] {
  const money = useExpenseMoney();
  const dates = useDates();
  const status = useWaitingStatus();
  const path = expensesPath(space);
  const items = useWaiting(path, "POST").filter((item) => item.path === path);
  return items.map(({ id, label, body, files }) => {
    const { name, date, amount = 0, currency } = body as Partial<Record<string, string>> & { amount?: number };
    return {
      id,
      title: name || label,
      meta: dates.weekday(date) || undefined,
      value: money({ amount, currency: isExpenseCurrency(currency) ? currency : "USD" }).value,
      status,
      hasReceipt: !!files?.length,
      isWaiting: true,
    };
  });
}

export function useExpenseRows(space: string): (expenses: ExpenseSummary[]) => ExpenseRowData[] {
  const money = useExpenseMoney();
  const dates = useDates();
  const statusOf = useExpenseStatus();
  const waitingStatus = useWaitingStatus();
  const pending = usePendingWrites(space, "depenses/expenses");
  return (expenses) =>
    expenses.map(({ id, name, state, date, category, amount, companyAmount, receipts }) => ({
      id: String(id),
      title: name,
      meta: dots(dates.weekday(date), category?.name) || undefined,
      ...money(amount, companyAmount),
      status: pending.has(id) ? waitingStatus : statusOf(state),
      hasReceipt: receipts > 0,
      isWaiting: pending.has(id),
      open: () => openRecord(space, "expense", id),
    }));
}

export function useReportRows(space: string): (reports: ExpenseReportSummary[]) => ExpenseRowData[] {
  const t = useTranslations("erp.depenses.home");
  const money = useExpenseMoney();
  const statusOf = useReportStatus();
  return (reports) =>
    reports.map(({ id, name, state, employee, expenseCount, total }) => ({
      id: `report ${id}`,
      title: employee.name,
      person: employee.name,
      meta: dots(name, t("notes", { count: expenseCount })),
      ...money(total),
      status: statusOf(state),
      open: () => openRecord(space, "report", id),
    }));
}
