import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";

type WizardStepsProps = { names: string[]; current: number; onGoTo: (step: number) => void };

/** Where one stands in the form. A step that is behind can be gone back to. */
export function WizardSteps({ names, current, onGoTo }: WizardStepsProps) {
  const t = useTranslations("erp.plateforme.start");
  const placeOf = (step: number) => t("stepOf", { current: String(step + 1), total: String(names.length) });
  return (
    <View style={styles.block}>
      <View role="tablist" style={styles.row}>
        {names.map((name, step) => (
          <Pressable
            key={name}
            role="tab"
            aria-label={`${placeOf(step)} : ${name}`}
            aria-selected={step === current}
            aria-disabled={step > current}
            disabled={step >= current}
            hitSlop={{ top: 18, bottom: 18 }}
            onPress={() => onGoTo(step)}
            style={[styles.segment, step <= current && styles.reached]}
          />
        ))}
      </View>
      <T variant="caption" color={colors.mutedForeground} numberOfLines={1} aria-hidden>
        {`${placeOf(current)} · `}
        <T variant="captionStrong" color={colors.primary}>
          {names[current]}
        </T>
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  row: { flexDirection: "row", gap: 6 },
  segment: { flex: 1, height: 5, borderRadius: radius.pill, backgroundColor: colors.border },
  reached: { backgroundColor: colors.primary },
});
