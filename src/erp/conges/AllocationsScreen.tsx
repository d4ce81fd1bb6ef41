import CalendarPlus from "lucide-react-native/icons/calendar-plus";
import Inbox from "lucide-react-native/icons/inbox";
import { useTranslations } from "use-intl";
import { type AllocationRecord, LEAVE_ALLOCATION_FILTERS } from "@/contract/conges";
import { ListScreen, openRecord, useList, useRubricParam, useSpace, useTeamFormat } from "@/erp/framework";
import { FilterChips } from "@/ui/FilterChips";
import { ListRow } from "@/ui/ListRow";
import { allocationList, useAllocationStatus, useLeaveSummary, useValidity } from "./data";

/** The days that one was granted; for who decides on others', also the requests that wait. */
export function AllocationsScreen() {
  const t = useTranslations("erp.conges.allocations");
  const space = useSpace();
  const summary = useLeaveSummary(space);
  const [view, setView] = useRubricParam("vue", LEAVE_ALLOCATION_FILTERS, "mine");
  const isDeciding = !!summary.data?.isApprover && view === "approvals";
  const list = useList(allocationList(space, isDeciding ? "approvals" : "mine"));
  const mayAsk = !!summary.data?.employee && summary.data.allocationTypes.length > 0;
  return (
    <ListScreen
      list={{ ...list, refresh: () => Promise.all([list.refresh(), summary.refetch()]) }}
      texts="erp.conges.allocations"
      words={{
        eyebrow: summary.data?.employee?.name ?? "",
        new: t("request"),
        empty: t(isDeciding ? "emptyApprovals" : "emptyMine"),
        emptyBody: isDeciding ? "" : t("emptyMineBody"),
      }}
      icon={isDeciding ? Inbox : CalendarPlus}
      avatar={isDeciding}
      readOnly
      create={mayAsk && { to: `/erp/${space}/conges/allocations/nouvelle`, network: "required", inEmpty: !isDeciding }}
      chips={
        summary.data?.isApprover && (
          <FilterChips
            label={t("segments")}
            value={view}
            onChange={setView}
            options={LEAVE_ALLOCATION_FILTERS.map((value) => ({ value, label: t(value) }))}
          />
        )
      }
    >
      {(allocation) => <AllocationRow space={space} allocation={allocation} />}
    </ListScreen>
  );
}

function AllocationRow({ space, allocation }: { space: string; allocation: AllocationRecord }) {
  const validity = useValidity()(allocation);
  const { days } = useTeamFormat();
  const { label, tone } = useAllocationStatus()(allocation.state);
  const { id, isMine, type, employee, description } = allocation;
  return (
    <ListRow
      avatar={isMine ? undefined : employee.name}
      title={isMine ? type.name : employee.name}
      titleLines={2}
      subtitle={[validity, isMine ? description : type.name].filter(Boolean).join("\n")}
      subtitleLines={isMine ? 4 : 0}
      value={days(allocation.days)}
      pill={label}
      pillTone={tone}
      onPress={() => openRecord(space, "allocation", id)}
    />
  );
}
