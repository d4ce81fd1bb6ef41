import CalendarDays from "lucide-react-native/icons/calendar-days";
import Check from "lucide-react-native/icons/check";
import Hourglass from "lucide-react-native/icons/hourglass";
import MessageSquare from "lucide-react-native/icons/message-square";
import User from "lucide-react-native/icons/user";
import X from "lucide-react-native/icons/x";
import { useTranslations } from "use-intl";
import type { LeaveRecord, LeaveState } from "@/contract/conges";
import { Facts, RecordScreen, StateScreen, StatusBar, useSheet, useVerbs } from "@/erp/framework";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { CancelSheet } from "./CancelSheet";
import { useLeave, useLeaveTimes } from "./data";

export function LeaveDetailScreen() {
  const t = useTranslations("erp.conges.detail");
  const record = useLeave();
  const times = useLeaveTimes(record.space);
  const verbs = useVerbs(record);
  const cancelling = useSheet();
  const leave = record.data;
  if (!leave) return <StateScreen record={record} label={t("label")} rows={3} />;

  const { type, state, isMine, canApprove, canCancel, needsSecondApproval, description } = leave;
  const { name } = leave.employee;
  const { period, duration } = times(leave);
  const isApproved = state === "validate" || state === "validate1";
  const approve = t(needsSecondApproval ? "approveFirst" : "approve");
  const notes = [
    canApprove && needsSecondApproval && t("secondApproval"),
    isMine && state === "confirm" && t("waiting"),
  ].filter((note) => note !== false);
  return (
    <RecordScreen
      record={record}
      title={isMine ? type.name : name}
      eyebrow={isMine ? t("mine") : type.name}
      head={<LeaveSteps leave={leave} />}
      actions={[
        {
          ...verbs.action({ key: "approve", body: null, done: t("approved", { name }) }),
          label: approve,
          icon: Check,
          tone: "primary",
          hidden: !canApprove,
          confirm: {
            title: t("approveTitle", { name }),
            message: dots(type.name, period, duration),
            confirmLabel: approve,
          },
        },
        {
          ...verbs.action({ key: "refuse", body: null, done: t("refused", { name }), tone: "neutral" }),
          label: t("refuse"),
          icon: X,
          hidden: !canApprove,
          confirm: { title: t("refuseTitle", { name }), message: t("refuseMessage"), confirmLabel: t("refuse") },
        },
        {
          key: "cancel",
          label: t(isApproved ? "cancel" : "withdraw"),
          icon: X,
          network: "required",
          hidden: !canCancel,
          onPress: cancelling.open,
        },
      ]}
    >
      <Facts
        rows={[
          { icon: CalendarDays, label: t("period"), value: period },
          { icon: Hourglass, label: t("duration"), value: duration },
          { icon: User, label: t("employee"), value: !isMine && name },
          { icon: MessageSquare, label: t("reason"), value: description },
        ]}
      />
      {notes.map((note) => (
        <T key={note} variant="small" color={colors.mutedForeground}>
          {note}
        </T>
      ))}
      <CancelSheet sheet={cancelling} record={record} verbs={verbs} isApproved={isApproved} />
    </RecordScreen>
  );
}

function LeaveSteps({ leave: { state, needsSecondApproval } }: { leave: LeaveRecord }) {
  const t = useTranslations("erp.conges.states");
  const steps: (LeaveState | false)[] = [
    state === "draft" && "draft",
    "confirm",
    (needsSecondApproval || state === "validate1") && "validate1",
    "validate",
  ];
  return (
    <StatusBar
      steps={steps.filter((key) => key !== false).map((key) => ({ key, label: t(key) }))}
      current={state}
      off={state === "refuse" && { key: state, label: t(state) }}
    />
  );
}
