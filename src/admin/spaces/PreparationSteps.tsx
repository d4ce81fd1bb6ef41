import Circle from "lucide-react-native/icons/circle";
import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleX from "lucide-react-native/icons/circle-x";
import LoaderCircle from "lucide-react-native/icons/loader-circle";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { PROVISIONING_STEPS } from "@/contract/spaces";
import { stepStates } from "@/plateforme/spaces/progress";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { useCatalogNames } from "../useCatalogNames";

const MARKS = {
  done: { Icon: CircleCheck, ink: colors.success },
  current: { Icon: LoaderCircle, ink: colors.primary },
  failed: { Icon: CircleX, ink: colors.crimson },
  todo: { Icon: Circle, ink: colors.slateLight },
};

/** The steps of a preparation, one under the other, each with how it stands. */
export function PreparationSteps({ space: { status, step, progress } }: { space: AdminSpace }) {
  const t = useTranslations("erp.admin.space.steps");
  const steps = useTranslations("admin.steps");
  const { appName } = useCatalogNames();
  const itemName = (item: string) => (item === "tools" || item === "core" ? t(item) : appName(item));
  const states = stepStates(status, step);
  return (
    <View role="list">
      {PROVISIONING_STEPS.map((name, index) => {
        const state = states[index]!;
        const { Icon, ink } = MARKS[state];
        const howFar =
          state === "current" && progress && dots(`${progress.done}/${progress.total}`, itemName(progress.current));
        const standing = howFar || t(state);
        const label = `${index + 1}. ${steps(name)} : ${standing}`;
        return (
          <View key={name} accessible role="listitem" aria-label={label} style={styles.step}>
            <View style={styles.mark}>
              <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={ink} aria-hidden />
              {index < states.length - 1 && <View style={[styles.rail, state === "done" && styles.walked]} />}
            </View>
            <View style={styles.texts}>
              <T
                variant={state === "current" || state === "failed" ? "smallStrong" : "small"}
                color={state === "todo" ? colors.mutedForeground : undefined}
              >
                {steps(name)}
              </T>
              <T
                variant={howFar ? "monoSmall" : "caption"}
                color={state === "failed" ? colors.crimsonInk : colors.mutedForeground}
                numberOfLines={2}
              >
                {standing}
              </T>
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  step: { flexDirection: "row", gap: spacing.md },
  mark: { alignItems: "center" },
  rail: { flex: 1, width: 2, marginVertical: 2, backgroundColor: colors.border },
  walked: { backgroundColor: colors.successSoft },
  texts: { flex: 1, paddingBottom: spacing.sm },
});
