import CalendarClock from "lucide-react-native/icons/calendar-clock";
import Check from "lucide-react-native/icons/check";
import { useTranslations } from "use-intl";
import { CRM_ACTIVITY_SCOPES, type CrmActivity } from "@/contract/crm";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useList, useRights, useRubricParam, useSpace, useVerbs } from "@/erp/framework";
import { FilterChips } from "@/ui/FilterChips";
import { IconButton } from "@/ui/IconButton";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { plannedList } from "./data";

/** What is planned on the opportunities, in the order in which it is due. */
export function PlannedActivities() {
  const t = useTranslations("erp.crm.scheduled");
  const space = useSpace();
  const [scope, setScope] = useRubricParam("portee", CRM_ACTIVITY_SCOPES, "mine");
  const list = useList(plannedList(space, scope));
  const mayWrite = useRights(space, "crm").data?.write;
  const markDone = useMarkDone(space);
  return (
    <ListScreen
      list={list}
      texts="erp.crm.scheduled"
      icon={CalendarClock}
      heading={({ state }) => t(`sections.${state}`)}
      chips={
        <FilterChips
          label={t("scope")}
          value={scope}
          onChange={setScope}
          options={CRM_ACTIVITY_SCOPES.map((value) => ({ value, label: t(value) }))}
        />
      }
    >
      {(activity) => (
        <PlannedRow space={space} activity={activity} onDone={mayWrite ? () => markDone(activity) : undefined} />
      )}
    </ListScreen>
  );
}

const titleOf = ({ summary, type }: CrmActivity) => summary || type;

function useMarkDone(space: string) {
  const t = useTranslations("erp.crm.activities");
  const keys = ["activities", "pipeline", "detail"].map((part) => ["erp", space, "crm", part]);
  const verbs = useVerbs({ path: `/erp/${space}/crm/activities`, key: keys[0]!, refresh: keys.slice(1) });
  return (activity: CrmActivity) =>
    void verbs.run({
      key: `${activity.id}/done`,
      queue: t("queueLabel", { summary: titleOf(activity) }),
      record: false,
      done: t("doneOk"),
      queued: t("doneQueued"),
    });
}

function PlannedRow({ space, activity, onDone }: { space: string; activity: CrmActivity; onDone?: () => void }) {
  const t = useTranslations("erp.crm");
  const dates = useDates();
  const { summary, type, state, date, lead } = activity;
  const isLate = state === "overdue";
  const due = {
    overdue: t("activity.overdue", { date: dates.dayMonth(date) }),
    today: t("scheduled.sections.today"),
    planned: dates.medium(date),
  };
  return (
    <ListRow
      icon={CalendarClock}
      iconTone={isLate ? "attention" : "brand"}
      title={titleOf(activity)}
      subtitle={dots(lead.name, lead.partnerName, summary && type) || undefined}
      pill={due[state]}
      pillTone={isLate ? "attention" : "neutral"}
      trailing={
        onDone && (
          <IconButton
            icon={Check}
            variant="tinted"
            label={`${t("activities.done")} : ${titleOf(activity)}`}
            onPress={onDone}
          />
        )
      }
      onPress={() => openRecord(space, "lead", lead.id)}
    />
  );
}
