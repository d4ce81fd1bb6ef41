import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { useDeferredValue, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useFormatter, useLocale, useTranslations } from "use-intl";
import { addDays, daysBetween, noonOf, weekStart } from "@/core/dates";
import { Button } from "./Button";
import { IconButton } from "./IconButton";
import { inRows } from "./inRows";
import { T } from "./T";
import { colors, HIT, spacing } from "./theme";
import { useToday } from "./useToday";

export type CalendarProps = {
  value?: string | null; // days as YYYY-MM-DD, here and below
  min?: string;
  max?: string;
  onPick: (day: string) => void;
};

const A_MONDAY = "2024-01-01";
const WEEK = Array.from({ length: 7 }, (_, index) => addDays(A_MONDAY, index));

/** A month as YYYY-MM. */
export const monthFrom = (month: string, count: number): string => {
  const [year, number] = month.split("-").map(Number) as [number, number];
  return new Date(Date.UTC(year, number - 1 + count, 1)).toISOString().slice(0, 7);
};

/** The month in whole weeks from Monday on: days of its neighbours fill the first and the last. */
export function monthGrid(month: string): string[] {
  const first = `${month}-01`;
  const start = weekStart(first);
  const days = daysBetween(start, `${monthFrom(month, 1)}-01`);
  return Array.from({ length: Math.ceil(days / 7) * 7 }, (_, index) => addDays(start, index));
}

/** "lundi 5 janvier 2026": what a screen reader says of a day. */
export function useFullDay(): (day: string) => string {
  const format = useFormatter();
  return (day) => format.dateTime(noonOf(day), { weekday: "long", day: "numeric", month: "long", year: "numeric" });
}

/** A month to pick a day from. Its bounds close days, never the way to another month. */
export function Calendar({ value, min, max, onPick }: CalendarProps) {
  const t = useTranslations("app.ui.common");
  const format = useFormatter();
  const locale = useLocale();
  const today = useToday();
  const [month, setMonth] = useState((value ?? today).slice(0, 7));
  const weeks = inRows(monthGrid(month), 7);
  const hasDays = useDeferredValue(true, false); // a slow phone shows the sheet first, then its thirty buttons
  const isOpen = (day: string) => !(min && day < min) && !(max && day > max);
  const title = format.dateTime(noonOf(`${month}-01`), { month: "long", year: "numeric" });
  return (
    <View style={styles.calendar}>
      <View style={styles.head}>
        <IconButton
          icon={ChevronLeft}
          label={t("previousMonth")}
          variant="ghost"
          onPress={() => setMonth(monthFrom(month, -1))}
        />
        <T variant="heading" aria-live="polite" style={styles.title}>
          {title.charAt(0).toLocaleUpperCase(locale) + title.slice(1)}
        </T>
        <IconButton
          icon={ChevronRight}
          label={t("nextMonth")}
          variant="ghost"
          onPress={() => setMonth(monthFrom(month, 1))}
        />
      </View>
      <View style={styles.week} aria-hidden>
        {WEEK.map((day) => (
          <T
            key={day}
            variant="captionStrong"
            color={colors.mutedForeground}
            maxFontSizeMultiplier={1.3}
            style={styles.weekday}
          >
            {format.dateTime(noonOf(day), { weekday: "narrow" })}
          </T>
        ))}
      </View>
      <View style={styles.weeks}>
        {hasDays &&
          weeks.map((week) => (
            <View key={week[0]} style={styles.week}>
              {week.map((day) =>
                day.startsWith(month) ? (
                  <Day
                    key={day}
                    day={day}
                    isSelected={day === value}
                    isToday={day === today}
                    disabled={!isOpen(day)}
                    onPick={onPick}
                  />
                ) : (
                  <View key={day} style={styles.cell} />
                ),
              )}
            </View>
          ))}
      </View>
      {today !== value && isOpen(today) && (
        <Button label={t("today")} variant="outline" size="md" onPress={() => onPick(today)} />
      )}
    </View>
  );
}

type DayProps = Pick<CalendarProps, "onPick"> & {
  day: string;
  isSelected: boolean;
  isToday: boolean;
  disabled: boolean;
};

function Day({ day, isSelected, isToday, disabled, onPick }: DayProps) {
  const fullDay = useFullDay();
  const ink = isSelected ? colors.primaryForeground : disabled ? colors.input : colors.foreground;
  return (
    <Pressable
      role="button"
      aria-label={fullDay(day)}
      aria-selected={isSelected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={() => onPick(day)}
      style={styles.cell}
    >
      {({ pressed }) => (
        <View style={[styles.disc, isToday && styles.today, pressed && styles.pressed, isSelected && styles.selected]}>
          <T variant="num" color={ink} maxFontSizeMultiplier={1.3}>
            {Number(day.slice(8))}
          </T>
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  calendar: { gap: spacing.sm },
  head: { flexDirection: "row", alignItems: "center" },
  title: { flex: 1, textAlign: "center" },
  weeks: { minHeight: 6 * HIT }, // of the longest month: the button to the next one stays under the finger
  week: { flexDirection: "row" },
  weekday: { flex: 1, textAlign: "center" },
  cell: { flex: 1, height: HIT, alignItems: "center", justifyContent: "center" },
  disc: {
    width: 42,
    maxWidth: "100%", // a narrow phone has less for a day
    aspectRatio: 1,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 21,
    borderWidth: 1.5,
    borderColor: "transparent",
  },
  today: { borderColor: colors.primary },
  pressed: { backgroundColor: colors.muted },
  selected: { borderColor: colors.primary, backgroundColor: colors.primary },
});
