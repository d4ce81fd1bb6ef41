import CircleAlert from "lucide-react-native/icons/circle-alert";
import { StyleSheet, View } from "react-native";
import { useErrorMessage } from "@/plateforme/errors";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";

export function StepError({ code }: { code: string | undefined }) {
  const errorMessage = useErrorMessage();
  if (!code) return null;
  return (
    <View role="alert" aria-live="polite" style={styles.row}>
      <CircleAlert size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.danger} aria-hidden />
      <T variant="small" color={colors.danger} style={styles.text}>
        {errorMessage(code)}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: spacing.sm },
  text: { flex: 1 },
});
