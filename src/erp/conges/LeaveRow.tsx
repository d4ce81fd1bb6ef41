import { useTranslations } from "use-intl";
import type { LeaveRecord } from "@/contract/conges";
import { openRecord } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { useLeaveStatus, useLeaveTimes } from "./data";

type LeaveRowProps = { space: string; leave: LeaveRecord; isOthers: boolean }; // others': somebody's to decide on

export function LeaveRow({ space, leave, isOthers }: LeaveRowProps) {
  const t = useTranslations("erp.conges.home");
  const { label, tone } = useLeaveStatus()(leave.state);
  const { period, duration } = useLeaveTimes(space)(leave);
  const { id, type, employee, description, needsSecondApproval } = leave;
  return (
    <ListRow
      avatar={isOthers ? employee.name : undefined}
      title={isOthers ? employee.name : type.name}
      titleLines={2}
      subtitle={[period, isOthers ? type.name : description].filter(Boolean).join("\n")}
      subtitleLines={isOthers ? 0 : 4} // only a long reason is cut
      value={duration}
      pill={isOthers && needsSecondApproval ? t("firstApproval") : label}
      pillTone={tone}
      onPress={() => openRecord(space, "leave", id)}
    />
  );
}
