import Clock from "lucide-react-native/icons/clock";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Button } from "./Button";
import { Chip } from "./Chip";
import { FieldButton, type FieldButtonProps } from "./FieldButton";
import { inRows } from "./inRows";
import { Sheet } from "./Sheet";
import { T } from "./T";
import { colors, HIT, radius, spacing } from "./theme";

type TimeFieldProps = Pick<FieldButtonProps, "label" | "hint" | "error"> & {
  value: string; // "09:30"
  onChange: (value: string) => void;
};

const HOURS = Array.from({ length: 24 }, (_, hour) => hour);
const QUARTERS = [0, 15, 30, 45];
const two = (number: number) => String(number).padStart(2, "0");

/** A time of day, to the quarter of an hour: two taps. */
export function TimeField({ value, onChange, ...field }: TimeFieldProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <FieldButton
      {...field}
      value={value}
      placeholder=""
      variant="num"
      icon={Clock}
      isOpen={isOpen}
      onPress={() => setOpen(true)}
    >
      <Sheet visible={isOpen} onClose={() => setOpen(false)} title={field.label}>
        <TimePicks
          value={value}
          onPick={(time) => {
            setOpen(false);
            onChange(time);
          }}
        />
      </Sheet>
    </FieldButton>
  );
}

function TimePicks({ value, onPick }: { value: string; onPick: (time: string) => void }) {
  const t = useTranslations("erp.agenda.time");
  const [given, minutes] = value.split(":").map(Number) as [number, number];
  const [hour, setHour] = useState(given);
  const [quarter, setQuarter] = useState(QUARTERS.findLast((one) => one <= minutes) ?? 0);
  const time = `${two(hour)}:${two(quarter)}`;
  return (
    <View style={styles.picks}>
      <T variant="smallStrong" role="heading">
        {t("hour")}
      </T>
      <View role="radiogroup" aria-label={t("hour")} style={styles.hours}>
        {inRows(HOURS, 6).map((row) => (
          <View key={row[0]} style={styles.row}>
            {row.map((one) => (
              <Pressable
                key={one}
                role="radio"
                aria-checked={one === hour}
                aria-label={`${two(one)} h`}
                onPress={() => setHour(one)}
                style={[styles.hour, one === hour && styles.chosen]}
              >
                <T
                  variant="num"
                  color={one === hour ? colors.primaryForeground : undefined}
                  maxFontSizeMultiplier={1.3}
                >
                  {two(one)}
                </T>
              </Pressable>
            ))}
          </View>
        ))}
      </View>
      <T variant="smallStrong" role="heading">
        {t("minutes")}
      </T>
      <View role="radiogroup" aria-label={t("minutes")} style={styles.quarters}>
        {QUARTERS.map((one) => (
          <Chip key={one} label={`:${two(one)}`} selected={one === quarter} onPress={() => setQuarter(one)} />
        ))}
      </View>
      <Button label={t("confirm", { time })} onPress={() => onPick(time)} />
    </View>
  );
}

const styles = StyleSheet.create({
  picks: { gap: spacing.md },
  hours: { gap: 6 },
  row: { flexDirection: "row", gap: 6 },
  hour: {
    flex: 1,
    minHeight: HIT - 4,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.md,
    backgroundColor: colors.muted,
  },
  chosen: { backgroundColor: colors.primary },
  quarters: { flexDirection: "row", gap: spacing.sm },
});
