import Check from "lucide-react-native/icons/check";
import X from "lucide-react-native/icons/x";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { PROVISIONING_STEPS, type Space } from "@/contract/spaces";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { type StepState, stepStates } from "./progress";

/** The steps of a space's preparation, from left to right. */
export const StepTrack = memo(function StepTrack({ status, step }: Pick<Space, "status" | "step">) {
  const steps = useTranslations("admin.steps");
  const t = useTranslations("erp.plateforme.progress.state");
  const states = stepStates(status, step);
  return (
    <View role="list" style={styles.row}>
      {PROVISIONING_STEPS.map((name, index) => {
        const state = states[index]!;
        const isReached = state !== "todo";
        const ink = state === "todo" ? colors.mutedForeground : state === "failed" ? colors.crimsonInk : undefined;
        return (
          <View key={name} accessible role="listitem" aria-label={`${steps(name)}, ${t(state)}`} style={styles.step}>
            <View style={styles.rail}>
              <View style={[styles.line, index > 0 && (isReached ? styles.walked : styles.ahead)]} />
              <Dot state={state} />
              <View
                style={[styles.line, index < states.length - 1 && (state === "done" ? styles.walked : styles.ahead)]}
              />
            </View>
            <T variant="caption" color={ink} numberOfLines={1} adjustsFontSizeToFit>
              {steps(name)}
            </T>
          </View>
        );
      })}
    </View>
  );
});

function Dot({ state }: { state: StepState }) {
  return (
    <View style={[styles.dot, styles[state]]}>
      {state === "done" && <Check size={12} strokeWidth={3} color={colors.primaryForeground} />}
      {state === "failed" && <X size={12} strokeWidth={3} color={colors.primaryForeground} />}
      {state === "current" && <View style={styles.core} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row" },
  step: { flex: 1, alignItems: "center", gap: 4 },
  rail: { alignSelf: "stretch", flexDirection: "row", alignItems: "center" },
  line: { flex: 1, height: 2 },
  walked: { backgroundColor: colors.primary },
  ahead: { backgroundColor: colors.border },
  dot: { width: 20, height: 20, alignItems: "center", justifyContent: "center", borderRadius: 10, borderWidth: 2 },
  done: { borderColor: colors.primary, backgroundColor: colors.primary },
  current: { borderColor: colors.primary, backgroundColor: colors.card },
  failed: { borderColor: colors.danger, backgroundColor: colors.danger },
  todo: { borderColor: colors.border, backgroundColor: colors.card },
  core: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.primary },
});
