import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { addDays } from "@/core/dates";
import { useSheet } from "@/erp/framework";
import { Calendar, useFullDay } from "@/ui/Calendar";
import { IconButton } from "@/ui/IconButton";
import { Sheet } from "@/ui/Sheet";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, HIT, radius, spacing } from "@/ui/theme";

type DayNavProps = { day: string; today: string; onChange(day: string): void };

/** Day by day, or to any one in the calendar; none after today. */
export function DayNav({ day, today, onChange }: DayNavProps) {
  const t = useTranslations("erp.caisse.day");
  const date = useFullDay()(day);
  const picking = useSheet();
  const isToday = day === today;
  return (
    <View style={styles.row}>
      <IconButton icon={ChevronLeft} label={t("previous")} onPress={() => onChange(addDays(day, -1))} />
      <Pressable
        role="button"
        aria-live="polite"
        aria-label={isToday ? say(t("today"), date) : t("dayLabel", { date })}
        onPress={() => picking.open()}
        style={({ pressed }) => [styles.day, pressed && styles.pressed]}
      >
        <T variant="smallStrong" style={styles.label}>
          {dots(isToday && t("today"), date)}
        </T>
      </Pressable>
      <IconButton icon={ChevronRight} label={t("next")} disabled={isToday} onPress={() => onChange(addDays(day, 1))} />
      <Sheet visible={picking.visible} onClose={picking.onClose} title={t("pickDay")}>
        <Calendar
          key={picking.opening}
          value={day}
          max={today}
          onPick={(picked) => {
            picking.onClose();
            onChange(picked);
          }}
        />
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  day: { flex: 1, minHeight: HIT, justifyContent: "center", borderRadius: radius.xl, paddingHorizontal: spacing.sm },
  pressed: { backgroundColor: colors.muted },
  label: { textAlign: "center" },
});
