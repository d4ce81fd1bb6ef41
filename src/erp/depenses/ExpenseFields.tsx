import { useTranslations } from "use-intl";
import type { Expense, ExpenseCategory } from "@/contract/depenses";
import {
  apiImage,
  type Form,
  FormChoice,
  FormDate,
  FormMoney,
  FormNumber,
  FormPhoto,
  FormRelation,
  FormText,
  useApiToken,
  useQuantity,
  useSpace,
} from "@/erp/framework";
import { Card } from "@/ui/Card";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { expensesPath } from "./data";
import type { ExpenseFormValues } from "./expenseValues";

type ExpenseFieldsProps = {
  form: Form<ExpenseFormValues>;
  expense?: Expense; // none: a new one
  category?: ExpenseCategory;
  currency: string; // the company's
  cdfRate?: number | null;
};

/** The receipt first: it is in the hand. */
export function ExpenseFields({ form, expense, category, currency, cdfRate }: ExpenseFieldsProps) {
  const t = useTranslations("erp.depenses.new");
  const { format } = useMoneyFormat();
  const { unitCost, uom, description } = category ?? {};
  const perUnit = unitCost ? t("unitCost", { cost: format(unitCost, currency), uom: uom ?? "" }) : undefined;
  return (
    <>
      <FormPhoto form={form} name="receipt" texts="erp.depenses.receipt" current={useCurrentReceipts(expense)} />
      <FormRelation
        form={form}
        name="categoryId"
        text="category"
        hint={perUnit ?? description ?? ""}
        kind="product"
        filter="expense"
        preload
        required
      />
      <FormText form={form} name="name" placeholder={form.values.categoryId?.label} />
      {category && unitCost && perUnit ? (
        <>
          <FormNumber form={form} name="quantity" max={100_000} decimals={2} unit={uom ?? undefined} required />
          <Sum
            name={category.name}
            quantity={form.values.quantity ?? 0}
            unitCost={unitCost}
            detail={perUnit}
            currency={currency}
          />
        </>
      ) : (
        <Amount form={form} cdfRate={cdfRate} />
      )}
      <FormDate form={form} name="date" max="today" required />
      <FormChoice
        form={form}
        name="paidBy"
        chips
        options={[
          { value: "employee", label: t("paidByMe"), description: t("paidByMeHint") },
          { value: "company", label: t("paidByCompany"), description: t("paidByCompanyHint") },
        ]}
      />
      <FormText form={form} name="description" kind="long" />
    </>
  );
}

/** In dollars or francs; an expense in a third currency keeps it. */
function Amount({ form, cdfRate }: Pick<ExpenseFieldsProps, "form" | "cdfRate">) {
  const t = useTranslations("erp.depenses.new");
  const { about } = useMoneyFormat();
  const { currency, amount } = form.values;
  const isOther = !["USD", "CDF"].includes(currency);
  const inDollars = currency === "CDF" && amount && cdfRate ? about({ amount: amount / cdfRate, currency: "USD" }) : "";
  return (
    <>
      <FormChoice
        form={form}
        name="currency"
        chips
        options={[
          { value: "USD", label: t("usd") },
          { value: "CDF", label: t("cdf") },
          ...(isOther ? [{ value: currency, label: currency }] : []),
        ]}
      />
      <FormMoney form={form} name="amount" hint={inDollars} currency={currency} cdfRate={cdfRate} required />
    </>
  );
}

type SumProps = { name: string; quantity: number; unitCost: number; detail: string; currency: string };

function Sum({ name, quantity, unitCost, detail, currency }: SumProps) {
  const number = useQuantity();
  const { format } = useMoneyFormat();
  return (
    <Card>
      <LeaderRow
        label={name}
        quantity={number(quantity)}
        value={format(unitCost * quantity, currency)}
        detail={detail}
      />
    </Card>
  );
}

function useCurrentReceipts(expense?: Expense) {
  const space = useSpace();
  const token = useApiToken();
  if (!expense) return undefined;
  const receipts = (expense.receiptList ?? []).filter(({ mimeType }) => /^image\/|^application\/pdf$/.test(mimeType));
  const image = receipts.find(({ mimeType }) => mimeType.startsWith("image/"));
  return {
    count: receipts.length,
    image: image && apiImage(`${expensesPath(space)}/${expense.id}/receipt?v=${image.id}`, token),
    pdfName: image ? undefined : receipts[0]?.name,
  };
}
