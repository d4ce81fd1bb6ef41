import Check from "lucide-react-native/icons/check";
import Send from "lucide-react-native/icons/send";
import Undo2 from "lucide-react-native/icons/undo-2";
import X from "lucide-react-native/icons/x";
import { useTranslations } from "use-intl";
import { EXPENSE_REPORT_STATES, type ExpenseReport, expenseRefuseInputSchema } from "@/contract/depenses";
import { useDates } from "@/core/dates";
import {
  type ErpRecord,
  FormSheet,
  FormText,
  isAllSent,
  leaveScreen,
  PendingWriteNote,
  type Phase,
  type Place,
  type RecordAction,
  RecordLinks,
  RecordScreen,
  readNow,
  type SheetState,
  StateScreen,
  StatusBar,
  unchanged,
  usePendingWrites,
  useSheet,
  useVerbs,
  type Verbs,
} from "@/erp/framework";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipField } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { expensesPath, useExpenseReport, useReportStatus } from "./data";

export function ReportDetailScreen() {
  const t = useTranslations("erp.depenses.report");
  const states = useTranslations("erp.depenses.reportStates");
  const links = useTranslations("erp.depenses.links");
  const record = useExpenseReport();
  const verbs = useVerbs(record);
  const refusing = useSheet();
  const { data: report, list } = record;
  const unread = useUnreadChanges(record);
  const actions = useReportActions(record, verbs, refusing.open);
  if (!report) return <StateScreen record={record} label={t("label")} rows={3} avatar={false} />;

  const { state, canApprove, cannotApproveReason, canSubmit, employee } = report;
  const note =
    (state === "submit" && !canApprove && cannotApproveReason) ||
    (state === "draft" && canSubmit && !unread.length && t("draftHint"));
  return (
    <RecordScreen
      record={record}
      label={t("label")}
      actions={actions}
      head={
        <StatusBar
          steps={EXPENSE_REPORT_STATES.filter((key) => key !== "cancel").map((key) => ({ key, label: states(key) }))}
          current={state}
          off={state === "cancel" && { key: state, label: states("cancel") }}
        />
      }
    >
      <ReportSlip report={report} />
      {canSubmit && unread.length > 0 && <PendingWriteNote isSent={isAllSent(unread)} />}
      {note && (
        <T variant="small" color={colors.mutedForeground}>
          {note}
        </T>
      )}
      <RecordLinks
        links={report.links}
        targets={{ expenses: { to: "expense", label: (count) => links("expenses", { count }) } }}
      />
      <RefuseSheet
        sheet={refusing}
        record={record}
        name={employee.name}
        verbs={verbs}
        leave={() => leaveScreen(list)}
      />
    </RecordScreen>
  );
}

/** The changes of its expenses that it wasn't read with. Submitted while one waits, the expense would no longer take it. */
function useUnreadChanges({ space, key, data: report }: ErpRecord<ExpenseReport>): { phase: Phase }[] {
  const pending = usePendingWrites(space, "depenses/expenses", key);
  return [...pending].flatMap(([id, phase]) => (report?.expenses.some((one) => one.id === id) ? [{ phase }] : []));
}

const paperOf = ({ total, expenses }: ExpenseReport) => ({
  total,
  lines: expenses.map(({ name, amount }) => ({ label: name, subtotal: amount })),
});

/** The space says who may decide. */
function useReportActions(
  record: ErpRecord<ExpenseReport>,
  verbs: Verbs<ExpenseReport>,
  refuse: () => void,
): RecordAction[] {
  const { space, data: report, list } = record;
  const t = useTranslations("erp.depenses.report");
  const home = useTranslations("erp.depenses.home");
  const { format } = useMoneyFormat();
  const isHeldBack = useUnreadChanges(record).length > 0;
  if (!report) return [];
  const { state, employee, canApprove, canSubmit, canReset, expenses } = report;
  const { name } = employee;
  const total = format(report.total.amount, report.total.currency);
  const mayDecide = state === "submit" && canApprove;
  return [
    {
      ...verbs.action({
        key: "approve",
        body: null,
        check: () => unchanged(record, paperOf),
        wasApplied: async () => ["approve", "post", "done"].includes((await readNow(record)).state),
        done: t("approved", { name }),
        after: () => leaveScreen(list),
      }),
      label: t("approve"),
      icon: Check,
      tone: "primary",
      hidden: !mayDecide,
      confirm: {
        title: t("approveTitle", { name }),
        message: t("approveMessage", { total }),
        confirmLabel: t("approve"),
      },
    },
    {
      ...verbs.action({
        key: "submit",
        path: `${expensesPath(space)}/submit`,
        body: { ids: expenses.map(({ id }) => id) },
        makes: true,
        record: false,
        done: t("submitted"),
      }),
      label: t("submit"),
      icon: Send,
      tone: "primary",
      hidden: !canSubmit || isHeldBack,
      confirm: { title: t("submitTitle"), message: t("submitMessage", { total }), confirmLabel: home("submitConfirm") },
    },
    { key: "refuse", label: t("refuse"), icon: X, network: "required", hidden: !mayDecide, onPress: refuse },
    {
      ...verbs.action({ key: "draft", body: null, done: t("resetDone") }),
      label: t("reset"),
      icon: Undo2,
      hidden: !canReset,
      confirm: { title: t("resetTitle"), message: t("resetMessage"), confirmLabel: t("reset") },
    },
  ];
}

type RefuseSheetProps = {
  sheet: SheetState;
  record: Place<ExpenseReport>;
  name: string;
  verbs: Verbs<ExpenseReport>;
  leave(): void;
};

function RefuseSheet({ sheet, record, name, verbs, leave }: RefuseSheetProps) {
  const t = useTranslations("erp.depenses.report");
  return (
    <FormSheet<{ reason: string }, { reason: string }>
      sheet={sheet}
      texts="erp.depenses.report"
      title={t("refuseTitle", { name })}
      description={t("refuseMessage")}
      icon={X}
      tone="danger"
      keep
      submitLabel={() => t("refuse")}
      schema={expenseRefuseInputSchema}
      initial={() => ({ reason: "" })}
      blocked={({ reason }) => !reason.trim()}
      send={(body) =>
        verbs.run({
          key: "refuse",
          body,
          wasApplied: async () => (await readNow(record)).state === "cancel",
          done: t("refused", { name }),
          after: leave,
          throws: true,
        })
      }
    >
      {(form) => <FormText form={form} name="reason" kind="long" required />}
    </FormSheet>
  );
}

function ReportSlip({ report }: { report: ExpenseReport }) {
  const t = useTranslations("erp.depenses.report");
  const dates = useDates();
  const { format } = useMoneyFormat();
  const status = useReportStatus()(report.state);
  const { name, employee, expenseCount, date, expenses, total, approvedBy, state } = report;
  const sum = format(total.amount, total.currency);
  return (
    <Slip accessibilityLabel={t("a11y", { name, employee: employee.name, total: sum })}>
      <SlipHeader
        kind={t("kind")}
        issuer={employee.name}
        issuerDetail={t("notes", { count: expenseCount })}
        partyLabel={t("subject")}
        party={name}
      />
      <SlipDivider />
      <SlipField num label={t("date")} value={dates.medium(date) || "—"} />
      <SlipDivider />
      <SlipSection title={t("lines")}>
        {expenses.map(({ id, name, date, category, receipts, amount }) => (
          <LeaderRow
            key={id}
            label={name}
            value={format(amount.amount, amount.currency)}
            detail={dots(dates.weekday(date), category?.name, t(receipts > 0 ? "withReceipt" : "withoutReceipt"))}
          />
        ))}
      </SlipSection>
      <SlipDivider solid />
      <SlipTotal
        label={t("total")}
        {...total}
        caption={approvedBy && state !== "submit" ? t("by", { name: approvedBy }) : undefined}
        status={<StatusPill {...status} />}
      />
    </Slip>
  );
}
