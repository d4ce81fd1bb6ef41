import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { capital } from "@/core/capital";
import { useDates } from "@/core/dates";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { onFirstTap } from "@/ui/secondTap";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";

type WeekStripProps = {
  week: string[];
  selected: string;
  today: string;
  busy: string[];
  onSelect(day: string): void;
  onWeek(step: -1 | 1): void;
};

const LARGEST = 1.3; // font scale at which seven days still fit

export function WeekStrip({ week, selected, today, busy, onSelect, onWeek }: WeekStripProps) {
  const t = useTranslations("erp.agenda.week");
  const dates = useDates();
  return (
    <View style={styles.strip}>
      <View style={styles.top}>
        <T variant="smallStrong" aria-live="polite" style={styles.month}>
          {capital(dates.month(selected))}
        </T>
        {selected !== today && <Button variant="ghost" size="md" label={t("today")} onPress={() => onSelect(today)} />}
        <IconButton icon={ChevronLeft} variant="ghost" label={t("previous")} onPress={() => onWeek(-1)} />
        <IconButton icon={ChevronRight} variant="ghost" label={t("next")} onPress={() => onWeek(1)} />
      </View>
      <View role="radiogroup" aria-label={t("label")} style={styles.days}>
        {week.map((day) => (
          <DayCell
            key={day}
            day={day}
            isSelected={day === selected}
            isToday={day === today}
            isBusy={busy.includes(day)}
            onSelect={onSelect}
          />
        ))}
      </View>
    </View>
  );
}

type DayCellProps = {
  day: string;
  isSelected: boolean;
  isToday: boolean;
  isBusy: boolean;
  onSelect(day: string): void;
};

const DayCell = memo(function DayCell({ day, isSelected, isToday, isBusy, onSelect }: DayCellProps) {
  const t = useTranslations("erp.agenda.week");
  const dates = useDates();
  const name = dates.longDay(day);
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      aria-label={isBusy ? `${name}, ${t("busy")}` : name}
      onPress={onFirstTap(() => onSelect(day))}
      style={styles.cell}
    >
      <T variant="caption" color={colors.mutedForeground} maxFontSizeMultiplier={LARGEST}>
        {dates.letter(day)}
      </T>
      <View style={[styles.circle, isToday && styles.today, isSelected && styles.selected]}>
        <T variant="num" color={isSelected ? colors.primaryForeground : undefined} maxFontSizeMultiplier={LARGEST}>
          {Number(day.slice(8))}
        </T>
      </View>
      <View style={[styles.dot, isBusy && styles.busy]} />
    </Pressable>
  );
});

const styles = StyleSheet.create({
  strip: { gap: spacing.xs },
  top: { flexDirection: "row", alignItems: "center" },
  month: { flex: 1 },
  days: { flexDirection: "row" },
  cell: { flex: 1, alignItems: "center", gap: 4, paddingVertical: 4 },
  circle: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1.5,
    borderColor: "transparent",
    borderRadius: 20,
  },
  today: { borderColor: colors.primary },
  selected: { backgroundColor: colors.primary },
  dot: { width: 6, height: 6, borderRadius: 3 },
  busy: { backgroundColor: colors.primary },
});
