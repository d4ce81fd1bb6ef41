import CalendarClock from "lucide-react-native/icons/calendar-clock";
import CircleCheck from "lucide-react-native/icons/circle-check";
import ListChecks from "lucide-react-native/icons/list-checks";
import Star from "lucide-react-native/icons/star";
import { useTranslations } from "use-intl";
import type { MyTask } from "@/contract/projets";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useList, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { say } from "@/ui/say";
import { myTaskList, STATE_TONES } from "./data";

/** What is assigned to the person, in all projects. */
export function MyTasksScreen() {
  const t = useTranslations("erp.projets.myTasks");
  const space = useSpace();
  const list = useList(myTaskList(space));
  const saysWhy = !list.q && (list.filter === "open" || list.filter === "all");
  return (
    <ListScreen
      list={list}
      texts="erp.projets.myTasks"
      icon={ListChecks}
      words={{ emptyBody: saysWhy ? t("emptyBody") : "", ...(!list.items.length && { count: "" }) }}
    >
      {(task) => <MyTaskRow space={space} task={task} />}
    </ListScreen>
  );
}

function MyTaskRow({ space, task }: { space: string; task: MyTask }) {
  const t = useTranslations("erp.projets");
  const dates = useDates();
  const { id, name, project, deadline, late, priority, state, closed } = task;
  const date = dates.dayMonth(deadline);
  const due = late ? t("card.late", { date }) : date;
  const spoken = date ? t(late ? "card.lateOn" : "card.dueOn", { date }) : t("task.noDeadline");
  return (
    <ListRow
      icon={closed ? CircleCheck : priority ? Star : CalendarClock}
      iconTone={closed ? "success" : late ? "attention" : "brand"}
      title={name}
      titleLines={2}
      subtitle={project.name}
      pill={closed ? t(`states.${state}`) : date ? due : undefined}
      pillTone={closed ? (STATE_TONES[state] ?? "neutral") : late ? "attention" : "neutral"}
      accessibilityLabel={say(
        name,
        project.name,
        priority && t("task.priority"),
        closed ? t(`states.${state}`) : spoken,
      )}
      accessibilityHint={t("myTasks.hint")}
      onPress={() => openRecord(space, "task", id)}
    />
  );
}
