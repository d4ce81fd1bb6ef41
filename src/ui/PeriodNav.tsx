import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { StyleSheet, View } from "react-native";
import { Button } from "./Button";
import { IconButton } from "./IconButton";
import { T } from "./T";
import { spacing } from "./theme";

type PeriodNavProps = {
  period: string; // in words
  previous: string; // said of the arrows
  next: string;
  onStep: (step: -1 | 1) => void;
  back?: { label: string; onPress: () => void }; // to the present, from any other period
};

/** From one week or month to its neighbours. */
export function PeriodNav({ period, previous, next, onStep, back }: PeriodNavProps) {
  return (
    <View style={styles.row}>
      <IconButton icon={ChevronLeft} label={previous} onPress={() => onStep(-1)} />
      <View style={styles.middle}>
        <T variant="smallStrong" aria-live="polite" style={styles.period}>
          {period}
        </T>
        {back && <Button variant="ghost" size="md" {...back} />}
      </View>
      <IconButton icon={ChevronRight} label={next} onPress={() => onStep(1)} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Room for the way back, so that nothing moves under the thumb at the first step.
  row: { minHeight: 64, flexDirection: "row", alignItems: "center", gap: spacing.sm },
  middle: { flex: 1, alignItems: "center" },
  period: { textAlign: "center" },
});
