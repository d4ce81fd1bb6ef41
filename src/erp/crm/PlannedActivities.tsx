/*
 * Lists planned activities by due date and lets the user mark one as done. Marking goes through a
 * verb that can be queued, and the list looks up queued marks to show on each row that it is
 * waiting. The two sides find each other by path alone, so both build it from marksPath. A row
 * opens the opportunity, not the activity.
 */
import CalendarClock from "lucide-react-native/icons/calendar-clock";
import Check from "lucide-react-native/icons/check";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { useTranslations } from "use-intl";
import { CRM_ACTIVITY_SCOPES, type CrmActivity } from "@/contract/crm";
import { useDates } from "@/core/dates";
import {
  ListScreen,
  openRecord,
  type Phase,
  useGroupTexts,
  useList,
  useRights,
  useRubricParam,
  useSpace,
  useVerbs,
  useWaiting,
} from "@/erp/framework";
import { FilterChips } from "@/ui/FilterChips";
import { IconButton } from "@/ui/IconButton";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { colors, ICON_STROKE, iconSize } from "@/ui/theme";
import { useLeavingRow } from "@/ui/useLeavingRow";
import { plannedList } from "./data";

/** What is planned on the opportunities, in the order in which it is due. */
export function PlannedActivities() {
  const t = useTranslations("erp.crm.scheduled");
  const section = useGroupTexts("erp.crm.scheduled.sections");
  const space = useSpace();
  const [scope, setScope] = useRubricParam("portee", CRM_ACTIVITY_SCOPES, "mine");
  const list = useList(plannedList(space, scope));
  // Undefined while the rights load, and turned into false further down, so the button to mark
  // appears only once the right is known.
  const mayWrite = useRights(space, "crm").data?.write;
  const waiting = useWaiting(marksPath(space), list.key);
  // Finds the queued mark for one activity by comparing whole paths: in space "a", activity 12
  // waits under /erp/a/crm/activities/12/done. The ending must match the verb key in useMark, or
  // the row would show no sign of waiting. With nothing queued the phase is undefined.
  const phaseOf = ({ id }: CrmActivity) => waiting.find(({ path }) => path === `${marksPath(space)}/${id}/done`)?.phase;
  return (
    <ListScreen
      list={list}
      texts="erp.crm.scheduled"
      icon={CalendarClock}
      heading={({ state }) => section(state)}
      chips={
        <FilterChips
          label={t("scope")}
          value={scope}
          onChange={setScope}
          options={CRM_ACTIVITY_SCOPES.map((value) => ({ value, label: t(value) }))}
        />
      }
    >
      {(activity) => <PlannedRow space={space} activity={activity} phase={phaseOf(activity)} mayWrite={!!mayWrite} />}
    </ListScreen>
  );
}

/**
 * An empty summary falls back to the activity's type as well, which ?? would not do.
 */
const titleOf = ({ summary, type }: CrmActivity) => summary || type;
/**
 * Also the address that plannedList reads, so a change here concerns that source too.
 */
const marksPath = (space: string) => `/erp/${space}/crm/activities`;

/** Marks it done, also without a network. */
function useMark(space: string, activity: CrmActivity) {
  const t = useTranslations("erp.crm.activities");
  const crm = ["erp", space, "crm"];
  // Lists what shows an activity besides this list. The keys are short on purpose: the one ending
  // in "pipeline" stands for the board under whatever search and scope it was read, and the one
  // ending in "activities" is the start of the key in plannedList.
  const verbs = useVerbs({
    path: marksPath(space),
    key: [...crm, "activities"],
    refresh: [
      ...["pipeline", "detail"].map((part) => [...crm, part]),
      ...["accueil", "badges", "chatter"].map((part) => ["erp", space, part]), // they show it as well
    ],
  });
  // The activity's id is part of the key, so marks for several activities can wait side by side
  // with distinct paths.
  return () =>
    verbs.run({
      key: `${activity.id}/done`,
      queue: t("queueLabel", { summary: titleOf(activity) }),
      record: false,
      done: t("doneOk"),
      queued: t("doneQueued"),
    });
}

type PlannedRowProps = { space: string; activity: CrmActivity; phase?: Phase; mayWrite: boolean };

/**
 * While a mark is waiting, the row gives up its button and its due text and shows the phase
 * instead, so the same activity is not marked again from here.
 */
function PlannedRow({ space, activity, phase, mayWrite }: PlannedRowProps) {
  const t = useTranslations("erp.crm");
  const unread = useTranslations("app.form.unread");
  const dates = useDates();
  const mark = useMark(space, activity);
  const once = useLeavingRow(activity.id);
  const { summary, type, state, date, lead } = activity;
  // An activity whose mark is waiting still has the state overdue, but is no longer drawn as late.
  const isLate = state === "overdue" && !phase;
  const Mark = phase ? CloudUpload : ChevronRight;
  // Holds a text for each state, and the row picks one by key. An overdue date is short, day and
  // month, while a later one is written in full.
  const due = {
    overdue: t("activity.overdue", { date: dates.dayMonth(date) }),
    today: t("scheduled.sections.today"),
    planned: dates.medium(date),
  };
  // The type joins the subtitle only when a summary took the title. With the summary "Send prices"
  // and the type "Call", the title is the summary and the subtitle ends with "Call"; without a
  // summary, "Call" is the title and is not repeated.
  return (
    <ListRow
      icon={CalendarClock}
      iconTone={isLate ? "attention" : "brand"}
      title={titleOf(activity)}
      subtitle={dots(lead.name, lead.partnerName, summary && type) || undefined}
      pill={phase ? unread(phase) : due[state]}
      pillTone={isLate ? "attention" : "neutral"}
      trailing={
        mayWrite && !phase ? (
          <IconButton
            icon={Check}
            variant="tinted"
            label={`${t("activities.done")} : ${titleOf(activity)}`}
            onPress={() => once(() => void mark())}
          />
        ) : (
          <Mark size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
        )
      }
      onPress={() => openRecord(space, "lead", lead.id)}
    />
  );
}
