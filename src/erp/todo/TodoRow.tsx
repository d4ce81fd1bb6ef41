import Check from "lucide-react-native/icons/check";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import Star from "lucide-react-native/icons/star";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { TodoItem } from "@/contract/todo";
import { openRecord } from "@/erp/framework";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, HIT, iconSize, spacing } from "@/ui/theme";
import { useLeavingRow } from "@/ui/useLeavingRow";
import { useDeadlineText, useTick } from "./data";

type TodoRowProps = { space: string; todo: TodoItem; isPending: boolean };

export const TodoRow = memo(function TodoRow({ space, todo, isPending }: TodoRowProps) {
  const t = useTranslations("erp.todo.row");
  const { tick } = useTick(space, todo);
  const once = useLeavingRow(todo.id);
  const deadlineText = useDeadlineText();
  const { id, name, deadline, late, done, priority } = todo;
  const when = deadline ? deadlineText(deadline) : "";
  const due = when && t(late ? "lateSince" : "due", { when });
  return (
    <View style={styles.row}>
      <Pressable
        role="checkbox"
        aria-checked={done}
        aria-label={t(done ? "undo" : "do", { name })}
        onPress={() => once(() => void tick(todo))}
        style={styles.target}
      >
        {({ pressed }) => (
          <View style={[styles.box, pressed && styles.boxPressed, done && styles.boxDone]}>
            {done && <Check size={16} strokeWidth={3} color={colors.card} aria-hidden />}
          </View>
        )}
      </Pressable>
      <Pressable
        role="button"
        aria-label={say(name, due, priority && t("priority"), isPending && t("pending"))}
        onPress={() => openRecord(space, "todo", id)}
        style={({ pressed }) => [styles.body, pressed && styles.pressed]}
      >
        <View style={styles.texts}>
          <T
            variant="smallStrong"
            numberOfLines={2}
            color={done ? colors.mutedForeground : undefined}
            style={done && styles.struck}
          >
            {name}
          </T>
          {(when || isPending) && (
            <View style={styles.marks}>
              {when && late && <StatusPill size="sm" tone="attention" label={t("late", { when })} />}
              {when && !late && (
                <T variant="caption" color={colors.mutedForeground}>
                  {when}
                </T>
              )}
              {isPending && <StatusPill size="sm" icon={CloudUpload} label={t("pending")} />}
            </View>
          )}
        </View>
        {priority && <Star size={iconSize.sm} color={colors.primary} fill={colors.primary} aria-hidden />}
      </Pressable>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row", minHeight: 64 },
  target: { width: HIT + 8, alignItems: "center", justifyContent: "center" },
  box: {
    width: 26,
    height: 26,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 2,
    borderRadius: 13,
    borderColor: colors.primary,
    backgroundColor: colors.card,
  },
  boxPressed: { backgroundColor: colors.secondary },
  boxDone: { borderColor: colors.success, backgroundColor: colors.success },
  body: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.sm,
    paddingVertical: spacing.md,
    paddingRight: spacing.lg,
  },
  pressed: { backgroundColor: colors.muted },
  texts: { flex: 1, gap: 4 },
  marks: { flexDirection: "row", flexWrap: "wrap", gap: 6 },
  struck: { textDecorationLine: "line-through" },
});
