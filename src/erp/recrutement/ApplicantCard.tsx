import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { BoardApplicant } from "@/contract/recrutement";
import { useDates } from "@/core/dates";
import { openRecord } from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { Stars } from "@/ui/Stars";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";

type ApplicantCardProps = { space: string; applicant: BoardApplicant; showJob: boolean };

const KANBAN_TONES = { done: "success", blocked: "attention" } as const;

export const ApplicantCard = memo(function ApplicantCard({ space, applicant, showJob }: ApplicantCardProps) {
  const t = useTranslations("erp.recrutement");
  const dates = useDates();
  const { id, name, phone, email, priority, kanbanState: state } = applicant;
  const job = showJob && applicant.job?.name;
  const applied = t("board.applied", { date: dates.moment(applicant.appliedAt) });
  const contact = phone || email;
  const flag = state !== "normal" && t(`kanban.${state}`);
  return (
    <Pressable
      role="button"
      aria-label={say(name, job, applied, contact, priority > 0 && t("board.priority", { count: priority }), flag)}
      onPress={() => openRecord(space, "applicant", id)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.row}>
        <Avatar name={name} size={36} />
        <View style={styles.texts}>
          <T variant="smallStrong" numberOfLines={2}>
            {name}
          </T>
          {job && (
            <T variant="caption" numberOfLines={1}>
              {job}
            </T>
          )}
          <T variant="caption" color={colors.mutedForeground}>
            {applied}
          </T>
        </View>
      </View>
      {contact && (
        <T variant="monoSmall" numberOfLines={1}>
          {contact}
        </T>
      )}
      {(priority > 0 || flag) && (
        <View style={[styles.row, styles.foot]}>
          {priority > 0 && <Stars value={priority} />}
          {state !== "normal" && flag && (
            <StatusPill label={flag} tone={KANBAN_TONES[state]} size="sm" style={styles.flag} />
          )}
        </View>
      )}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  card: { ...surface, gap: spacing.sm, padding: spacing.md },
  pressed: { backgroundColor: colors.muted },
  row: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  foot: { flexWrap: "wrap" },
  texts: { flex: 1, gap: 2 },
  flag: { marginLeft: "auto" },
});
