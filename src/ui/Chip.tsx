import { Pressable, type Role, StyleSheet } from "react-native";
import { onFirstTap } from "./secondTap";
import { surface } from "./surface";
import { T } from "./T";
import { colors, TOUCH } from "./theme";

export type ChipProps = { label: string; hint?: string; selected: boolean; onPress: () => void; role?: Role };

/** One of a few choices inside a form. */
export function Chip({ label, hint, selected, onPress, role = "radio" }: ChipProps) {
  return (
    <Pressable
      role={role}
      aria-checked={selected}
      onPress={onFirstTap(onPress)}
      style={({ pressed }) => [styles.chip, selected ? styles.selected : pressed && styles.pressed]}
    >
      <T variant="smallStrong" color={selected ? colors.primary : colors.foreground}>
        {label}
      </T>
      {hint && (
        <T variant="caption" color={colors.inkSoft}>
          {hint}
        </T>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    ...surface,
    maxWidth: "100%",
    minHeight: TOUCH,
    justifyContent: "center",
    paddingHorizontal: 14,
    paddingVertical: 8,
  },
  selected: { borderColor: colors.primary, backgroundColor: colors.tile },
  pressed: { backgroundColor: colors.muted },
});
