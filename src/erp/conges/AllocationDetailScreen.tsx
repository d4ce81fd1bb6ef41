import CalendarPlus from "lucide-react-native/icons/calendar-plus";
import CalendarRange from "lucide-react-native/icons/calendar-range";
import Check from "lucide-react-native/icons/check";
import MessageSquare from "lucide-react-native/icons/message-square";
import Tag from "lucide-react-native/icons/tag";
import User from "lucide-react-native/icons/user";
import X from "lucide-react-native/icons/x";
import { useTranslations } from "use-intl";
import { Facts, RecordScreen, StateScreen, StatusBar, useTeamFormat, useVerbs } from "@/erp/framework";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useAllocation, useAllocationStatus, useValidity } from "./data";

const STEPS = ["confirm", "validate"];

export function AllocationDetailScreen() {
  const t = useTranslations("erp.conges.allocations");
  const detail = useTranslations("erp.conges.detail");
  const record = useAllocation();
  const verbs = useVerbs(record);
  const statusOf = useAllocationStatus();
  const validity = useValidity();
  const { days } = useTeamFormat();
  const allocation = record.data;
  if (!allocation) return <StateScreen record={record} label={t("detail.label")} rows={3} />;

  const { state, type, isMine, canApprove, description } = allocation;
  const { name } = allocation.employee;
  const message = t("decideMessage");
  return (
    <RecordScreen
      record={record}
      title={isMine ? type.name : name}
      eyebrow={t(isMine ? "detail.mine" : "detail.label")}
      head={
        <StatusBar
          steps={STEPS.map((key) => ({ key, label: statusOf(key).label }))}
          current={state}
          off={!STEPS.includes(state) && { key: state, label: statusOf(state).label }}
        />
      }
      actions={[
        {
          ...verbs.action({ key: "approve", body: null, done: t("approved", { name }) }),
          label: t("approve"),
          icon: Check,
          tone: "primary",
          hidden: !canApprove,
          confirm: { title: t("approveTitle", { name }), message, confirmLabel: t("approve") },
        },
        {
          ...verbs.action({ key: "refuse", body: null, done: t("refused", { name }), tone: "neutral" }),
          label: t("refuse"),
          icon: X,
          hidden: !canApprove,
          confirm: { title: t("refuseTitle", { name }), message, confirmLabel: t("refuse") },
        },
      ]}
    >
      <Facts
        rows={[
          { icon: User, label: detail("employee"), value: !isMine && name },
          { icon: Tag, label: t("type"), value: !isMine && type.name },
          { icon: CalendarPlus, label: t("detail.days"), value: days(allocation.days) },
          { icon: CalendarRange, label: t("period"), value: validity(allocation) },
          { icon: MessageSquare, label: t("reason"), value: description },
        ]}
      />
      {isMine && state === "confirm" && (
        <T variant="small" color={colors.mutedForeground}>
          {t("detail.waiting")}
        </T>
      )}
    </RecordScreen>
  );
}
