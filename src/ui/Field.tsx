import { type ReactNode, type Ref, useId } from "react";
import { Pressable, type StyleProp, StyleSheet, TextInput, type TextInputProps, type ViewStyle } from "react-native";
import { FieldFrame, type FieldFrameProps, fieldA11yHint, fieldStyles, inputName } from "./FieldFrame";
import { MAX_FONT_SCALE, NO_WEB_OUTLINE, scaled, T } from "./T";
import { colors, fonts, HIT } from "./theme";
import { useInputFocus } from "./useInputFocus";

export type FieldProps = TextInputProps &
  Omit<FieldFrameProps, "style" | "children" | "labelId"> & {
    mono?: boolean;
    numeric?: boolean;
    prefix?: string;
    suffix?: string;
    trailing?: ReactNode;
    containerStyle?: StyleProp<ViewStyle>;
    ref?: Ref<TextInput>;
  };

/** A labelled text input. A tap anywhere in its box puts the focus in it. */
export function Field({
  label,
  hint,
  error,
  optional,
  labelAccessory,
  mono,
  numeric,
  prefix,
  suffix,
  trailing,
  containerStyle,
  ref,
  style,
  onFocus,
  onBlur,
  ...rest
}: FieldProps) {
  const { isFocused, focus, props } = useInputFocus({ ref, onFocus, onBlur });
  const labelId = useId();
  const { multiline } = rest;
  const affix = (text?: string) =>
    text && (
      <T variant={mono ? "monoLarge" : "numLarge"} color={colors.mutedForeground} aria-hidden style={styles.affix}>
        {text}
      </T>
    );
  return (
    <FieldFrame {...{ label, hint, error, optional, labelAccessory, labelId }} style={containerStyle}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={focus}
        style={[
          fieldStyles.box,
          multiline && styles.multilineBox,
          isFocused && styles.focused,
          !!error && fieldStyles.boxError,
          rest.editable === false && fieldStyles.boxDisabled,
        ]}
      >
        {affix(prefix)}
        <TextInput
          {...inputName(label, labelId)}
          accessibilityHint={fieldA11yHint(error, hint)}
          aria-invalid={!!error}
          placeholderTextColor={colors.mutedForeground}
          textAlignVertical={multiline ? "top" : "center"}
          maxFontSizeMultiplier={MAX_FONT_SCALE}
          {...rest}
          {...props}
          style={[
            styles.input,
            mono && styles.mono,
            numeric && styles.numeric,
            multiline && styles.multiline,
            NO_WEB_OUTLINE,
            style,
          ]}
        />
        {affix(suffix)}
        {trailing}
      </Pressable>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  multilineBox: { alignItems: "stretch", paddingVertical: 4 },
  focused: { borderColor: colors.primary },
  affix: { flexShrink: 0 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: HIT - 3,
    paddingVertical: 10,
    color: colors.foreground,
    fontFamily: fonts.body,
    fontSize: scaled(16),
  },
  mono: { fontFamily: fonts.mono },
  numeric: { fontVariant: ["tabular-nums"] },
  multiline: { minHeight: 120 },
});
