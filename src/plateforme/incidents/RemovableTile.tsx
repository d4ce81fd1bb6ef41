import X from "lucide-react-native/icons/x";
import { type ReactNode, useId } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors, radius } from "@/ui/theme";
import { useLeavingRow } from "@/ui/useLeavingRow";

/** The square of a photo that goes with a message. */
export const photoTile = { width: 76, height: 76, borderRadius: radius.lg, backgroundColor: colors.muted };

type RemovableTileProps = { removeLabel: string; onRemove(): void; disabled?: boolean; children: ReactNode };

/** An attachment that isn't sent yet, with a cross on its corner. */
export function RemovableTile({ removeLabel, onRemove, disabled, children }: RemovableTileProps) {
  const once = useLeavingRow(useId());
  return (
    <View>
      {children}
      <Pressable
        role="button"
        aria-label={removeLabel}
        hitSlop={12}
        disabled={disabled}
        onPress={() => once(onRemove)}
        style={styles.remove}
      >
        <X size={14} strokeWidth={3} color={colors.primaryForeground} aria-hidden />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  remove: {
    position: "absolute",
    top: -6,
    right: -6,
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    backgroundColor: colors.foreground,
  },
});
