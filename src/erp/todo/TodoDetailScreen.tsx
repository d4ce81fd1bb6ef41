import CalendarClock from "lucide-react-native/icons/calendar-clock";
import Check from "lucide-react-native/icons/check";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import Star from "lucide-react-native/icons/star";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { TodoItem } from "@/contract/todo";
import { dayOf, useDates } from "@/core/dates";
import { type RecordAction, RecordScreen, StateScreen, useRecord } from "@/erp/framework";
import { Card } from "@/ui/Card";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useDeadlineText, useTick } from "./data";

export function TodoDetailScreen() {
  const t = useTranslations("erp.todo");
  const record = useRecord<TodoItem>("todo");
  const { space, id, data: todo, pending, isSent } = record;
  const { tick, isBusy } = useTick(space, { id });
  const dates = useDates();
  const deadlineText = useDeadlineText();
  if (!todo) return <StateScreen record={record} label={t("title")} rows={3} avatar={false} />;

  const { name, done, late, priority, deadline, description, createdAt } = todo;
  const action: RecordAction = {
    key: "tick",
    label: t(done ? "detail.undo" : "detail.do"),
    icon: done ? RotateCcw : Check,
    tone: done ? undefined : "primary",
    network: "queue",
    loading: isBusy,
    onPress: () => tick(todo),
  };
  return (
    <RecordScreen
      record={record}
      eyebrow={t("title")}
      title={name}
      actions={[action]}
      waiting=""
      chatter={false}
      head={
        <View style={styles.pills}>
          <StatusPill
            label={t(done ? "detail.done" : "detail.open")}
            tone={done ? "success" : "info"}
            icon={done ? Check : undefined}
          />
          {late && <StatusPill label={t("detail.late")} tone="attention" />}
          {priority && <StatusPill label={t("row.priority")} tone="attention" icon={Star} />}
          {pending && !isSent && <StatusPill label={t("row.pending")} icon={CloudUpload} />}
        </View>
      }
    >
      <ListGroup>
        <ListRow
          icon={CalendarClock}
          iconTone={late ? "attention" : "brand"}
          title={deadline ? deadlineText(deadline, true) : t("detail.noDeadline")}
          titleLines={2}
          subtitle={t("detail.deadline")}
        />
      </ListGroup>
      <Section title={t("detail.note")}>
        <Card>
          <T selectable color={description ? undefined : colors.mutedForeground}>
            {description || t("detail.noNote")}
          </T>
        </Card>
      </Section>
      {createdAt && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("detail.created", { date: dates.medium(dayOf(createdAt)) })}
        </T>
      )}
    </RecordScreen>
  );
}

const styles = StyleSheet.create({ pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm } });
