import Star from "lucide-react-native/icons/star";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { Assignee, TaskSummary } from "@/contract/projets";
import { useDates } from "@/core/dates";
import { openRecord } from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { STATE_TONES } from "./data";

const SHOWN = 3; // tags, and faces
const HOLD = 350; // milliseconds

type TaskCardProps = { space: string; task: TaskSummary; onMove(): void };

export const TaskCard = memo(function TaskCard({ space, task, onMove }: TaskCardProps) {
  const t = useTranslations("erp.projets");
  const dates = useDates();
  const { id, name, priority, deadline, late, state, assignees, tags } = task;
  const date = dates.dayMonth(deadline);
  const tone = STATE_TONES[state];
  const names = assignees.map((one) => one.name).join(", ");
  const label = say(
    name,
    priority && t("task.priority"),
    date && t(late ? "card.lateOn" : "card.dueOn", { date }),
    tone && t(`states.${state}`),
    names && t("card.assignedTo", { names }),
    tags.map((tag) => tag.name).join(", "),
  );
  return (
    <Pressable
      role="button"
      aria-label={label}
      accessibilityHint={t("card.hint")}
      accessibilityActions={[{ name: "longpress", label: t("card.move") }]}
      onAccessibilityAction={onMove}
      onPress={() => openRecord(space, "task", id)}
      onLongPress={onMove}
      delayLongPress={HOLD}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.row}>
        {priority && <Star size={16} color={colors.primary} fill={colors.primary} aria-hidden />}
        <T variant="smallStrong" numberOfLines={3} style={styles.name}>
          {name}
        </T>
      </View>
      {tags.length > 0 && (
        <View style={styles.row}>
          {tags.slice(0, SHOWN).map((tag) => (
            <StatusPill key={tag.id} label={tag.name} size="sm" tone="info" dot={false} />
          ))}
        </View>
      )}
      {(date || tone || assignees.length > 0) && (
        <View style={styles.row}>
          {date && (
            <StatusPill
              size="sm"
              dot={false}
              label={late ? t("card.late", { date }) : date}
              tone={late ? "attention" : "neutral"}
            />
          )}
          {tone && <StatusPill size="sm" label={t(`states.${state}`)} tone={tone} />}
          <Faces people={assignees} />
        </View>
      )}
    </Pressable>
  );
});

/** The first few faces, one over the other. */
function Faces({ people }: { people: Assignee[] }) {
  const more = people.length - SHOWN;
  return (
    <View style={styles.faces} aria-hidden>
      {people.slice(0, SHOWN).map(({ userId, name }, index) => (
        <View key={userId} style={[styles.face, index > 0 && styles.over]}>
          <Avatar name={name} size={28} />
        </View>
      ))}
      {more > 0 && <T variant="captionStrong">{` +${more}`}</T>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...surface, gap: spacing.sm, padding: spacing.md },
  pressed: { backgroundColor: colors.muted },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 6 },
  name: { flex: 1 },
  faces: { flexDirection: "row", alignItems: "center", marginLeft: "auto" },
  face: { borderWidth: 2, borderColor: colors.card, borderRadius: 16 },
  over: { marginLeft: -10 },
});
