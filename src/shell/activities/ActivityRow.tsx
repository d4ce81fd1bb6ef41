import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AccueilActivity } from "@/contract/accueil";
import { useDates } from "@/core/dates";
import { activityIcon } from "@/erp/framework/activities";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { ActivityCell } from "./ActivityCell";
import { useRecordLabel } from "./words";

type ActivityRowProps = {
  activity: AccueilActivity;
  grouped?: boolean; // its group says already that it is late
  onOpen: (activity: AccueilActivity) => void;
  onDone: (activity: AccueilActivity) => void;
};

/** An activity among the things to do of the home. */
export const ActivityRow = memo(function ActivityRow({ activity, grouped, onOpen, onDone }: ActivityRowProps) {
  const t = useTranslations("erp.accueil.activity");
  const { dayMonth } = useDates();
  const { id, title, kind, deadline, state } = activity;
  const record = useRecordLabel()(activity);
  const isLate = state === "overdue";
  const due = t("deadline", { date: dayMonth(deadline) });
  return (
    <ActivityCell
      id={id}
      icon={activityIcon(kind)}
      iconColor={isLate ? colors.crimson : undefined}
      title={title}
      detail={record}
      said={say(title, record, due, isLate && t("late"))}
      onOpen={() => onOpen(activity)}
      onDone={() => onDone(activity)}
    >
      {isLate && (
        <View style={styles.late}>
          {!grouped && <StatusPill label={t("late")} tone="attention" size="sm" dot={false} />}
          <T variant="caption" color={colors.crimson}>
            {due}
          </T>
        </View>
      )}
    </ActivityCell>
  );
});

const styles = StyleSheet.create({
  late: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
});
