import CalendarPlus from "lucide-react-native/icons/calendar-plus";
import { useTranslations } from "use-intl";
import type { ChatterActivity, ChatterPage } from "@/contract/chatter";
import { activityIcon, useActivityDone, useDueText } from "@/erp/framework/activities";
import { chatterKey } from "@/erp/framework/record/records";
import { useSheet } from "@/erp/framework/useSheet";
import { patch } from "@/erp/framework/writes/cachePatch";
import { dots } from "@/ui/say";
import { useToday } from "@/ui/useToday";
import { ActivityRow } from "./ActivityRow";
import { ChatterRows, ChatterSection, type SectionProps } from "./ChatterSection";
import { ScheduleSheet } from "./ScheduleSheet";

/** What is planned with the record. */
export function ActivitiesSection({ place, page, pending, done }: SectionProps) {
  const t = useTranslations("app.form.chatter");
  const dueText = useDueText();
  const markDone = useActivityDone(place.space);
  const today = useToday();
  const sheet = useSheet();
  const { activities, activityTypes, canSchedule } = page;
  const typeOf = (id: number) => activityTypes.find((type) => type.id === id)?.name ?? "";
  const finish = ({ id, type, summary }: ChatterActivity) =>
    markDone({
      id,
      title: summary?.trim() || type,
      patch: [patch(chatterKey(place.space, place.kind, place.id), without(id))],
    });
  const action = { label: t("schedule"), icon: CalendarPlus, onPress: () => sheet.open() };
  return (
    <ChatterSection title={t("activities")} action={canSchedule && activityTypes.length > 0 && action}>
      <ChatterRows none={t("emptyActivities")}>
        {activities
          .filter(({ id }) => !done.has(id))
          .map((activity) => (
            <ActivityRow
              key={activity.id}
              id={activity.id}
              icon={activityIcon(activity.kind)}
              title={activity.summary?.trim() || activity.type}
              subtitle={dots(activity.summary?.trim() && activity.type, activity.user)}
              due={dueText(activity.deadline, today)}
              isLate={activity.deadline < today}
              note={activity.note}
              onDone={activity.canDone ? () => finish(activity) : undefined}
            />
          ))}
        {pending.activities.map(({ key, input, phase }) => (
          <ActivityRow
            key={key}
            id={key}
            icon={activityIcon("todo")}
            title={input.summary?.trim() || typeOf(input.typeId)}
            due={dueText(input.date, today)}
            phase={phase}
          />
        ))}
      </ChatterRows>
      <ScheduleSheet sheet={sheet} place={place} types={activityTypes} />
    </ChatterSection>
  );
}

/** The pages of older messages lie under the same key; they hold no activities. */
const without = (id: number) => (page: ChatterPage) =>
  page.activities ? { ...page, activities: page.activities.filter((activity) => activity.id !== id) } : page;
