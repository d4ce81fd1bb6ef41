import { useQuery } from "@tanstack/react-query";
import FilePen from "lucide-react-native/icons/file-pen";
import { useTranslations } from "use-intl";
import { type Expense, expenseInputSchema, expenseUpdateSchema } from "@/contract/depenses";
import { FormScreen, useErpContext, useGroupTexts } from "@/erp/framework";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { expenseCategories, useExpense } from "./data";
import { ExpenseFields } from "./ExpenseFields";
import { categoryOf, type ExpenseFormValues, expenseBody, expenseValuesOf, spentOf } from "./expenseValues";

/** Creates and edits: the address of a new expense has no id. */
export function ExpenseEdit() {
  const t = useTranslations("erp.depenses");
  const { format } = useMoneyFormat();
  const errorText = useExpenseErrorText();
  const record = useExpense();
  const { space, data: expense } = record;
  const isNew = !record.id;
  const company = useErpContext(space).data?.company;
  const currency = company?.currency ?? "USD";
  const categories = useQuery(expenseCategories(space)).data;
  const categoryIn = ({ categoryId }: ExpenseFormValues) => categoryOf(categories, categoryId, expense);
  const stateOf = (key: "pending" | "locked") => ({
    icon: FilePen,
    title: t(`edit.${key}Title`),
    body: t(`edit.${key}Body`),
  });
  return (
    <FormScreen<ExpenseFormValues, Expense>
      record={isNew ? { ...record, screen: undefined } : record} // a new one shows in the list
      texts="erp.depenses.new"
      eyebrow={isNew ? t("title") : expense?.name}
      title={isNew ? t("new.title") : t("edit.title")}
      saveLabel={isNew ? t("new.submit") : t("edit.save")}
      closed={({ editable, writeDate }, { pending }) =>
        pending ? stateOf("pending") : !(editable && writeDate) && stateOf("locked")
      }
      schema={isNew ? expenseInputSchema : expenseUpdateSchema}
      initial={(stored) => expenseValuesOf(stored, currency)}
      body={(values) => expenseBody(values, categoryIn(values), currency)}
      label={(values) => {
        const name = values.name.trim();
        if (!isNew) return t("edit.queueLabel", { name: name || (expense?.name ?? "") });
        const spent = spentOf(values, categoryIn(values), currency);
        return t("new.queueLabel", {
          name: name || (values.categoryId?.label ?? ""),
          amount: format(spent.amount, spent.currency),
        });
      }}
      errorText={errorText}
      savedMessage={() => (isNew ? t("new.saved") : t("edit.saved"))}
    >
      {(form, values) => (
        <ExpenseFields
          form={form}
          expense={expense}
          category={categoryIn(values)}
          currency={currency}
          cdfRate={company?.cdfRate}
        />
      )}
    </FormScreen>
  );
}
export { ExpenseEdit as ExpenseNew };

/** What is missing goes by the field; what the space refuses, by its code. */
function useExpenseErrorText() {
  const t = useTranslations("erp.depenses.new");
  const errors = useGroupTexts("errors");
  const missing: Partial<Record<string, string>> = {
    categoryId: t("needCategory"),
    name: errors("expense_name_required"),
    amount: errors("expense_amount_required"),
    quantity: t("needQuantity"),
    date: t("needDate"),
  };
  return (path: string, code: string, { categoryId }: ExpenseFormValues): string | undefined => {
    if (path === "name" && !categoryId) return ""; // the missing category says it
    const own = missing[path];
    return own && code !== "validation_failed" ? (errors(code) ?? own) : own;
  };
}
