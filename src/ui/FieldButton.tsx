import ChevronDown from "lucide-react-native/icons/chevron-down";
import type { ReactNode } from "react";
import { Pressable, StyleSheet } from "react-native";
import { FieldFrame, type FieldFrameProps, fieldA11yHint, fieldStyles } from "./FieldFrame";
import type { Icon } from "./icon";
import { say } from "./say";
import { onFirstTap } from "./secondTap";
import { T, type TextVariant } from "./T";
import { colors, ICON_STROKE, iconSize } from "./theme";

export type FieldButtonProps = Pick<FieldFrameProps, "hint" | "error" | "optional"> & {
  label: string;
  value?: string; // as shown
  placeholder: string;
  spoken?: string; // where a screen reader should say something else than what shows
  variant?: TextVariant;
  icon?: Icon; // before the text, in place of the arrow after it
  disabled?: boolean;
  isOpen: boolean;
  onPress: () => void;
  children: ReactNode; // the sheet
};

/** A field whose value is picked, not typed: its box opens a sheet. */
export function FieldButton({
  label,
  value,
  placeholder,
  spoken = value ?? placeholder,
  variant = "body",
  icon: Icon,
  disabled = false,
  isOpen,
  onPress,
  children,
  ...frame
}: FieldButtonProps) {
  const look = { size: iconSize.md, strokeWidth: ICON_STROKE, color: colors.mutedForeground, "aria-hidden": true };
  return (
    <FieldFrame label={label} {...frame}>
      <Pressable
        role="button"
        aria-label={say(label, spoken)}
        accessibilityHint={fieldA11yHint(frame.error, frame.hint)}
        aria-disabled={disabled}
        aria-expanded={isOpen}
        disabled={disabled}
        onPress={onFirstTap(onPress)}
        style={({ pressed }) => [
          fieldStyles.box,
          pressed && fieldStyles.boxPressed,
          !!frame.error && fieldStyles.boxError,
          disabled && fieldStyles.boxDisabled,
        ]}
      >
        {Icon && <Icon {...look} />}
        <T
          variant={value === undefined ? "body" : variant}
          color={value === undefined ? colors.mutedForeground : colors.foreground}
          numberOfLines={2}
          style={styles.text}
        >
          {value ?? placeholder}
        </T>
        {!Icon && <ChevronDown {...look} />}
      </Pressable>
      {children}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({ text: { flex: 1, paddingVertical: 6 } });
