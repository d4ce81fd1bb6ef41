import { Children, isValidElement, memo, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { asOne } from "@/ui/say";
import { T, useRoom } from "@/ui/T";
import { colors, spacing, type Tone, tones } from "@/ui/theme";

type SlipFieldProps = { label: string; value: string; mono?: boolean; num?: boolean; tone?: Tone };

export const SlipField = memo(function SlipField({ label, value, mono, num, tone }: SlipFieldProps) {
  return (
    <View {...asOne(`${label} : ${value}`)} style={styles.field}>
      <T variant="caption" color={colors.mutedForeground}>
        {label}
      </T>
      <T
        variant={mono ? "mono" : num ? "num" : "smallStrong"}
        color={tone === "attention" ? colors.crimson : tone && tones[tone].fg}
      >
        {value}
      </T>
    </View>
  );
});

const NARROW = 260; // below this width, at the ordinary font size, a date breaks in half a slip

/** Fields, or stacks of them, side by side in equal columns. */
export function SlipFields({ children }: { children?: ReactNode }) {
  const isNarrow = useRoom() < NARROW;
  return (
    <View style={isNarrow ? styles.stack : styles.row}>
      {Children.toArray(children)
        .filter(isValidElement)
        .map((column) => (
          <View key={column.key} style={!isNarrow && styles.column}>
            {column}
          </View>
        ))}
    </View>
  );
}

export const SlipFieldStack = ({ children }: { children?: ReactNode }) => <View style={styles.stack}>{children}</View>;

const styles = StyleSheet.create({
  field: { gap: 1 },
  row: { flexDirection: "row", gap: spacing.md },
  column: { flex: 1, minWidth: 0 },
  stack: { gap: spacing.sm },
});
