import Check from "lucide-react-native/icons/check";
import { Pressable, StyleSheet, View } from "react-native";
import type { CaissePaymentMethod } from "@/contract/caisse";
import { say } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T, useRoom } from "@/ui/T";
import { colors, ICON_STROKE, iconSize } from "@/ui/theme";
import { paymentIcon } from "../paymentIcon";
import { useKindLabel } from "./useKindLabel";

const NARROW = 340; // points at the ordinary font size: below, a text beside its icon is cut

type MethodButtonProps = { method: CaissePaymentMethod; selected: boolean; disabled?: boolean; onPress(): void };

export function MethodButton({ method, selected, disabled = false, onPress }: MethodButtonProps) {
  const kind = useKindLabel()(method);
  const Icon = paymentIcon(method.kind);
  const ink = selected ? colors.primary : colors.inkSoft;
  const isNarrow = useRoom() < NARROW;
  return (
    <Pressable
      role="radio"
      aria-checked={selected}
      aria-label={say(method.name, kind)}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.box,
        isNarrow && styles.stacked,
        pressed && styles.pressed,
        selected && styles.selected,
      ]}
    >
      <View aria-hidden>
        <Icon size={iconSize.lg} strokeWidth={ICON_STROKE} color={ink} />
        {selected && (
          <View style={styles.badge}>
            <Check size={10} strokeWidth={ICON_STROKE + 1} color={colors.primaryForeground} />
          </View>
        )}
      </View>
      <View style={isNarrow ? styles.textsBelow : styles.texts}>
        <T variant="smallStrong" color={selected ? colors.primary : undefined} numberOfLines={2}>
          {method.name}
        </T>
        {kind && (
          <T variant="caption" color={colors.mutedForeground} numberOfLines={1}>
            {kind}
          </T>
        )}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    ...surface,
    minHeight: 64,
    flexGrow: 1,
    flexBasis: "45%", // two to a row
    maxWidth: "49%",
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 12,
    paddingVertical: 8,
  },
  stacked: { flexDirection: "column", alignItems: "flex-start", gap: 4 },
  selected: { borderColor: colors.primary, backgroundColor: colors.tile },
  pressed: { backgroundColor: colors.muted },
  texts: { flex: 1, minWidth: 0 },
  textsBelow: { alignSelf: "stretch" },
  badge: {
    position: "absolute",
    right: -5,
    bottom: -4,
    width: 16,
    height: 16,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: colors.primary,
  },
});
