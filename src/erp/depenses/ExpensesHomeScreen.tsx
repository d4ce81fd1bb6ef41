import { type QueryKey, useQuery } from "@tanstack/react-query";
import Camera from "lucide-react-native/icons/camera";
import Inbox from "lucide-react-native/icons/inbox";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import Send from "lucide-react-native/icons/send";
import type { ReactNode } from "react";
import { useTranslations } from "use-intl";
import { EXPENSE_SUBMIT_MAX, type ExpenseSummary } from "@/contract/depenses";
import {
  ListFallback,
  openScreen,
  RowList,
  type SheetState,
  useCompanyName,
  useList,
  usePendingWrites,
  useRubricParam,
  useSheet,
  useSpace,
  useVerbs,
} from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { FilterChips } from "@/ui/FilterChips";
import { IconButton } from "@/ui/IconButton";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { expenseApprovals, expenseList, expensesPath } from "./data";
import { ExpenseRow } from "./ExpenseRow";
import { type ExpenseRowData, useExpenseRows, useReportRows, useWaitingRows } from "./expenseRows";
import { expenseTotals } from "./expenseTotals";

const VIEWS = ["mine", "approvals"] as const;

/** One's own expenses; for who decides on others', also the reports that wait. */
export function ExpensesHomeScreen() {
  const t = useTranslations("erp.depenses");
  const space = useSpace();
  const [view, setView] = useRubricParam("vue", VIEWS, "mine", { valider: "approvals" });
  const list = useList(expenseList(space));
  const reports = useQuery(expenseApprovals(space));
  const toDecide = reports.data?.total ?? 0;
  const isDeciding = view === "approvals" && toDecide > 0;
  const waitingRows = useWaitingRows(space, list.key);
  const ownRows = useExpenseRows(space, list.key)(list.items);
  const reportRows = useReportRows(space)(reports.data?.items ?? []);
  const own = [...(list.filter === "submitted" ? [] : waitingRows), ...ownRows];
  const rows: ExpenseRowData[] = isDeciding ? reportRows : own;
  const pending = usePendingWrites(space, "depenses/expenses", list.key);
  // Submitted now, an expense would no longer take the change that waits.
  const isReady = ({ id, state }: ExpenseSummary) => ["draft", "reported"].includes(state) && !pending.has(id);
  const canSubmit = list.filter === "to_submit" && !isDeciding;
  const ready = canSubmit ? list.items.filter(isReady).slice(0, EXPENSE_SUBMIT_MAX) : [];

  const submitting = useSheet<ExpenseSummary[]>();
  const create = () => openScreen(`/erp/${space}/depenses/nouveau`);
  const isEmpty = !isDeciding && !!list.query.data && !rows.length;
  // With a bar at the bottom the new expense moves to the top; an empty list offers it itself.
  useCreateAction(ready.length || isEmpty ? null : { label: t("home.new"), onPress: create });
  const action = { label: t("home.new"), onPress: create };
  const empty = isDeciding
    ? { icon: Inbox, title: t("home.noApprovals") }
    : {
        icon: ReceiptText,
        title: t(`home.empty.${list.filter as "all"}`),
        body: t("home.emptyBody"),
        action,
      };
  return (
    <>
      <Screen
        back
        scroll={false}
        actions={ready.length > 0 && <IconButton icon={Camera} variant="tinted" {...action} />}
        footer={ready.length > 0 && <Submission expenses={ready} onSubmit={() => submitting.open(ready)} />}
      >
        <RowList
          list={{
            ...(isDeciding ? { items: rows, query: undefined } : { ...list, items: rows }),
            refresh: () => Promise.all([list.refresh(), reports.refetch()]),
          }}
          fallback={<ListFallback query={isDeciding ? reports : list.query} empty={empty} avatar={false} rows={4} />}
          header={
            <Head
              views={
                toDecide > 0 && (
                  <FilterChips
                    label={t("home.segments")}
                    value={view}
                    onChange={setView}
                    options={[
                      { value: "mine", label: t("home.mine") },
                      { value: "approvals", label: t("home.approvals"), count: toDecide },
                    ]}
                  />
                )
              }
              filters={
                !isDeciding && (
                  <FilterChips
                    label={t("home.filter")}
                    value={list.filter}
                    onChange={(filter) => list.setFilter(String(filter))}
                    options={[
                      { value: "to_submit", label: t("home.toSubmit") },
                      { value: "submitted", label: t("home.submitted") },
                      { value: "all", label: t("home.all") },
                    ]}
                  />
                )
              }
            />
          }
        >
          {(row) => <ExpenseRow row={row} />}
        </RowList>
      </Screen>
      <SubmitSheet space={space} sheet={submitting} list={list.key} />
    </>
  );
}

function Head({ views, filters }: { views: ReactNode; filters: ReactNode }) {
  const t = useTranslations("erp.depenses");
  return (
    <>
      <ScreenTitle title={t("title")} eyebrow={useCompanyName(useSpace())} lead={t("home.lead")} />
      <OfflineBanner />
      {views}
      {filters}
    </>
  );
}

/** All that is ready goes to the manager in one report. */
function Submission({ expenses, onSubmit }: { expenses: ExpenseSummary[]; onSubmit: () => void }) {
  const t = useTranslations("erp.depenses.home");
  const shared = useTranslations("erp.employes.shared");
  const { online } = useConnectivity();
  return (
    <>
      {!online && (
        <T variant="small" color={colors.mutedForeground} style={{ textAlign: "center" }}>
          {shared("onlineOnly")}
        </T>
      )}
      <Button icon={Send} label={t("submit", { count: expenses.length })} disabled={!online} onPress={onSubmit} />
    </>
  );
}

type SubmitSheetProps = { space: string; sheet: SheetState<ExpenseSummary[]>; list: QueryKey };

/** It asks about the expenses that it was opened with: the list is read again beneath it when no answer came. */
function SubmitSheet({ space, sheet, list }: SubmitSheetProps) {
  const t = useTranslations("erp.depenses.home");
  const { format } = useMoneyFormat();
  const verbs = useVerbs({
    path: expensesPath(space),
    key: list, // read again before the sheet closes, or it would offer them once more
    refresh: [["erp", space, "depenses"]],
  });
  const expenses = sheet.subject ?? [];
  const count = expenses.length;
  const amounts = expenses.map(({ amount, companyAmount }) => companyAmount ?? amount);
  const total = expenseTotals(amounts).map((sum) => format(sum.amount, sum.currency));
  const submit = () =>
    verbs.run({
      key: "submit",
      body: { ids: expenses.map(({ id }) => id) },
      makes: true,
      record: false,
      done: t("submittedToast", { count }),
      saved: t("submittedToast", { count }),
    });
  return (
    <ConfirmSheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={t("submitTitle", { count })}
      message={t("submitMessage", { total: total.join(" + ") })}
      confirmLabel={t("submitConfirm")}
      cancelLabel={t("back")}
      onConfirm={async () => {
        if (!(await submit())) throw new Error("refused"); // the sheet stays, and offers it again
      }}
    />
  );
}
