import CalendarClock from "lucide-react-native/icons/calendar-clock";
import Check from "lucide-react-native/icons/check";
import CircleX from "lucide-react-native/icons/circle-x";
import Hourglass from "lucide-react-native/icons/hourglass";
import Pencil from "lucide-react-native/icons/pencil";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import Star from "lucide-react-native/icons/star";
import Tag from "lucide-react-native/icons/tag";
import Users from "lucide-react-native/icons/users";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { PROJETS_TASK_WRITABLE_STATES, TaskRecord } from "@/contract/projets";
import { useDates } from "@/core/dates";
import {
  openRecord,
  type RecordAction,
  RecordLinks,
  RecordScreen,
  RowGroup,
  StateScreen,
  StatusBar,
  useQuantity,
  useVerbs,
} from "@/erp/framework";
import { Card } from "@/ui/Card";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { STATE_TONES, useTask } from "./data";
import { useSetStage } from "./useSetStage";

export function TaskDetailScreen() {
  const t = useTranslations("erp.projets");
  const record = useTask();
  const { space, id, data: task, pending } = record;
  const actions = useTaskActions(record);
  const { name = "", project } = task ?? {};
  const { setStage, isMoving } = useSetStage(space, project?.id ?? 0, { id, name });
  const dates = useDates();
  if (!task) return <StateScreen record={record} label={t("task.label")} avatar={false} />;

  const { stages, stageId, state, priority, assignees, tags, description, links, updatedAt, createdAt } = task;
  const tone = STATE_TONES[state];
  const mayEdit = task.canEdit && !!task.writeDate && !pending;
  const select = (key: string) => {
    const stage = stages.find((one) => String(one.id) === key);
    if (stage && stage.id !== stageId) void setStage(stage);
  };
  return (
    <RecordScreen
      record={record}
      eyebrow={project?.name}
      title={name}
      actions={actions}
      waiting={t("task.pendingWrite")}
      head={
        <>
          {stages.length > 0 && (
            <StatusBar
              steps={stages.map((stage) => ({ key: String(stage.id), label: stage.name }))}
              current={String(stageId ?? "")}
              onSelect={mayEdit ? select : undefined}
              disabled={isMoving}
            />
          )}
          {(tone || priority) && (
            <View style={styles.pills}>
              {tone && <StatusPill label={t(`states.${state}`)} tone={tone} />}
              {priority && <StatusPill label={t("task.priority")} tone="attention" icon={Star} />}
            </View>
          )}
        </>
      }
    >
      <Plan task={task} />
      <RecordLinks
        links={links}
        targets={{ subtasks: { to: "task", label: (count) => t("links.subtasks", { count }) } }}
      />
      <RowGroup title={t("task.assignees")}>
        {assignees.length ? (
          assignees.map((one) => <ListRow key={one.userId} avatar={one.name} title={one.name} />)
        ) : (
          <ListRow icon={Users} iconTone="neutral" title={t("task.nobody")} titleLines={2} />
        )}
      </RowGroup>
      {tags.length > 0 && (
        <Section title={t("task.tags")}>
          <View style={styles.pills}>
            {tags.map((tag) => (
              <StatusPill key={tag.id} label={tag.name} tone="info" icon={Tag} />
            ))}
          </View>
        </Section>
      )}
      <Section title={t("task.description")}>
        <Card>
          <T selectable color={description ? undefined : colors.mutedForeground}>
            {description || t("task.noDescription")}
          </T>
        </Card>
      </Section>
      {(updatedAt || createdAt) && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("task.updated", { date: dates.moment(updatedAt ?? createdAt, { year: "numeric" }) })}
        </T>
      )}
    </RecordScreen>
  );
}

function Plan({ task }: { task: TaskRecord }) {
  const t = useTranslations("erp.projets");
  const dates = useDates();
  const number = useQuantity();
  const { deadline, late, allocatedHours } = task;
  return (
    <ListGroup>
      <ListRow
        icon={CalendarClock}
        iconTone={late ? "attention" : "brand"}
        title={dates.full(deadline) || t("task.noDeadline")}
        titleLines={2}
        subtitle={t("task.deadline")}
        pill={late ? t("card.lateWord") : undefined}
        pillTone="attention"
      />
      {!!allocatedHours && (
        <ListRow
          icon={Hourglass}
          title={t("task.hoursValue", { hours: number(allocatedHours) })}
          subtitle={t("task.hours")}
        />
      )}
    </ListGroup>
  );
}

type Written = (typeof PROJETS_TASK_WRITABLE_STATES)[number];

function useTaskActions(record: ReturnType<typeof useTask>): RecordAction[] {
  const t = useTranslations("erp.projets");
  const { space, id, data: task, pending } = record;
  const verbs = useVerbs(record);
  if (!task?.canEdit || !task.writeDate || pending) return [];
  const { name, closed, writeDate } = task;
  const write = (state: Written) => ({
    ...verbs.action({
      key: state,
      method: "PATCH",
      path: "",
      body: { writeDate, state },
      queue: t("task.stateQueueLabel", { name, state: t(`states.${state}`) }),
      done: t(`task.stateDone.${state}`),
      queued: t("task.queued"),
    }),
    disabled: !!verbs.running && verbs.running !== state, // it changes the write date
  });
  return [
    { ...write("done"), label: t("task.markDone"), icon: Check, tone: "primary", hidden: closed },
    {
      key: "edit",
      label: t("task.edit"),
      icon: Pencil,
      network: "queue",
      onPress: () => openRecord(space, "task", id, "modifier"),
    },
    { ...write("in_progress"), label: t("task.reopen"), icon: RotateCcw, hidden: !closed },
    {
      ...write("canceled"),
      label: t("task.cancel"),
      icon: CircleX,
      tone: "danger",
      hidden: closed,
      confirm: {
        title: t("task.cancelTitle"),
        message: t("task.cancelMessage", { name }),
        confirmLabel: t("task.cancel"),
      },
    },
  ];
}

const styles = StyleSheet.create({ pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm } });
