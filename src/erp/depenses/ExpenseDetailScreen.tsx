/*
 * Shows one expense as a slip with its progress, its linked report and its receipt, and offers to
 * submit or edit it. The record has two views: data may be no more than a row from the list, while
 * query.data is the expense's own read. The slip makes do with the first; the actions, links and
 * receipt wait for the second.
 */
import { Image } from "expo-image";
import FileText from "lucide-react-native/icons/file-text";
import Pencil from "lucide-react-native/icons/pencil";
import Send from "lucide-react-native/icons/send";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import type { Expense } from "@/contract/depenses";
import { useDates } from "@/core/dates";
import {
  apiImage,
  leaveScreen,
  openRecord,
  type RecordAction,
  RecordLinks,
  RecordScreen,
  StateScreen,
  StatusBar,
  useApiToken,
  useFileOpener,
  useQuantity,
  useVerbs,
} from "@/erp/framework";
import { Button } from "@/ui/Button";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { expensesPath, useExpense, useExpenseStatus } from "./data";

export function ExpenseDetailScreen() {
  const t = useTranslations("erp.depenses.detail");
  const states = useTranslations("erp.depenses.states");
  const links = useTranslations("erp.depenses.links");
  const record = useExpense();
  // Called before the early return because it uses hooks itself. Until the expense has been read
  // it returns an empty list.
  const actions = useExpenseActions(record);
  const { space, data: expense, query } = record;
  if (!expense) return <StateScreen record={record} label={t("label")} rows={3} avatar={false} />;

  const { state } = expense;
  // A reported expense takes the place of the draft step, so the bar keeps the same length and
  // current still finds its step: reported, submitted, approved, done. Refused is not a step, and
  // is passed separately as off.
  const steps = [state === "reported" ? "reported" : "draft", "submitted", "approved", "done"] as const;
  // The receipts are passed on even when undefined, as Receipt tells that case from an empty list.
  return (
    <RecordScreen
      record={record}
      label={t("label")}
      actions={actions}
      waiting={t("pendingEdit")}
      chatterSections={["activities", "history"]}
      head={
        <StatusBar
          steps={steps.map((key) => ({ key, label: states(key) }))}
          current={state}
          off={state === "refused" && { key: state, label: states("refused") }}
        />
      }
    >
      <ExpenseSlip expense={expense} />
      <RecordLinks links={query.data?.links} targets={{ report: { to: "report", label: () => links("report") } }} />
      {expense.description && (
        <Section title={t("description")}>
          <T style={styles.text}>{expense.description}</T>
        </Section>
      )}
      <Receipt space={space} id={expense.id} receipts={query.data?.receiptList} />
    </RecordScreen>
  );
}

/**
 * Takes the record as useExpense returns it and borrows its type, so the two cannot drift apart.
 */
function useExpenseActions({ space, id, query, pending, list, key, refresh }: ReturnType<typeof useExpense>) {
  const t = useTranslations("erp.depenses");
  const { format } = useMoneyFormat();
  // The path is that of all expenses, not of this one: submitting names its expenses by ids in the
  // body, here a list of one.
  const verbs = useVerbs({ path: expensesPath(space), key, refresh });
  const expense = query.data;
  // Stands after the hooks, which must run on each render.
  if (!expense) return [];
  // The confirmation states the amount in the company's currency when there is one, otherwise the
  // amount as paid.
  const total = expense.companyAmount ?? expense.amount;
  // Closes both actions when the expense may no longer be edited or a change to it is still
  // pending.
  const isClosed = !expense.editable || pending;
  const done = t("home.submittedToast", { count: 1 });
  const actions: RecordAction[] = [
    {
      ...verbs.action({
        key: "submit",
        body: { ids: [id] },
        makes: true,
        record: false,
        done,
        saved: done,
        // Goes back to the list, as a submitted expense leaves nothing more to do here.
        after: () => leaveScreen(list),
      }),
      label: t("detail.submit"),
      icon: Send,
      tone: "primary",
      hidden: isClosed,
      confirm: {
        title: t("home.submitTitle", { count: 1 }),
        message: t("home.submitMessage", { total: format(total.amount, total.currency) }),
        confirmLabel: t("home.submitConfirm"),
      },
    },
    {
      key: "edit",
      label: t("detail.edit"),
      icon: Pencil,
      network: "queue",
      hidden: isClosed,
      onPress: () => openRecord(space, "expense", id, "modifier"),
    },
  ];
  return actions;
}

/** Opened from a list without a network, it may be the list's row alone. */
function ExpenseSlip({ expense }: { expense: Expense }) {
  const t = useTranslations("erp.depenses.detail");
  const dates = useDates();
  const number = useQuantity();
  const { format } = useMoneyFormat();
  // useExpenseStatus returns a function, called at once with the state. The result is spread into
  // the pill as its props.
  const status = useExpenseStatus()(expense.state);
  // A list row may lack the quantity. Taken as 1, it also hides the line with the calculation.
  const {
    name,
    employee,
    category,
    date,
    paidBy,
    amount,
    companyAmount,
    quantity = 1,
    uom,
    unitAmount,
    report,
  } = expense;
  const paid = format(amount.amount, amount.currency);
  // The unit price is in the company's currency when that amount exists. For 56,000 CDF paid and
  // 20 USD for the company, a unit amount of 10 is written in dollars. The 0 fills in for a
  // missing price.
  const unit = format(unitAmount ?? 0, (companyAmount ?? amount).currency);
  // The quantity and its calculation appear only when it is not 1, for example "2 kg × 10". The
  // company amount adds a muted row, but the total stays the amount paid, whose value and currency
  // are spread into SlipTotal.
  return (
    <Slip accessibilityLabel={t("a11y", { name, amount: paid })}>
      <SlipHeader kind={t("kind")} issuer={employee?.name} />
      <SlipDivider />
      <SlipFields>
        <SlipField label={t("category")} value={category?.name ?? "—"} />
        <SlipFieldStack>
          <SlipField num label={t("date")} value={dates.medium(date)} />
          <SlipField label={t("paidBy")} value={t(paidBy === "company" ? "paidByCompany" : "paidByEmployee")} />
        </SlipFieldStack>
      </SlipFields>
      <SlipDivider />
      <LeaderRow
        label={name}
        value={paid}
        quantity={quantity === 1 ? undefined : number(quantity)}
        detail={quantity === 1 ? undefined : `${number(quantity)} ${uom ?? ""} × ${unit}`}
      />
      {companyAmount && (
        <LeaderRow muted label={t("companyAmount")} value={format(companyAmount.amount, companyAmount.currency)} />
      )}
      <SlipDivider solid />
      <SlipTotal
        label={t("total")}
        {...amount}
        caption={report ? t("inReport", { report: report.name }) : undefined}
        status={<StatusPill {...status} />}
      />
    </Slip>
  );
}

/**
 * Undefined receipts mean that the expense itself has not been read yet, an empty list that it has
 * none, and each has its own text. An image is shown in place, while a PDF gets a button that
 * opens it.
 */
function Receipt({ space, id, receipts }: { space: string; id: number; receipts?: Expense["receiptList"] }) {
  const t = useTranslations("erp.depenses.detail");
  const shared = useTranslations("erp.employes.shared");
  const token = useApiToken();
  const files = useFileOpener();
  // The address holds the expense's id but not the file's. The image therefore adds its own id as
  // v, so that a replaced receipt has a new address and is not answered from the image cache.
  const path = `${expensesPath(space)}/${id}/receipt`;
  // The first image wins, even when a PDF comes before it in the list.
  const image = receipts?.find(({ mimeType }) => mimeType.startsWith("image/"));
  const pdf = receipts?.find(({ mimeType }) => mimeType === "application/pdf");
  return (
    <Section title={t("receipt")}>
      {image ? (
        <Image
          source={apiImage(`${path}?v=${image.id}`, token)}
          contentFit="contain"
          style={styles.photo}
          accessibilityLabel={t("receiptA11y")}
        />
      ) : pdf ? (
        <Button
          variant="neutral"
          icon={FileText}
          label={t("openPdf")}
          loading={files.busy}
          onPress={() => files.open(path, pdf.name || "justificatif.pdf", pdf.mimeType)}
        />
      ) : (
        <T variant="small" color={colors.mutedForeground} style={styles.text}>
          {receipts ? t("noReceipt") : shared("notYetSeenBody")}
        </T>
      )}
    </Section>
  );
}

/**
 * The fixed ratio gives the photo its height before it has loaded: 300 wide makes 400 high. With
 * contain, a receipt of another shape is shown whole, on the muted background.
 */
const styles = StyleSheet.create({
  text: { paddingHorizontal: spacing.xs }, // as the section's title
  photo: { width: "100%", aspectRatio: 3 / 4, borderRadius: radius.xl, backgroundColor: colors.muted },
});
