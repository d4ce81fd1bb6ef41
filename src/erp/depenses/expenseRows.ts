import { type QueryKey, useQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import type { ExpenseReportSummary, ExpenseSummary } from "@/contract/depenses";
import { money } from "@/contract/fields";
import { useDates } from "@/core/dates";
import {
  openRecord,
  type Phase,
  priceIn,
  type Status,
  useErpContext,
  useLookupAll,
  usePendingWrites,
  useWaiting,
} from "@/erp/framework";
import { dots } from "@/ui/say";
import { expenseCategories, expensesPath, useExpenseMoney, useExpenseStatus, useReportStatus } from "./data";
import { categoryOf, spentOf } from "./expenseValues";

/** Three kinds of rows share one look: an expense, one that the list doesn't hold yet, a report of somebody. */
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

function useUnreadStatus(): (phase: Phase) => ExpenseRowData["status"] {
  const t = useTranslations("app.form.unread");
  return (phase) => ({ label: t(phase), tone: "neutral" });
}

type ExpenseBody = {
  name?: string;
  date?: string;
  categoryId?: number;
  amount?: number;
  quantity?: number;
  currency?: string;
};

/** What a row says of an expense as it was written. */
function useWritten(space: string) {
  const amounts = useExpenseMoney();
  const dates = useDates();
  const categories = useQuery(expenseCategories(space)).data;
  const company = useErpContext(space).data?.company;
  return (body: unknown) => {
    const expense = body as ExpenseBody;
    const category = categoryOf(categories, { id: expense.categoryId });
    const spent = spentOf(expense, category, company?.currency);
    const worth = company && priceIn(company.currency, spent, company.cdfRate);
    return {
      title: expense.name ?? "",
      meta: dots(dates.weekday(expense.date), category?.name) || undefined,
      ...amounts(
        money(spent.amount, spent.currency, company?.cdfRate),
        worth ? money(worth, company.currency) : undefined,
      ),
    };
  };
}

/** New expenses that the list doesn't hold yet. */
export function useWaitingRows(space: string, list: QueryKey): ExpenseRowData[] {
  const written = useWritten(space);
  const statusOf = useUnreadStatus();
  const path = expensesPath(space);
  const waiting = useWaiting(path, list, "POST").filter((item) => item.path === path);
  useLookupAll(space, { kind: "product", filter: "expense" }); // the form's own: without it, no first expense offline
  return waiting.map(({ id, label, body, files, phase, made }) => {
    const row = written(body);
    return {
      ...row,
      id,
      title: row.title || label,
      status: statusOf(phase),
      hasReceipt: !!files?.length,
      isWaiting: phase !== "sent",
      open: made ? () => openRecord(space, "expense", made) : undefined,
    };
  });
}

/** The list's own, with the changes that it doesn't hold yet: beside "saved", the former amount would pass for the new one. */
export function useExpenseRows(space: string, list: QueryKey): (expenses: ExpenseSummary[]) => ExpenseRowData[] {
  const amounts = useExpenseMoney();
  const dates = useDates();
  const written = useWritten(space);
  const statusOf = useExpenseStatus();
  const unreadStatus = useUnreadStatus();
  const path = expensesPath(space);
  const pending = usePendingWrites(space, "depenses/expenses", list);
  const edits = useWaiting(path, list, "PATCH");
  return (expenses) =>
    expenses.map(({ id, name, state, date, category, amount, companyAmount, receipts }) => {
      const edit = edits.findLast((write) => write.path === `${path}/${id}`);
      return {
        id: String(id),
        title: name,
        meta: dots(dates.weekday(date), category?.name) || undefined,
        ...amounts(amount, companyAmount),
        ...(edit && written(edit.body)),
        status: pending.has(id) ? unreadStatus(pending.get(id)!) : statusOf(state),
        hasReceipt: receipts > 0,
        isWaiting: pending.has(id) && pending.get(id) !== "sent",
        open: () => openRecord(space, "expense", id),
      };
    });
}

export function useReportRows(space: string): (reports: ExpenseReportSummary[]) => ExpenseRowData[] {
  const t = useTranslations("erp.depenses.home");
  const amounts = useExpenseMoney();
  const statusOf = useReportStatus();
  return (reports) =>
    reports.map(({ id, name, state, employee, expenseCount, total }) => ({
      id: `report ${id}`,
      title: employee.name,
      person: employee.name,
      meta: dots(name, t("notes", { count: expenseCount })),
      ...amounts(total),
      status: statusOf(state),
      open: () => openRecord(space, "report", id),
    }));
}
