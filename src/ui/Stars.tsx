import Star from "lucide-react-native/icons/star";
import { Pressable, StyleSheet, View } from "react-native";
import { FieldFrame, type FieldFrameProps } from "./FieldFrame";
import { onFirstTap } from "./secondTap";
import { colors, HIT, ICON_STROKE } from "./theme";

const RANKS = [1, 2, 3];

const Mark = ({ isFull, size }: { isFull: boolean; size: number }) => (
  <Star
    size={size}
    strokeWidth={ICON_STROKE}
    color={isFull ? colors.primary : colors.slateLight}
    fill={isFull ? colors.primary : "none"}
    aria-hidden
  />
);

/** How much something matters, of three. Said by whoever shows it. */
export const Stars = ({ value }: { value: number }) => (
  <View style={styles.row} aria-hidden>
    {RANKS.map((rank) => (
      <Mark key={rank} isFull={rank <= value} size={14} />
    ))}
  </View>
);

type StarsFieldProps = Pick<FieldFrameProps, "hint" | "error" | "optional"> & {
  label: string;
  value: number;
  onChange: (value: number) => void;
  starLabel: (rank: number) => string;
  clearHint?: string; // said of the chosen star
};

/** The chosen star, touched again, takes them all back. */
export function StarsField({ label, value, onChange, starLabel, clearHint, ...frame }: StarsFieldProps) {
  return (
    <FieldFrame label={label} {...frame}>
      <View role="radiogroup" aria-label={label} style={styles.field}>
        {RANKS.map((rank) => (
          <Pressable
            key={rank}
            role="radio"
            aria-label={starLabel(rank)}
            aria-checked={rank === value}
            accessibilityHint={rank === value ? clearHint : undefined}
            onPress={onFirstTap(() => onChange(rank === value ? 0 : rank))}
            style={styles.star}
          >
            <Mark isFull={rank <= value} size={28} />
          </Pressable>
        ))}
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 2 },
  field: { flexDirection: "row", marginLeft: -10 },
  star: { width: HIT, height: HIT, alignItems: "center", justifyContent: "center" },
});
