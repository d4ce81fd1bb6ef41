import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useDates } from "@/core/dates";
import { useTeamFormat } from "@/erp/framework";
import { say } from "@/ui/say";
import { onFirstTap } from "@/ui/secondTap";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, radius, spacing } from "@/ui/theme";
import { HoursBar } from "./HoursBar";
import type { ShownDay } from "./waitingEntries";

type WeekStripProps = { days: ShownDay[]; selected: string; today: string; onSelect(day: string): void };

const LARGEST = 1.2; // font scale at which seven days still fit

/** The days of a week, each with its hours. */
export function WeekStrip({ days, selected, today, onSelect }: WeekStripProps) {
  return (
    <View role="tablist" style={styles.strip}>
      {days.map((day) => (
        <DayCell
          key={day.date}
          {...day}
          isSelected={day.date === selected}
          isToday={day.date === today}
          onPress={() => onSelect(day.date)}
        />
      ))}
    </View>
  );
}

type DayCellProps = ShownDay & { isSelected: boolean; isToday: boolean; onPress(): void };

function DayCell({ date, hours, waits, isSelected, isToday, onPress }: DayCellProps) {
  const t = useTranslations("erp.feuilles-de-temps.week");
  const dates = useDates();
  const format = useTeamFormat();
  const shortHours = useShortHours();
  const ink = isSelected ? colors.primaryForeground : colors.foreground;
  const soft = isSelected ? colors.primaryForeground : colors.mutedForeground;
  return (
    <Pressable
      role="tab"
      aria-selected={isSelected}
      aria-label={say(dates.longDay(date), format.hours(hours), waits && t("dayPending"))}
      onPress={onFirstTap(onPress)}
      style={({ pressed }) => [
        styles.day,
        isToday && styles.today,
        isSelected ? styles.selected : pressed && styles.pressed,
      ]}
    >
      <T variant="caption" color={soft} maxFontSizeMultiplier={LARGEST}>
        {dates.letter(date)}
      </T>
      <T variant="num" color={ink} maxFontSizeMultiplier={LARGEST}>
        {Number(date.slice(8))}
      </T>
      <HoursBar hours={hours} height={36} look={isSelected ? "onDark" : waits ? "light" : "plain"} />
      <T variant="numSmall" color={soft} numberOfLines={1} maxFontSizeMultiplier={LARGEST}>
        {shortHours(hours)}
      </T>
      {waits && (
        <View style={styles.cloud} aria-hidden>
          <CloudUpload size={12} strokeWidth={ICON_STROKE} color={ink} />
        </View>
      )}
    </Pressable>
  );
}

/** "7h30", where a column is narrow. */
function useShortHours() {
  const t = useTranslations("erp.feuilles-de-temps.week");
  return (hours: number) => {
    const minutes = Math.round(hours * 60);
    const [h, m] = [Math.floor(minutes / 60), minutes % 60];
    if (!minutes) return "–";
    return m ? t("dayHm", { h, m: String(m).padStart(2, "0") }) : t("dayH", { h });
  };
}

const styles = StyleSheet.create({
  strip: { flexDirection: "row", gap: spacing.xs },
  day: {
    flex: 1,
    alignItems: "center",
    gap: spacing.xs,
    paddingVertical: spacing.sm,
    borderWidth: 1.5,
    borderColor: "transparent",
    borderRadius: radius.lg,
  },
  today: { borderColor: colors.primary },
  selected: { backgroundColor: colors.primary },
  pressed: { backgroundColor: colors.muted },
  cloud: { position: "absolute", top: 2, right: 2 }, // it comes and goes: with room of its own it would move the rows below
});
