import CircleAlert from "lucide-react-native/icons/circle-alert";
import type { ReactNode } from "react";
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { useTranslations } from "use-intl";
import { T } from "./T";
import { colors, HIT, ICON_STROKE, iconSize, radius } from "./theme";

export type FieldFrameProps = {
  label?: string;
  hint?: string;
  error?: string;
  optional?: boolean;
  labelAccessory?: ReactNode;
  labelId?: string; // of an input that is named by `inputName`
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** What a screen reader adds to a field's label. */
export const fieldA11yHint = (error?: string, hint?: string): string | undefined => error || hint || undefined;

const IS_WEB = Platform.OS === "web";
/**
 * Names a text input after its frame's label. Android reads the text or the example that stands in an input, and its
 * `aria-label` only when there is neither. So there the label is read too, and tied to the input.
 */
export const inputName = (label: string | undefined, labelId: string) =>
  IS_WEB ? { "aria-label": label } : { accessibilityLabelledBy: label && labelId };

/** Label, control, and under it the error or the hint: the shape of every input. */
export function FieldFrame({
  label,
  hint,
  error,
  optional,
  labelAccessory,
  labelId,
  style,
  children,
}: FieldFrameProps) {
  const t = useTranslations("app.ui.common");
  const title = label && (
    <T variant="smallStrong" nativeID={labelId} aria-hidden={IS_WEB || !labelId}>
      {label}
      {optional && (
        <T variant="small" color={colors.mutedForeground}>
          {` · ${t("optional")}`}
        </T>
      )}
    </T>
  );
  return (
    <View style={[styles.frame, style]}>
      {labelAccessory ? (
        <View style={styles.labelRow}>
          {title}
          {labelAccessory}
        </View>
      ) : (
        title
      )}
      {children}
      {error ? (
        <View style={styles.error} role="alert" aria-live="polite">
          <CircleAlert size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.danger} aria-hidden />
          <T variant="small" color={colors.danger} style={styles.errorText}>
            {error}
          </T>
        </View>
      ) : (
        hint && (
          <T variant="caption" color={colors.mutedForeground}>
            {hint}
          </T>
        )
      )}
    </View>
  );
}

/** The box that every kind of field draws around its value. */
export const fieldStyles = StyleSheet.create({
  box: {
    minHeight: HIT,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 14,
    borderWidth: 1.5,
    borderColor: colors.input,
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.card,
  },
  boxPressed: { backgroundColor: colors.background },
  boxError: { borderColor: colors.danger },
  boxDisabled: { backgroundColor: colors.muted },
});

const styles = StyleSheet.create({
  frame: { gap: 6 },
  labelRow: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
  error: { flexDirection: "row", alignItems: "flex-start", gap: 6 },
  errorText: { flex: 1 },
});
